#include "catalogue/HeroM.h"
#include "effects/CADrawHero.h"
#include "effects/CAHeroAdv.h"
#include "effects/CAHeroStar.h"
#include "effects/CATeamLvUp.h"
#include "effects/cae.h"
#include "engine/Layers.h"
#include "engine/Snapshot.h"
#include "engine/Stage.h"
#include "engine/Tour.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/Screen.h"
#include "framework/ccs.h"
#include "localworld/Playground.h"

namespace {

constexpr Size kScreen{960, 640};
constexpr int kLancer = 8, kArcher = 3;

/// A scene with a quiet ground, on which effects can be seen.
Scene& newScene() {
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
        for (double frame : frames) {
            hand::wait(FramesToSecond(frame - passed_));
            passed_ = frame;
            moments_.push_back({snapshot(*stage::current(), {0, 0, kScreen.width, kScreen.height}, {0, 0, 0, 255}),
                                fmt::format("{:.0f}", frame)});
        }
    }
    void show() {
        constexpr int kColumns = 4;
        int rows = (static_cast<int>(moments_.size()) + kColumns - 1) / kColumns;
        float scale = std::min(1.0f / kColumns, 1.0f / static_cast<float>(rows));
        stage::replace(std::make_unique<Scene>());
        int number = 0;
        for (auto& [picture, title] : moments_) {
            auto& moment = stage::current()->add<Sprite>(picture);
            moment.setSize(kScreen.width * scale - 4, kScreen.height * scale - 4);
            moment.setAnchor(0, 1);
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
    double passed_ = 0;
    std::vector<std::pair<Picture, std::string>> moments_;
};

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
    SceneM::open<CATeamLvUp>(CATeamLvUp::Rises{{{29, 30}, {54, 84}, {88, 90}, {29, 30}, {140, 152}}}, 30);
    level.take({2, 4, 7, 10, 13, 16, 20, 26, 34, 44, 50, 60});
    picture("level-up");
    level.show();
    picture("level-up-strip");

    Strip chest;
    CADrawHero::openBox(newScene());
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
}
