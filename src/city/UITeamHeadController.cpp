#include "city/UITeamHeadController.h"

#include "catalogue/HeroM.h"
#include "city/UIChangeNameController.h"
#include "config/GlobalConfig.h"
#include "engine/Label.h"
#include "engine/ListView.h"
#include "engine/Sprite.h"
#include "framework/ObjectFactory.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "login/LoginRequestM.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"

namespace {

constexpr double kFade = 0.2;  // seconds in which the gallery comes and goes
constexpr float kHead = 0.8f;  // a hero's head in its frame

std::string told(const char* what, const std::string& value) {
    return punctuated(getTips(what), ':') + " " + value;
}

}  // namespace

void UITeamHeadController::onEnter() {
    onBack("TeambackBtn", [this] { close(); });
    onTap("ChangeNameBtn", [] { SceneM::open<UIChangeNameController>(); });
    onTap("TeamBtn_1", [] { NotificationCenter::postEvent(Menu{MenuM::eMenu_GSet}); });
    onTap("BtnChangeHead", [] { NetController::sendMsg(msgid_P_OP_HEADIMG_REQ, Value::object({{"Ext", 0}})); });
    onTap("Button_OK", [this] { hidePortraits(); });
    onTap("Button_cancel", [] {
        config::OPEN_REGISTER = true;
        LoginRequestM::toDealWithGameSetSwitchBtn();
    });
    on(msgid_P_OP_HEADIMG_ACK, [this](const Reply& reply) { showPortraits(reply); });
    listen<UpdateCaptain>([this] {
        hidePortraits();
        showFigure(PlayerM::getCaptainID());
    });
    listen<UpdateRoleInfo>([this] { showPlayer(); });
    get<Label>("Label_Tip").setText(getTips("getherocanset"));
    showFigure(PlayerM::getCaptainID());
    showPlayer();
}

void UITeamHeadController::showPlayer() {
    const std::string level = std::to_string(PlayerM::getPlayLevel());
    const int needed = PlayerM::getUpNeedExp();
    get<Label>("NameLabel").setText(PlayerM::getName());
    get<Label>("LevelLabel").setText(told("team_level", level));
    get<Label>("ExpLabel")
        .setText(told("team_exp", needed > 0 ? fmt::format("{}/{}", PlayerM::getExp(), needed) : "MAX"));
    get<Label>("HeroLevelLabel").setText(told("hero_level_max", level));
    get<Label>("IdLabel").setText(punctuated(getTips("player") + "ID", ':') + " " + PlayerM::getPlayerId());
    get<Label>("AccountLabel").setText(told("account", LoginRequestM::getUserName()));
}

void UITeamHeadController::showFigure(int heroId) {
    Node& place = get("Figure");
    place.removeChildren();
    auto& figure = place.attach(ObjectFactory::newArmature(HeroM::getAnimationName(heroId)));
    figure.setScale(0.8f);
    animationOf(figure).play("stand", WrapMode::Loop);
}

void UITeamHeadController::showGallery(bool shown) {
    Node& gallery = get("Gallery");
    gallery.stopActions();
    gallery.setVisible(true);
    gallery.run(shown ? fadeIn(kFade) : sequence({fadeOut(kFade), hide()}));
}

void UITeamHeadController::hidePortraits() {
    get("Panel_HeroPool").setVisible(false);
    showGallery(true);
}

void UITeamHeadController::showPortraits(const Reply& reply) {
    get("Panel_HeroPool").setVisible(true);
    showGallery(false);
    const auto heroes = entriesOf(reply.data, "HeroLst", "HeroNum");
    get<ListView>("ScrollView_HeroList")
        .fill(Value::List(heroes.begin(), heroes.end()), [this](Node& cell, const Value& entry) {
            const int heroId = entry["HeroId"].integer();
            Node& place = cell.get("Head");
            Sprite& head = place.add<Sprite>(HeroM::getIconPath(heroId));
            head.setScale(kHead);
            head.setAnchor(0.5f, 0);
            head.setPosition(place.size().width / 2, 0);
            cell.get<Sprite>("Frame").setPicture(
                res::picture(fmt::format("head_career{}", HeroM::getCareerID(heroId))));
            cell.get<Label>("HeroName").setText(HeroM::getDispName(heroId));
            cell.get("Image_ItemheadCheck").setVisible(heroId == PlayerM::getCaptainID());
            onTap(cell, [heroId] { PlayerM::askForCaptain(heroId); });
        });
}
