#include "city/UIMainCityController.h"

#include "catalogue/HeroM.h"
#include "city/CityCaptain.h"
#include "city/CityPlanet.h"
#include "engine/Sprite.h"
#include "framework/Audio.h"
#include "framework/BackInCity.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/Screen.h"
#include "menu/GameM.h"
#include "menu/MainCityM.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"
#include "uikit/MarkM.h"
#include "uikit/UIRewardController.h"
#include "uikit/UIScrollNoticeController.h"
#include "worldboss/BossSceneM.h"

namespace {

constexpr float kDragSpeed = 0.07f;  // degrees for each point of the finger's way
constexpr float kStillATap = 10;     // points to the side
constexpr int kTouchPriority = 1;
constexpr float kMarkerInset = 43;
constexpr int kSky = 1, kPlanet = 2, kMarker = 300, kFrame = 498, kBubble = 499;

constexpr double kReading = 2.5;              // seconds that a bubble stays
constexpr Vec2 kBubbleCorner{45, 20};         // from the middle of its building
constexpr float kSideMargin = 8, kTop = 580;  // the bubble stays on the screen, under the player's money

/// The building that holds a feature; 0 for a feature that has none.
int buildingOf(int funcId) {
    switch (funcId) {
        case 41:
        case 49:
            return 20;
        case 24:
        case 26:
        case 18:
            return 4;
        case 53:
            return 46;
        case 47:
        case 20:
        case 3:
        case 15:
        case 14:
        case 46:
        case 9:
            return funcId;
        default:
            return 0;
    }
}

/// Starts the marquee anew, with the oldest broadcast that waits.
void showBroadcasts() {
    SceneM::openAnew<UIScrollNoticeController>();
}

}  // namespace

void UIMainCityController::onAwake() {
    MainCityM::setMoveCity(true);
    Sprite& sky = root().add<Sprite>(res::picture("home_sky"));
    sky.setPosition(Screen.cx, Screen.cy);
    sky.setZ(kSky);
    planet_ = &root().add<CityPlanet>();
    planet_->setZ(kPlanet);
    captain_ = &planet_->ground().add<CityCaptain>(planet_->ground().size());
    captain_->setZ(80);
    captain_->setHero(PlayerM::getCaptainID());
    setPos();

    marker_ = &root().add<Sprite>(res::picture("icon_bg"));
    marker_->setName("CaptainMarker");
    marker_->setZ(kMarker);
    marker_->setVisible(false);
    Sprite& frame = root().add<Sprite>(res::common("comm_mainbg"));
    frame.setAnchor(0, 0);
    frame.setZ(kFrame);
}

void UIMainCityController::onEnter() {
    touches::listen(*this, {.priority = kTouchPriority,
                            .swallow = true,
                            .claim =
                                [this](const Touch& touch) {
                                    if (std::exchange(held_, true)) return false;  // one finger at a time
                                    touched_ = planet_->at(touch.at);
                                    if (bubble_) bubble_->remove();
                                    if (!touched_) return true;
                                    touched_->setPressed(true);
                                    if (!MainCityM::buildingIsOpen(touched_->buildId())) tellOpeningTime(*touched_);
                                    return true;
                                },
                            .follow = [this](const Touch& touch) { follow(touch); }});
    listen(msgid_P_GS_ROTATE_NTF, showBroadcasts);
    listen<BackInCity>(showBroadcasts);
    showBroadcasts();
    listen(msgid_P_GET_LOGIN_ENC_ACK, [](const Value& reply) { SceneM::open<UIRewardController>(reply); });
    listen<UpdateCaptain>([this] { captain_->setHero(PlayerM::getCaptainID()); });
    listen<UnlockBuilding>([this](const UnlockBuilding& news) {
        unlockBuiding(news.buildingID ? news.buildingID : GameM::getUnlockBuilding().buildingID);
    });
    // A level may open more buildings than the one that it announces.
    listen<TeamLvUp>([this](const TeamLvUp&) {
        for (auto& [id, building] : MainCityM::getAllBuildingData())
            if (CityBuilding* standing = planet_->find(id); standing && building.bState) standing->unlock();
    });
}

