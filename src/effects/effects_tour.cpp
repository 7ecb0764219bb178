/*
 * Leads through the effects and photographs them, as single pictures and as sheets of moments. For
 * most stops a Strip is made, newScene() pushes a fresh scene, an effect starts on it, and take()
 * waits from moment to moment while the effect runs. show() then replaces what is on the stage
 * with the sheet, so a picture of the effect itself has to be taken before it.
 */
#include "catalogue/HeroM.h"
#include "config/GlobalConfig.h"
#include "effects/CADrawHero.h"
#include "effects/CAHeroAdv.h"
#include "effects/CAHeroStar.h"
#include "effects/CAProgressUp.h"
#include "effects/CATeamLvUp.h"
#include "effects/cae.h"
#include "engine/Layers.h"
#include "engine/Snapshot.h"
#include "engine/Stage.h"
#include "engine/Tour.h"
#include "framework/ObjectFactory.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/Screen.h"
#include "framework/ccs.h"
#include "messages/CliPrompt.h"
#include "tests/Playground.h"

namespace {

constexpr Size kScreen{960, 640};
constexpr int kLancer = 8, kArcher = 3;

/// A scene with a quiet ground, on which effects can be seen.
Scene& newScene() {
    // The scene is given away here, so the reference has to be fetched from SceneM after the push.
    SceneM::pushScene(std::make_unique<Scene>());
    Scene& scene = SceneM::curScene();
    scene.add<ColorLayer>(Color{44, 58, 99, 255}, Color{27, 36, 64, 255}, Vec2{0, -1});
    return scene;
}

/// Photographs moments of a presentation, and lays them side by side.
class Strip {
public:
    /// The frames count 24 a second, from the beginning.
    void take(std::initializer_list<double> frames) {
        // Only the difference to the frame before is waited, so the numbers must rise: after 8,
        // the 16 means 8 more frames. passed_ keeps its value between calls, and a second take()
        // goes on where the first ended.
        for (double frame : frames) {
            hand::wait(FramesToSecond(frame - passed_));
            passed_ = frame;
            moments_.push_back({snapshot(*stage::current(), {0, 0, kScreen.width, kScreen.height}, {0, 0, 0, 255}),
                                fmt::format("{:.0f}", frame)});
        }
    }
    void show() {
        constexpr int kColumns = 4;
        // Rounds up: 14 moments give 17 / 4 = 4 rows. The scale is the smaller of a quarter and
        // one row's share, so five rows would shrink to a fifth and still fit the height.
        const int rows = (static_cast<int>(moments_.size()) + kColumns - 1) / kColumns;
        const float scale = std::min(1.0f / kColumns, 1.0f / static_cast<float>(rows));
        stage::replace(std::make_unique<Scene>());
        int number = 0;
        for (auto& [picture, title] : moments_) {
            auto& moment = stage::current()->add<Sprite>(picture);
            // The 4 taken off leave a gap between neighbours: 236 x 156 in a cell of 240 x 160.
            moment.setSize(kScreen.width * scale - 4, kScreen.height * scale - 4);
            moment.setAnchor(0, 1);
            // The anchor is the upper left corner, and rows run down from the top: number 5 stands
            // in column 1 and row 1, at {240, 480}.
            moment.setPosition(kScreen.width * scale * static_cast<float>(number % kColumns),
                               kScreen.height - kScreen.height * scale * static_cast<float>(number / kColumns));
            auto& label = moment.add<Label>(title, ccs::outlined(14));
            label.setAnchor(0, 0);
            label.setPosition(4, 2);
            ++number;
        }
        hand::wait();
    }

private:
    // The frame up to which the strip has waited. Waits made outside of take() are not counted.
    double passed_ = 0;
    std::vector<std::pair<Picture, std::string>> moments_;
};

// TW gets the first text converted, EN the second, and any other language the first as it is.
std::string said(const char* chinese, const char* english) {
    if (config::LANGUAGE == "TW") return CliPrompt::traditional(chinese);
    return config::LANGUAGE == "EN" ? english : chinese;
}

/// Plays all small lights at once, each on a slot.
void showLights(Scene& scene) {
    int number = 0;
    // Gives the next place in a grid of five columns; the calls share number. Number 7 stands in
    // column 2 and row 1, at {480, 380}. The seventeen places taken below reach down to row 3, at
    // a height of 60.
    auto next = [&](bool slot = true) -> Node& {
        Node& place = scene.add<Node>();
        place.setPosition(110 + 185 * static_cast<float>(number % 5), 540 - 160 * static_cast<float>(number / 5));
        ++number;
        if (slot) place.add<Sprite>(res::common("comm_slot"));
        return place;
    };
    cae::EquipMount({.node = next()});
    cae::Unlock_Broken({.node = next()}).setSpeed(0.5f);
    cae::Unlock_StrongBroken({.node = next()});
    cae::Unlock_Reconciled({.node = next()});
    cae::GemSynthetic_SlotLight_Squad({.node = next(), .scale = 2});
    cae::GemSynthetic_SlotLight_Squad2Dot({.node = next(), .scale = 2});
    cae::Rune_SlotLight_DotFlash({.node = next(), .scale = 2});
    cae::Rune_Ball({.node = next()});
    cae::Rage({.node = next(false)});
    cae::CopperBoxOpen({.node = next(false)});
    cae::CreateUpLevel({.node = next(), .speed = 0.4f, .scale = 1.5f});
    cae::CreateFlashingStars({.node = next(false)});
    // Both portal effects get the same place, so they play on top of each other.
    Node& portal = next(false);
    cae::PortalEffect1({.node = portal});
    cae::PortalEffect2({.node = portal});
    cae::RisingParticles({.node = next(), .loopmode = WrapMode::Loop});
    // This place is the last of its row, at x 850. The negative offset leads the bubble back from
    // the right edge.
    cae::BubbleTalk(next(false), said("瞄准创可贴打！", "Aim for the plaster!"), {-160, 0});
    for (auto [name, movement, folder] : {std::tuple{"effectTask", "task", ObjectFactory::Folder::Common},
                                          {"Crow", "Crow", ObjectFactory::Folder::MainScene}})
        animationOf(next(false).attach(ObjectFactory::newArmature(name, folder))).play(movement, WrapMode::Loop);
}

/// Fills a bar over three levels, and another within one.
void fillBars(Scene& scene) {
    auto add = [&](float y, std::vector<CAProgressUp::Level> levels, double gain) {
        auto& bar = scene.add<Progress>(res::common("kit_fill_blue"));
        bar.setSize(600, 44);
        bar.setPosition(480, y);
        auto& text = bar.add<Label>("", ccs::outlined(30));
        text.setName("NumValue");
        text.setPosition(300, 22);
        // The height in the name keeps the two components on the scene apart: Bar420 and Bar220.
        addComponentAs<CAProgressUp>(scene, fmt::format("Bar{}", y),
                                     CAProgressUp::Param{.object = bar, .posList = levels, .upExp = gain});
    };
    // The gain fits the levels: 100 - 40 fills the first, 120 the second, and 90 remain for the
    // third, together 270. The other bar goes from 300 to 700 with its 400 and stays within its
    // level.
    add(420, {{40, 100}, {0, 120}, {0, 140, 90, 12}}, 270);
    add(220, {{300, 1000, 700, 30}}, 400);
}

/// Shows the pointers of all four sides round a hole in the dark.
void showPointers(Scene& scene) {
    cae::CreateZoneMask({.node = scene, .img = res::common("comm_heroBack"), .pos = {480, 320}});
    cae::CreateArrow({.node = scene, .pos = {480, 320}, .offset = 110});
    cae::CreateArrow({.node = scene, .pos = {480, 320}, .offset = 110, .direction = cae::Side::Below});
    cae::CreateArrow({.node = scene,
                      .pos = {480, 320},
                      .offset = 90,
                      .direction = cae::Side::Left,
                      .strText = said("你的英雄在这里等你。", "Here your heroes wait for you.")});
    cae::CreateArrow({.node = scene,
                      .pos = {480, 320},
                      .offset = 90,
                      .direction = cae::Side::Right,
                      .strText = said("点这里", "Tap here")});
    cae::CreateMoveArrow(scene, {500, 300}, Vec2{700, 450});
    cae::CreateGuideArrow(scene, {100, 500});
}

}  // namespace

