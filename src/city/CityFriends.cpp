#include "city/CityFriends.h"

#include "base/Chance.h"
#include "catalogue/HeroM.h"
#include "city/UIMainCityController.h"
#include "framework/ObjectFactory.h"
#include "menu/MainCityM.h"
#include "messages/Constants.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "social/FriendM.h"

#include <cmath>
#include <numbers>

namespace {

constexpr int kListType = 2;  // the friends, of all lists of players that the server has
constexpr int kLeastAngle = -70, kMostAngle = 60;
constexpr int kNearest = 620, kFarthest = 740;  // from the planet's middle
constexpr float kFeet = 38;                     // below the middle of a figure
constexpr float kScale = 0.5f;

}  // namespace

void CityFriends::onEnter() {
    listen(msgid_P_GET_SOC_PLAYER_LST_ACK, [this](const Value& reply) {
        if (reply["ErrCode"].integer() == 0) show();
    });
    if (MainCityM::buildingIsOpen(buildId::FRIEND))
        NetController::sendMsg(msgid_P_GET_SOC_PLAYER_LST_REQ, {{"LstType", kListType}}, false);
}

void CityFriends::show() {
    for (Ref<Node>& figure : std::exchange(figures_, {}))
        if (figure) figure->remove();
    UIMainCityController* city = getComponent<UIMainCityController>(root());
    if (!city) return;
    Node& ground = city->ground();
    for (const Friend& one : FriendM::getFriends()) {
        if (!one.isOnline) continue;
        const auto degrees = static_cast<float>(chance::between(kLeastAngle, kMostAngle));
        const float out = static_cast<float>(chance::between(kNearest, kFarthest)) - kFeet;
        const float angle = degrees * std::numbers::pi_v<float> / 180;
        Skeleton& figure = ground.attach(ObjectFactory::newArmature(HeroM::getAnimationName(one.captainKID)));
        figure.setName("Friend");
        figure.setPosition(ground.size().width / 2 + out * std::sin(angle),
                           ground.size().height / 2 + out * std::cos(angle));
        figure.setRotation(degrees);
        figure.setScale(chance::between(0, 1) ? kScale : -kScale, kScale);
        animationOf(figure).play("stand", WrapMode::Loop);
        figures_.emplace_back(figure);
    }
}
