#include "startup/Rooms.h"

#include "activity/DMActInvitation.h"
#include "activity/DMActLevelUp.h"
#include "activity/DMEatFood.h"
#include "arena/ArenaM.h"
#include "arena/ArtifactM.h"
#include "arena/UIArenaController.h"
#include "bag/BagM.h"
#include "bag/UIBagController.h"
#include "battle/BattleM.h"
#include "battle/BattleScene.h"
#include "campaign/JourneyM.h"
#include "campaign/UIShMapController.h"
#include "city/MainHomeScene.h"
#include "city/SysNoticeM.h"
#include "city/UIGameSetController.h"
#include "city/UIMainMenuController.h"
#include "city/UIPlayerInfoController.h"
#include "city/UITeamHeadController.h"
#include "dialogs/UISystemTips.h"
#include "engine/Layout.h"
#include "formation/EmbattleM.h"
#include "formation/RuneRequests.h"
#include "formation/UIEmbattleController.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "heroes/UIRoleController.h"
#include "login/LoginRequestM.h"
#include "login/LoginScene.h"
#include "login/ServerM.h"
#include "login/SetM.h"
#include "menu/GameGuideM.h"
#include "menu/GameM.h"
#include "menu/MainCityM.h"
#include "menu/MenuM.h"
#include "menu/TaskM.h"
#include "menu/TriggerGuideM.h"
#include "messages/CliPrompt.h"
#include "network/NetController.h"
#include "party/TeamM.h"
#include "player/EncourageM.h"
#include "player/Me.h"
#include "player/PlayerM.h"
#include "player/game.h"
#include "recharge/RechargM.h"
#include "recharge/UIRechargeController2.h"
#include "recruit/DrawMgr.h"
#include "recruit/UIDrawController.h"
#include "recruit/UIPubController.h"
#include "recruit/UnseenDraws.h"
#include "settlement/BattleResult.h"
#include "settlement/editor/BattleEditorScene.h"
#include "shop/DMArenaShop.h"
#include "shop/ShopM.h"
#include "shop/UIArenaShop.h"
#include "shop/UIShopController.h"
#include "signin/SignM.h"
#include "smithy/SmithyM.h"
#include "smithy/UISmithyController.h"
#include "social/ChatM.h"
#include "social/CompenstateM.h"
#include "social/EmailM.h"
#include "social/FriendM.h"
#include "social/SocialityController.h"
#include "social/SocialityScene.h"
#include "social/UIFriendController.h"
#include "soultree/UIYGodController.h"
#include "soultree/UIYGodReviveController.h"
#include "soultree/YGodM.h"
#include "startup/qvDebug.h"
#include "store/AppCall.h"
#include "store/Native.h"
#include "tasks/UITaskController.h"
#include "tower/TowerM.h"
#include "tower/UITowerController.h"
#include "tutorial/StoryTalk.h"
#include "uikit/FriendDialog.h"
#include "uikit/PopWinM.h"
#include "uikit/ScrollNotify.h"
#include "uikit/TeamLvM.h"
#include "uikit/UITopPanel.h"
#include "worldboss/BossSceneM.h"
#include "worldboss/UIBossBattleResultController.h"
#include "worldboss/UIBossScene.h"

