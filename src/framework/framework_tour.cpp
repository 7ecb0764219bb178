#include "engine/Label.h"
#include "engine/Layout.h"
#include "engine/Progress.h"
#include "engine/Stage.h"
#include "engine/Tour.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/Screen.h"
#include "startup/GlobalConfig.h"

namespace {

/// A window with one button, which leads to the other scene.
class Stop : public Behavior {
public:
    Stop(std::string title, std::string next) : title_(std::move(title)), next_(std::move(next)) {}

    void onAwake() override {
        Value window = *Value::parse(R"({"styles": "res/asset/common/json/styles.json", "size": [960, 640],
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
    std::string title_, next_;
};

void add(const char* scene, const char* next, std::string title) {
    SceneM::setSceneParams(
        scene, [=] { return std::make_unique<Stop>(title, next); },
        [scene] {
            int wanted = 60;
            for (auto& [key, path] : res::group("textures").entries())
                if (wanted-- > 0) res::addToGroup(scene, "textures", key);
        });
}

bool stands(std::string_view scene) {
    return hand::waitFor([&] { return stage::current() && stage::current()->name() == scene; });
}

}  // namespace

WALK(framework) {
    config::LANGUAGE = language;
    setUpScreen();
    res::load();
    bool english = language == "EN";
    add("harbour", "meadow", english ? "The harbour" : "港口");
    add("meadow", "harbour", english ? "The meadow" : "草地");
    SceneM::run("harbour");
    if (!stands("harbour")) return;
    picture("harbour");

    hand::tap("GoBtn");
    hand::waitFor([] {
        auto* bar = dynamic_cast<Progress*>(hand::see("LoadingBar"));
        return bar && bar->percent() >= 50;
    });
    picture("loading");
    if (stands("meadow")) picture("meadow");
    SceneM::removeSceneParams("harbour");
    SceneM::removeSceneParams("meadow");
}