void UIMainCityController::onUpdate(double) {
    showMarker();
}

void UIMainCityController::follow(const Touch& touch) {
    if (touch.ended() || touch.cancelled()) return release(touch);
    if (!MainCityM::getMoveCity()) return;
    planet_->turnBy((touch.at.x - touch.previous.x) * kDragSpeed);
    if (bubble_ && std::abs(touch.at.x - touch.start.x) >= kStillATap) bubble_->remove();
    if (touched_) touched_->setPressed(touched_->hit(touch.at));
}

void UIMainCityController::heroMove() {
    const float planet = planet_->turned();
    PlayerM::setPos({planet, captain_->walkToTop(planet)});
}

void UIMainCityController::release(const Touch& touch) {
    held_ = false;
    CityBuilding* building = std::exchange(touched_, nullptr);
    const bool tapped = building && building->hit(touch.at) && std::abs(touch.at.x - touch.start.x) < kStillATap;
    if (building) building->setPressed(false);
    if (touch.cancelled()) return;
    heroMove();
    if (tapped && MainCityM::buildingIsOpen(building->buildId())) open(*building);
}

void UIMainCityController::open(const CityBuilding& building) {
    MainCityM::setMoveCity(true);
    Audio::playSound("SFX_001");
    PlayerM::setBuilding(building.name());
    setPos();
    BossSceneM::setComesFromMainScene(1);
    NotificationCenter::postEvent(Menu{building.name()});
}

void UIMainCityController::tellOpeningTime(const CityBuilding& building) {
    Node& bubble = MarkM::createPrompt(root(), building.openingTime(), 0);
    bubble_ = bubble;
    bubble.setName("Bubble");
    bubble.setZ(kBubble);
    const Vec2 corner = building.worldPosition() + kBubbleCorner;
    bubble.setPosition(std::clamp(corner.x, kSideMargin, Screen.width - kSideMargin - bubble.size().width),
                       std::min(corner.y, kTop - bubble.size().height));
    bubble.run(sequence({delay(kReading), fadeOut(0.3), removeSelf()}));
}

void UIMainCityController::setPos() {
    const std::string name = PlayerM::getBuilding();
    PlayerM::setBuilding({});
    if (const CityBuilding* building = name.empty() ? nullptr : planet_->find(name)) {
        planet_->turnTo(*building);
        captain_->standAt(building->angle());
        return PlayerM::setPos({planet_->turned(), building->angle()});
    }
    const PlayerM::CityRotation stored = PlayerM::getPos();
    planet_->turnTo(stored.earth);
    captain_->standAt(stored.player);
}

void UIMainCityController::unlockBuiding(int buildId) {
    GameM::setUnlockBuilding(0, false);
    CityBuilding* building = planet_->find(buildId);
    if (!building) return;
    building->unlock();
    PlayerM::setBuilding(building->name());
    setPos();
}

void UIMainCityController::jumpToCullPos(int funcId, bool mayDrag) {
    const CityBuilding* building = planet_->find(buildingOf(funcId));
    if (!building) return;
    PlayerM::setBuilding(building->name());
    setPos();
    MainCityM::setMoveCity(mayDrag);
}

CityBuilding* UIMainCityController::find(int buildId) const {
    return planet_ ? planet_->find(buildId) : nullptr;
}

Node& UIMainCityController::ground() const {
    return planet_->ground();
}

void UIMainCityController::showMarker() {
    const Vec2 captain = captain_->onScreen();
    const bool visible = captain.y > 0 && captain.x > 0 && captain.x < Screen.width;
    if (visible || marker_->visible()) return marker_->setVisible(!visible);
    marker_->removeChildren();
    Sprite& head = marker_->add<Sprite>(HeroM::getIconPath(captain_->hero()));
    head.setSize(50, 50);
    head.setPosition(marker_->size().center());
    marker_->setPosition(captain.x < 0 ? kMarkerInset : Screen.width - kMarkerInset, Screen.width * 0.3f);
    marker_->setVisible(true);
}