namespace {

void connectScenes() {
    SceneM::setSceneParams("loginScene", [] { return std::make_unique<LoginScene>(); });
    SceneM::setSceneParams(
        "mainScene", [] { return std::make_unique<MainHomeScene>(); }, MainHomeScene::prepare);
    SceneM::setSceneParams(
        "battleScene", [] { return std::make_unique<BattleScene>(); }, BattleScene::prepare);
    SceneM::setSceneParams(
        "bossScene", [] { return std::make_unique<UIBossScene>(); }, UIBossScene::prepare);
    SceneM::setSceneParams("socialityScene", [] { return std::make_unique<SocialityScene>(); });
    SocialityController::showCard() = [](const Value& player) {
        SceneM::openAt<UIPlayerInfoController>({.priority = -130, .z = 1002}, player);
    };
    SceneM::setSceneParams("editorScene", [] { return std::make_unique<BattleEditorScene>(); });
}

// Each feature has a line here that says what its menu id opens.
void connectMenu() {
    MenuM::setOpener(MenuM::eMenu_Ccharge, [](const Value&) {
        PopWinM::open(PopWinM::BuyGold);
        return true;
    });
    MenuM::setOpener(MenuM::eMenu_Gcharge, [](const Value&) { return UIRechargeController2::openAnew(); });
    MenuM::setScreen<UIShMapController>(MenuM::eMenu_Battle, [](const Value& params) {
        JourneyM::enter(params);
        return true;
    });
    MenuM::setScreen<UITeamHeadController>(MenuM::eMenu_THead);
    MenuM::setScreen<UIGameSetController>(MenuM::eMenu_GSet);
    MenuM::setScreen<UIDrawController>(MenuM::eMenu_DHero);
    MenuM::setScreen<UIPubController>(MenuM::eMenu_Pub);
    MenuM::setScreen<UIEmbattleController>(MenuM::eMenu_Emb, [](const Value&) {
        return SceneM::open<UIEmbattleController>(EmbattleM::getHeroType()) != nullptr;
    });
    MenuM::setOpener(MenuM::eMenu_Rune, [](const Value&) {
        RuneM::reqTree();
        return true;
    });
    MenuM::setScreen<UIBagController>(MenuM::eMenu_Bag);
    MenuM::setScreen<UISmithyController>(MenuM::eMenu_Smi);
    MenuM::setScreen<UIRoleController>(MenuM::eMenu_Role);
    MenuM::setScreen<UIYGodController>(MenuM::eMenu_YGod);
    MenuM::setScreen<UIArenaController>(MenuM::eMenu_Arena);
    MenuM::setScreen<UITowerController>(MenuM::eMenu_Tower);
    MenuM::setOpener(MenuM::eMenu_Boss, [](const Value&) {
        SceneM::run("bossScene");
        return true;
    });
    MenuM::setScreen<UITaskController>(MenuM::eMenu_Task);
    MenuM::setScreen<UIFriendController>(MenuM::eMenu_Soc);
    MenuM::setScreen<UIShopController>(MenuM::eMenu_Shop);
    MenuM::setScreen<UIArenaShop>(MenuM::eMenu_ArenaShop);
}

// The managers start and stop in this order. A new one stands behind those that it uses.
void nameManagers() {
    Me::setManagers({
        {GameGuideM::init, GameGuideM::cleanup},
        {TriggerGuideM::init, TriggerGuideM::cleanup},
        {PlayerM::init, PlayerM::cleanup},
        {RechargM::init, RechargM::cleanup},
        {EncourageM::init},
        {MainCityM::init, MainCityM::cleanup},
        {MenuM::init, MenuM::cleanup},
        {GameM::init, GameM::cleanup},
        {ScrollNotify::init, ScrollNotify::cleanup},
        {PopWinM::init, PopWinM::cleanup},
        {DrawMgr::init, DrawMgr::cleanup},
        {UnseenDraws::init, UnseenDraws::cleanup},
        {TeamLvM::init, TeamLvM::cleanup},
        {BossSceneM::init, BossSceneM::cleanup},
        {RuneM::init, RuneM::cleanup},
        {EmbattleM::init, EmbattleM::cleanup},
        {BagM::init, BagM::cleanup},
        {BattleM::init, BattleM::cleanup},
        {TeamM::init, TeamM::cleanup},
        {TowerM::init, TowerM::cleanup},
        {YGodM::init, YGodM::cleanup},
        {JourneyM::init, JourneyM::cleanup},
        {ArenaM::init},
        {ArtifactM::init, ArtifactM::cleanup},
        {SmithyM::init},
        {TaskM::init, TaskM::cleanup},
        {SignM::init, SignM::cleanup},
        {DMActLevelUp::init, DMActLevelUp::cleanup},
        {DMEatFood::init, DMEatFood::cleanup},
        {DMActInvitation::init, DMActInvitation::cleanup},
        {ShopM::init, ShopM::cleanup},
        {DMArenaShop::init, DMArenaShop::cleanup},
        {SysNoticeM::init, SysNoticeM::cleanup},
        {ChatM::init, ChatM::cleanup},
        {FriendM::init, FriendM::cleanup},
        {EmailM::init, EmailM::cleanup},
        {CompenstateM::init, CompenstateM::cleanup},
    });
}

void connectStore() {
    static Owner owner;
    native::observe(owner, "LinkCopied", [](const Value&) { UISystemTips::SystemTips("link_copied"); });
    AppCall::RoomsAbove& above = AppCall::above();
    above.loggedIn = LoginRequestM::dealAfterSDKLogin;
    above.purchaseEnded = RechargM::purchaseEnded;
    above.role = [] {
        return AppCall::Role{.id = PlayerM::getPlayerId(),
                             .name = PlayerM::getName(),
                             .level = PlayerM::getPlayLevel(),
                             .coins = PlayerM::getCoin(),
                             .vip = PlayerM::getVipLv(),
                             .accountId = LoginRequestM::getCountId(),
                             .accountName = LoginRequestM::getUserName(),
                             .serverId = LoginRequestM::getServerId(),
                             .serverName = ServerM::getCurServerName()};
    };
}

void connectNetwork() {
    NetController::RoomsAbove& above = NetController::above();
    above.connected = LoginRequestM::connected;
    above.toRegisterTimeout = LoginRequestM::toRegisterTimeout;
    above.logInAgain = LoginRequestM::toBreakLineReconnection;
    above.logOut = LoginRequestM::toDealWithGameSetSwitchBtn;
    above.isLogout = LoginRequestM::isLogout;
    above.signOnId = LoginRequestM::getSid;
    above.entry = LoginRequestM::entry;
    above.canResume = Me::isInit;
    above.isStateLoaded = GameM::isInit;
    above.loadComplete = [] { return game::LoadComplete; };
    above.stopGuides = [] {
        GameGuideM::stopGuide();
        TriggerGuideM::stopGuide();
    };
    above.clearAllScene = GameM::ClearAllScene;
    above.takeTotals = [](const Value& reply) {
        if (Me::isInit()) PlayerM::takeTotals(reply);
    };
    above.unheard = [](const Reply& reply) {
        EncourageM::createEncourage(reply["EncInfo"]);
        if (const auto levelUp = TeamLvM::levelUpIn(reply["TeamUpInfo"])) {
            TeamLvM::saveData(*levelUp);
            TeamLvM::showTeamLvUp();
        }
    };
    above.isOpenDebug = qvDebug::isOpenDebug;
    above.exit = game::exit;
    above.showRefusal = [](int errCode) { PopWinM::JudgeMoney(errCode); };
}

void connectFights() {
    BattleM::above().getTeamType = TeamM::getTeamType;
    BattleM::above().createInstanceDialog = StoryTalk::createInstanceDialog;
    BattleM::above().addResult = [](Node& scene) { addComponent<BattleResult>(scene); };
    BattleResult::above().showBossResult = UIBossBattleResultController::show;
    BattleResult::above().offerRevival = UIYGodReviveController::offer;
}

void connectKit() {
    PopWinM::above().instanceType = JourneyM::getBypeMonsterIdx;
    PopWinM::above().refreshes = [] {
        const YIf& tree = YGodM::getYGodIf();
        return PopWinM::RoomsAbove::Refreshes{tree.RefreshNum, tree.CanBuyChalN, YGodM::getReshshTimes(),
                                              YGodM::getGoldByRefreshNum};
    };
    UITopPanel::setMainMenu([](Node& screen) -> Node& {
        Node& menu = screen.attach(layout::read(UIMainMenuController::kScreen.layout));
        menu.setZ(9999);
        addComponent<UIMainMenuController>(menu);
        return menu;
    });
}

void connectFriends() {
    NetController::above().clientError = FriendM::removeChatLog;
    UICommModule::setKnownPlayers([](const std::string& id) -> std::optional<PlayerCard> {
        const Friend* player = FriendM::getSomeOneById(Value(id).whole());
        if (!player) return {};
        return PlayerCard{.name = player->getDispname(),
                          .level = player->pLvevl,
                          .vip = player->pVip,
                          .power = player->pFright,
                          .rank = player->pRank,
                          .captain = player->captainKID};
    });
}

}  // namespace

void rooms::connect() {
    connectScenes();
    connectMenu();
    nameManagers();
    connectStore();
    connectNetwork();
    connectFights();
    connectKit();
    connectFriends();
    Audio::setSettings(SetM::Music, SetM::Sound);
    layout::setPictureSource(res::picture);
    layout::setTextSource([](const std::string& key) { return getTips(key); });
    layout::setTraditional(CliPrompt::traditional);
}
