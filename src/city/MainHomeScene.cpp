#include "city/MainHomeScene.h"

#include "activity/ActivityMainController.h"
#include "arena/UIArenaController.h"
#include "base/Files.h"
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
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "heroes/UIRoleController.h"
#include "menu/GameM.h"
#include "menu/MainCityM.h"
#include "menu/MenuM.h"
#include "menu/TaskM.h"
#include "menu/TriggerGuideM.h"
#include "messages/Constants.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "player/game.h"
#include "social/UIChatController.h"
#include "store/AppCall.h"
#include "store/Native.h"
#include "tower/UITowerController.h"

namespace {

constexpr double kBeforeReadingAhead = 1;  // seconds, in which the city comes up undisturbed

/// Pictures for which the first screens would have to wait. Those of the top bar, of hero cards and of the smithy's
/// tabs bring their sheets; the others are the large ones of the smithy and the shop.
constexpr const char* kSoonSeen[] = {"comm_topStrip",   "comm_heroBack", "smi_gemSign",        "smi_room",
                                     "smi_forgeHammer", "smi_halo",      "smi_fire",           "smi_circle",
                                     "smi_shoe",        "smi_shoeLit",   "shop_night",         "shop_day",
                                     "shop_counter",    "shop_merchant", "shop_merchant_blink"};

/// Reads what the next screens will show in the background, so that they open at once.
void readAhead(Owner& scene) {
    for (const char* picture : kSoonSeen) pictures::load(res::common(picture), scene, [](bool) {});
    // The icons of all things fill several sheets.
    for (int number = 1;; ++number) {
        const std::string sheet = fmt::format("res/asset/packs/icons-{}.plist", number);
        if (!files::exists(sheet)) break;
        pictures::loadSheet(sheet, scene, [](bool) {});
    }
    UIRoleController::readAhead(scene);
    UIArenaController::readAhead(scene);
    ActivityMainController::readAhead(scene);
    if (MainCityM::buildingIsOpen(buildId::TOWER)) UITowerController::readAhead(scene);
}

}  // namespace

void MainHomeScene::prepare() {
    res::addToGroup("mainScene", "animations", HeroM::getAnimationName(PlayerM::getCaptainID()));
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
