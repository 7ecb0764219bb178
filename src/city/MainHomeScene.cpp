#include "city/MainHomeScene.h"

#include "config/GlobalConfig.h"
#include "db/DB.h"
#include "effects/DriftingPicture.h"
#include "engine/Label.h"
#include "framework/ObjectFactory.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "login/LoginRequestM.h"
#include "player/PlayerM.h"
#include "player/game.h"

namespace {

constexpr Color kMoreThanFull{0xc4, 0xf9, 0x8e, 255};

const Value& captain() {
    return DB::getTable("heroprop")[PlayerM::getCaptainID()];
}

/// A new player has no name yet: his captain's stands in.
std::string shownName() {
    const std::string name = PlayerM::getName();
    if (!name.empty()) return name;
    return captain()[config::LANGUAGE == "EN" ? "Title_EN" : "Name_CN"].text();
}

}  // namespace

void MainHomeScene::prepare() {
    res::addToGroup("mainScene", "animations", captain()["Name_EN"].text());
}

void MainHomeScene::onAwake() {
    const std::string layout = res::of("mainScene", "json", "MainHome");
    Node& screen = SceneM::addCCSUI(layout, "UIMainHome", {.touch = false});
    addComponent<DriftingPicture>(screen.get("Picture"));
    showCaptain();
    showPlayer();
    showNextPoint();
    onTap("LogOutBtn", [] { LoginRequestM::toDealWithGameSetSwitchBtn(); });
    listen("updateRoleInfo", [this] { showPlayer(); });
    listen("updateCaptain", [this] { showCaptain(); });
    every(1, [this] { showNextPoint(); });
}

void MainHomeScene::onEnter() {
    game::LoadComplete = true;
}
void MainHomeScene::onExit() {
    game::LoadComplete = false;
}

void MainHomeScene::showCaptain() {
    Node& stand = get("Stand");
    stand.removeChildren();
    const std::string name = captain()["Name_EN"].text();
    if (name.empty()) return;
    auto& figure = stand.attach(ObjectFactory::newArmature(name));
    figure.setScale(1.3f);
    animationOf(figure).play("stand", WrapMode::Loop);
}

void MainHomeScene::showPlayer() {
    get<Label>("PlayerName").setText(shownName());
    get<Label>("PlayerLevel").setText("Lv " + std::to_string(PlayerM::getPlayLevel()));
    get<Label>("PlayerPower").setText(PlayerM::getCurPower());
    get("Coins").get<Label>("Amount").setText(PlayerM::getDispCoin());
    get("Gems").get<Label>("Amount").setText(PlayerM::getDispGold());
    const int stamina = PlayerM::getCurPhyStrength(), most = PlayerM::getMaxPhyStrength();
    auto& points = get("Stamina").get<Label>("Amount");
    points.setText(fmt::format("{}/{}", stamina, most));
    points.setColor(stamina > most ? kMoreThanFull : Color());
}

void MainHomeScene::showNextPoint() {
    const bool full = PlayerM::getCurPhyStrength() >= PlayerM::getMaxPhyStrength();
    get<Label>("NextPoint").setText(full ? "" : "+1  " + formatTime_M_S(PlayerM::getBaseData().phyStrengthCountDown));
}
