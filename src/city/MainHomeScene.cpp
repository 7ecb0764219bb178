#include "city/MainHomeScene.h"

#include "catalogue/HeroM.h"
#include "city/CityButtons.h"
#include "city/CityFriends.h"
#include "city/CityPrompts.h"
#include "city/RequestNotice.h"
#include "city/UIMainCityController.h"
#include "city/UIMainMenuController.h"
#include "city/UIPrivilegeController.h"
#include "city/UIRoleFrameController.h"
#include "engine/Textures.h"
#include "framework/Audio.h"
#include "framework/BackInCity.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "menu/GameM.h"
#include "menu/MainCityM.h"
#include "menu/MenuM.h"
#include "menu/TaskM.h"
#include "menu/TriggerGuideM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "player/game.h"
#include "social/UIChatController.h"
#include "store/AppCall.h"
#include "store/Native.h"

namespace {

constexpr double kBeforeReadingAhead = 1;  // seconds, in which the city comes up undisturbed

/// The first pictures bring the sheets that most screens show. The others are the largest of the activity centre, which
/// has too many to be read when it opens.
constexpr const char* kSoonSeen[] = {"comm_topStrip", "comm_ok_cn",      "comm_seat_empty",  "comm_heroBack",
                                     "role_light",    "comm_board_own",  "comm_board_rival", "smi_gemSign",
                                     "activity_sky",  "activity_stairs", "activity_ticket",  "activity_taken_cn",
                                     "activity_step", "sign_taken"};

/// Reads what the next screens will show in the background, so that they open at once.
void readAhead(Owner& scene) {
    for (const char* picture : kSoonSeen) pictures::load(res::picture(picture), scene, [](bool) {});
}

}  // namespace

void MainHomeScene::prepare() {
    res::addToGroup("mainScene", "animations", HeroM::getAnimationName(PlayerM::getCaptainID()));
    for (const auto& [id, building] : MainCityM::getAllBuildingData())
        if (!building.bState) res::addToGroup("mainScene", "textures", building.strNameEn + "_closed");
}

void MainHomeScene::onAwake() {
    Audio::takeUpMusic("bgm_01");
    addComponent<UIMainCityController>(root());
    addComponent<CityButtons>(root());
    addComponent<CityPrompts>(root());
    addComponent<CityFriends>(root());
    listen<CreateGuide>([this] { GameGuideM::createGuide(turnToBuilding()); });
    listen<TgCreateGuide>([this](const TgCreateGuide& due) {
        const bool busy = GameGuideM::alreadyOpen() || TriggerGuideM::alreadyOpen();
        if (!busy && due.step != 0) TriggerGuideM::createGuide(due.step, turnToBuilding());
    });
    listen<BackInCity>([] { SceneM::open<UIPrivilegeController>(); });
    SceneM::open<UIMainMenuController>();
    SceneM::open<UIRoleFrameController>();
    SceneM::open<UIPrivilegeController>();
    SceneM::open<UIChatController>();  // its panel slides over the others
    addComponent<RequestNotice>(root(), [this] { startGuides(); });
}

void MainHomeScene::onEnter() {
    const auto showFrame = [](bool visible) {
        if (Node* frame = SceneM::getCCSUI("UIRoleFrame")) frame->setVisible(visible);
    };
    listen<CloseRoleFrame>([showFrame] { showFrame(false); });
    listen<ShowRoleFrame>([showFrame] { showFrame(true); });
}

GuideReport MainHomeScene::turnToBuilding() const {
    return {.func = [this](int funcId) {
        if (auto* city = getComponent<UIMainCityController>(root())) city->jumpToCullPos(funcId, false);
    }};
}

void MainHomeScene::startGuides() {
    TriggerGuideM::pauseGuide();  // what it showed has gone with the scene before
    GameGuideM::createGuide(turnToBuilding());
    auto [leadsSomewhere, step] = TaskM::judgeFuncGudie();
    if (const int waiting = TriggerGuideM::getWaiting()) step = waiting;
    if (step < TriggerGuideM::tgWearEquip && TriggerGuideM::judgeHaveGuide(step)) {
        GameM::ClearAllScene();
        SceneM::returnMainCCSUI();
    }
    // Nothing can be touched until the guide has begun, or the player would be somewhere else by then.
    covered_ = lockTouches();
    performWithDelay(
        [this, due = FuncGuideTask{leadsSomewhere, step}] {
            covered_.end();
            NotificationCenter::postEvent(FuncGuideTask(due));
        },
        0);
}

void MainHomeScene::onStart() {
    game::LoadComplete = true;
    if (!GameM::isInit()) {
        GameM::InitGlobalMsg();
        NetController::sendMsg(msgid_P_LOAD_REQ, Value::object({}), false);
        AppCall::td_PageAction("PName_Login", "StartLoad2");
    }
    native::side().startPurchases();
    performWithDelay([this] { readAhead(*this); }, kBeforeReadingAhead);
    if (const auto before = GameM::popScene())
        MenuM::clickMenu(before->key, before->value);
    else
        GameM::ClearAllScene();  // the screens that would lead back have gone with the scene before
    if (auto unlocked = GameM::getUnlockBuilding(); unlocked.buildingID > 0) NotificationCenter::postEvent(unlocked);
}

void MainHomeScene::onExit() {
    game::LoadComplete = false;
}