WALK(effects) {
    Playground play({}, language);
    play.start();
    Playground::atLogIn();

    constexpr std::array<Rise, 5> kRises{{{2840, 3310}, {312, 368}, {338, 402}, {946, 1088}, {214, 231}}};
    Strip star;
    CAHeroStar::Create(newScene(),
                       {.rolename = "ox_smith", .props = kRises, .oldcoloridx = 3, .coloridx = 3, .level = 5});
    star.take({8, 16, 24, 40, 46, 56, 61, 66, 74, 82, 88, 92, 96, 104, 120});
    picture("star-up");
    hand::wait(2);
    // The strip doesn't count the 2 s before this tap. Its last moment comes 175 - 120 = 55 frames
    // after the tap.
    hand::tap({480, 100});
    star.take({175});
    star.show();
    picture("star-up-strip");

    Strip advance;
    std::array<int, 6> gear{};
    for (int slot = 1; slot <= 6; ++slot)
        gear[static_cast<std::size_t>(slot - 1)] = HeroM::getMatchingHeroEquipID(kLancer, 7, slot);
    CAHeroAdv::Create(newScene(),
                      {.rolename = "gull_lancer", .items = gear, .props = kRises, .oldlevel = 3, .level = 4});
    advance.take({8, 22, 28, 34, 44, 50, 56, 61, 67, 70, 74, 78, 82, 90, 104, 120});
    picture("advance");
    advance.show();
    picture("advance-strip");

    Strip level;
    newScene();
    SceneM::open<CATeamLvUp>(CATeamLvUp::Rises{{{29, 30}, {54, 84}, {88, 90}, {29, 30}, {140, 152}}}, 30, 29);
    level.take({2, 4, 7, 10, 13, 16, 20, 26, 34, 44, 50, 60});
    picture("level-up");
    level.show();
    picture("level-up-strip");
    // Each round closes what the round before opened, the first one what the strip above showed.
    // The gains grow from 3 over 5 and 20 to 27 levels.
    for (const int told : {27, 25, 10, 3}) {
        SceneM::close<CATeamLvUp>();
        newScene();
        // Braces allow no narrowing from an int variable to a double, hence the cast.
        const Rise levels{static_cast<double>(told), 30};
        SceneM::open<CATeamLvUp>(CATeamLvUp::Rises{{levels, {54, 84}, {88, 90}, levels, {140, 152}}}, 30, told);
        hand::wait(3);
        picture(fmt::format("level-up-by-{}", 30 - told));
    }

    Strip chest;
    CADrawHero::openBox(newScene());
    // The second box opens on the scene of the first, so one strip shows both.
    CADrawHero::openGoldBox(SceneM::curScene());
    chest.take({2, 4, 7, 10, 14, 17, 18.2, 19.4, 22, 30, 44, 50});
    chest.show();
    picture("chests");

    Strip hero;
    CADrawHero::showHero({.id = kArcher, .uiwidget = newScene(), .star = 3});
    hero.take({6, 18, 22, 26, 31, 34, 38, 48, 60, 67, 70, 76, 100, 140});
    picture("hero");
    hero.show();
    picture("hero-strip");

    Strip fights;
    Scene& field = newScene();
    cae::BattleWin({.node = field, .pos = {480, 520}});
    cae::BattleLose({.node = field, .pos = {480, 320}});
    cae::BattleLose2({.node = field, .pos = {480, 120}});
    fights.take({3, 6, 9, 12, 14, 16, 18, 22, 28, 34, 40, 50});
    picture("fights");
    fights.show();
    picture("fights-strip");

    Strip lights;
    showLights(newScene());
    lights.take({1, 3, 5, 7, 9, 11, 13, 15, 17, 20});
    picture("lights");
    // Goes on from frame 20, at which the single picture was taken, so the 24 waits four more
    // frames.
    lights.take({24, 30, 40, 60});
    lights.show();
    picture("lights-strip");

    Strip bars;
    fillBars(newScene());
    bars.take({1, 4, 8, 12, 16, 20, 24, 28, 32, 36, 42, 48});
    bars.show();
    picture("bars");

    showPointers(newScene());
    // By now the two pointers with a text stand still, while those without one keep swinging.
    hand::wait(0.8);
    picture("pointers");
}
