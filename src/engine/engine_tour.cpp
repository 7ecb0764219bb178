#include "engine/Button.h"
#include "engine/CheckBox.h"
#include "engine/Clip.h"
#include "engine/EditBox.h"
#include "engine/Hand.h"
#include "engine/Layout.h"
#include "engine/ListView.h"
#include "engine/Particles.h"
#include "engine/Progress.h"
#include "engine/RadioGroup.h"
#include "engine/Shape.h"
#include "engine/Skeleton.h"
#include "engine/Slider.h"
#include "engine/Snapshot.h"
#include "engine/Stage.h"
#include "engine/Tour.h"
#include "engine/Transition.h"

#include <cmath>

namespace {

const std::string kPictures = "res/asset/common/textures/";
const std::string kPortrait = "res/asset/textures/iconHead/cap_witch.png";
const std::string kFigures = "res/asset/animations/";
constexpr Color kInk{0x0c, 0x11, 0x24, 255}, kGold{0xf9, 0xc8, 0x4a, 255}, kBlue{0x42, 0xa5, 0xff, 255};

/// Makes a cell of the page with a caption, and a node in its middle that shows something.
template <class T, class... Arguments>
T& exhibit(Node& page, int index, std::string caption, Arguments&&... arguments) {
    auto& cell = page.add<Panel>(Size{170, 170});
    cell.setBackground(Color{0x1b, 0x24, 0x40, 255}, 150);
    cell.setPosition(100 + 190 * static_cast<float>(index % 5), 500 - 190 * static_cast<float>(index / 5));
    auto& title = cell.add<Label>(std::move(caption), 13, Color{0xc3, 0xcf, 0xee, 255});
    title.setPosition(85, 14);
    T& shown = cell.add<T>(std::forward<Arguments>(arguments)...);
    shown.setPosition(85, 95);
    return shown;
}

std::vector<Vec2> star(Vec2 middle, float outer, float inner) {
    std::vector<Vec2> points;
    for (int i = 0; i < 10; ++i) {
        float angle = static_cast<float>(i) * 3.14159265f / 5, radius = i % 2 ? inner : outer;
        points.push_back(middle + Vec2{std::sin(angle), std::cos(angle)} * radius);
    }
    return points;
}

std::unique_ptr<Scene> emptyPage(const char* chinese, const char* english) {
    auto scene = std::make_unique<Scene>();
    scene->add<ColorLayer>(Color{0x4a, 0x5a, 0x9e, 255}, Color{0x2a, 0x35, 0x68, 255}, Vec2{0, -1});
    auto& title = scene->add<Label>(layout::language() == "CN" ? chinese : english, 21, Color{0xff, 0xe6, 0xa0, 255});
    title.setOutline(2, kInk);
    title.setPosition(480, 612);
    return scene;
}

std::unique_ptr<Scene> fromLayout(const char* path) {
    auto scene = std::make_unique<Scene>();
    if (std::unique_ptr<Node> root = layout::read(path)) scene->attach(std::move(root));
    return scene;
}

std::unique_ptr<Scene> widgets() {
    std::unique_ptr<Scene> scene = fromLayout("src/engine/tests/widgets.json");
    auto& heroes = scene->get<ListView>("Heroes");
    heroes.fill(12, [](Node& cell, int index) {
        const bool chinese = layout::language() == "CN";
        cell.get<Label>("Name").setText((chinese ? "英雄 " : "Hero ") + std::to_string(index + 1));
        cell.get<Label>("Level").setText((chinese ? "等级 " : "Level ") + std::to_string(42 - 3 * index));
    });
    heroes.setSlider(scene->get<Slider>("Place"));
    auto tabs = std::make_shared<RadioGroup>();
    for (const char* name : {"Tab1", "Tab2", "Tab3"}) tabs->add(scene->get<CheckBox>(name));
    scene->own([tabs] { tabs->endAll(); });
    return scene;
}

std::unique_ptr<Scene> drawing() {
    std::unique_ptr<Scene> scene = emptyPage("图形", "Drawing");
    int next = 0;
    auto& shapes = exhibit<Shape>(*scene, next++, "Shape");
    shapes.polygon(star({-30, 20}, 40, 18), kGold, 3, kInk).dot({45, 35}, 16, kBlue).circle({45, 35}, 24, 3, kInk);
    shapes.line({-70, -40}, {70, -30}, 6, {0x57, 0xcf, 0x4e, 255}).rectangle({20, -24, 50, 26}, kBlue, 2, kInk);

    auto& box = exhibit<Clip>(*scene, next++, "Clip: box", Size{100, 70});
    box.add<Sprite>(kPortrait).setPosition(50, 35);

    auto& polygon = exhibit<Clip>(*scene, next++, "Clip: polygon", Size{130, 130});
    polygon.mask<Shape>().polygon(star({65, 65}, 65, 32), kInk);
    auto& portrait = polygon.add<Sprite>(kPortrait);
    portrait.setSize(130, 130);
    portrait.setPosition(65, 65);

    for (const bool inverted : {false, true}) {
        auto& picture = exhibit<Clip>(*scene, next++, inverted ? "Clip: outside" : "Clip: picture", Size{130, 130});
        auto& mask = picture.mask<Sprite>("res/asset/loginScene/textures/login_emblem.png");
        mask.setScale(110 / std::max(mask.size().width, 1.0f));
        mask.setPosition(65, 65);
        picture.setInverted(inverted);
        picture.setAlphaThreshold(0.5f);
        auto& fill = picture.add<ColorLayer>(kGold, Color{0xea, 0x4a, 0x4d, 255}, Vec2{1, -1});
        fill.setSize(130, 130);
    }

    auto& dial = exhibit<Progress>(*scene, next++, "Progress", kPortrait, Progress::Way::Clockwise);
    dial.setPercent(65);

    auto& repeated = exhibit<Sprite>(*scene, next++, "Repeat", kPictures + "comm_chipicon.png");
    repeated.setRepeat(true, {10, 0});
    repeated.setSize(130, 100);

    auto& family = exhibit<Node>(*scene, next++, "Tint, fade, grey, add");
    for (int i = 0; i < 4; ++i) {
        auto& one = family.add<Sprite>(kPictures + "kit_settings.png");
        one.setPosition(i % 2 ? 32 : -32, i / 2 ? -28 : 32);
        if (i == 0) one.setColor({255, 120, 120, 255});
        if (i == 1) one.setOpacity(110);
        if (i == 2) one.setGrey(true);
        if (i == 3) one.setAdditive(true);
    }

    auto& turned = exhibit<Node>(*scene, next++, "Turn, mirror, scale");
    for (int i = 0; i < 3; ++i) {
        auto& one = turned.add<Sprite>(kPictures + "kit_back.png");
        one.setPosition(-50 + 50 * static_cast<float>(i), 0);
        if (i == 0) one.setRotation(30);
        if (i == 1) one.setScale(-1, 1);
        if (i == 2) one.setScale(0.7f, 1.3f);
    }

    auto& sliced = exhibit<Node>(*scene, next++, "Slice");
    for (const Size size : {Size{140, 110}, Size{90, 70}}) {
        auto& one = sliced.add<Sprite>(kPictures + "kit_window.png");
        one.setSize(size);
    }

    auto& eased = exhibit<Node>(*scene, next++, "Ease");
    const Ease eases[] = {Ease::Line, Ease::SineInOut, Ease::BackOut, Ease::BounceOut, Ease::ElasticOut};
    for (int i = 0; i < 5; ++i) {
        auto& one = eased.add<Shape>();
        for (int x = 0; x < 24; ++x) {
            const float at = static_cast<float>(x) / 23;
            one.dot({-66 + 132 * at, -50 + 80 * ::eased(eases[i], at)}, 2, i % 2 ? kGold : kBlue);
        }
    }

    auto& gradient = exhibit<Panel>(*scene, next++, "Gradient", Size{130, 100});
    gradient.setBackground(kBlue, Color{0x7a, 0x2b, 0xd0, 255}, {1, -1});
    return scene;
}

std::unique_ptr<Scene> figures() {
    std::unique_ptr<Scene> scene = emptyPage("人物与粒子", "Figures and particles");
    const char* names[] = {"ember_squire", "ash_wolf", "cap_witch", "bone_archer"};
    for (int i = 0; i < 4; ++i) {
        for (int row = 0; row < 2; ++row) {
            auto& figure = scene->add<Skeleton>(kFigures + names[i] + ".xml");
            figure.setPosition(110 + 210 * static_cast<float>(i), row ? 70 : 350);
            std::vector<std::string> movements = figure.movements();
            const std::string movement = movements.empty() ? "" : movements[row ? movements.size() / 2 : 0];
            if (!movement.empty()) figure.play(movement, Skeleton::Loop::Forever);
            auto& caption = scene->add<Label>(movement, 13, Color{0xc3, 0xcf, 0xee, 255});
            caption.setPosition(figure.position() + Vec2{0, -18});
        }
    }
    scene->add<Particles>("src/engine/tests/sparks.plist").setPosition(900, 120);
    return scene;
}

/// Shows all transitions, each in the middle of its way.
std::unique_ptr<Scene> transitions() {
    const Size screen = stage::size();
    const Rect all{0, 0, screen.width, screen.height};
    const Picture old = snapshot(*figures(), all);
    auto scene = std::make_unique<Scene>();
    int next = 0;
    for (const std::string_view name : Transition::names()) {
        std::unique_ptr<Scene> coming = drawing();
        auto transition = Transition::make(name, 1, old);
        transition->pass(0.4);
        coming->setTransition(std::move(transition));
        auto& cell = scene->add<Sprite>(snapshot(*coming, all, kInk));
        cell.setSize(150, 100);
        cell.setPosition(85 + 158 * static_cast<float>(next % 6), 580 - 126 * static_cast<float>(next / 6));
        scene->add<Label>(std::string(name), 12).setPosition(cell.position() - Vec2{0, 60});
        ++next;
    }
    return scene;
}

}  // namespace

WALK(engine) {
    stage::replace(widgets());
    hand::wait(0.2);
    for (int i = 1; i <= 5; ++i) touches::begin(hand::see("Pressed" + std::to_string(i))->worldPosition(), i);
    hand::wait();
    picture("widgets");
    touches::cancelAll();

    hand::drag({235, 100}, {235, 180});
    hand::tap("Tab2");
    hand::tap("Sounds");
    hand::type("Password", "secret");
    hand::type("Name", language == "CN" ? "艾什卡，北方余烬王座的继承人与守护者" : "Ashka, heir to the Ember Throne");
    hand::drag({850, 65}, {600, 65});
    hand::wait(1);
    hand::type("Name", "");
    EditBox::press(EditBox::Key::End);
    hand::wait(0.1);
    picture("used");

    const auto show = [this](const char* name, std::unique_ptr<Scene> page) {
        stage::replace(std::move(page));
        hand::wait(1.3);
        picture(name);
    };
    show("texts", fromLayout("src/engine/tests/texts.json"));
    show("drawing", drawing());
    show("figures", figures());
    show("transitions", transitions());
}
