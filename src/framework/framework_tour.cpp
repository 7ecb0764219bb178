#include "config/GlobalConfig.h"
#include "engine/Label.h"
#include "engine/Layout.h"
#include "engine/Progress.h"
#include "engine/Stage.h"
#include "engine/Tour.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/Screen.h"

namespace {

/// A landscape and a window with one button, which leads to the other scene.
class Stop : public Behavior {
public:
    Stop(std::string land, std::string title, std::string next)
        : land_(std::move(land)), title_(std::move(title)), next_(std::move(next)) {}

    void onAwake() override {
        for (const char* layer : {"_map4", "_map3", "_map2", "_map1"}) {
            Sprite& strip = root().add<Sprite>(res::picture(land_ + layer));
            strip.setAnchor(0, 0);
            bool still = strip.size().width == 960, hangs = std::string_view(layer) == "_map3";
            strip.setPosition(still ? 0 : -250, hangs ? 640 - strip.size().height : 0);
        }
        const Value window = *Value::parse(R"({"styles": "res/asset/common/json/styles.json", "size": [960, 640],
            "anchor": [0, 0], "children": [
              {"panel": "window", "at": [480, 320], "size": [420, 240], "children": [
                {"label": "title", "name": "Title", "at": [210, 170]},
                {"button": "gold", "name": "GoBtn", "size": [150, 56], "at": [210, 70],
                 "text": {"CN": "出发", "EN": "Set out"}}]}]})");
        root().attach(layout::make(window));
        get<Label>("Title").setText(title_);
        onTap("GoBtn", [this] { SceneM::run(next_); });
    }

private:
    std::string land_, title_, next_;
};

void addScene(std::string scene, std::string next, std::string land, std::string title) {
    auto addIcons = [scene] {  // so that there is something to load
        int wanted = 60;
        for (auto& [key, path] : res::group("textures").entries())
            if (wanted-- > 0) res::addToGroup(scene, "textures", key);
    };
    SceneM::setSceneParams(
        scene, [=] { return std::make_unique<Stop>(land, title, next); }, addIcons);
}

bool stands(std::string_view scene) {
    return hand::waitFor([&] { return stage::current() && stage::current()->name() == scene; });
}

}  // namespace

WALK(framework) {
    config::LANGUAGE = language;
    setUpScreen();
    res::load();
    const bool english = language == "EN";
    addScene("woods", "meadow", "c2", english ? "In the woods" : "林中");
    addScene("meadow", "woods", "c1", english ? "On the meadow" : "草地上");
    SceneM::run("woods");
    if (!stands("woods")) return;
    picture("woods");

    hand::tap("GoBtn");
    hand::waitFor([] {
        auto* bar = dynamic_cast<Progress*>(hand::see("LoadingBar"));
        return bar && bar->percent() >= 50;
    });
    picture("loading");
    if (stands("meadow")) picture("meadow");
    SceneM::removeSceneParams("woods");
    SceneM::removeSceneParams("meadow");
}
