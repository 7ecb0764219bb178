#include "city/SysNoticeM.h"
#include "city/UINoticeControl.h"
#include "city/UIPlayerInfoController.h"
#include "city/UISysNoticeController.h"
#include "engine/Tour.h"
#include "localworld/People.h"
#include "menu/GameM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "tests/Playground.h"
#include "uikit/ScrollNotify.h"

namespace {

constexpr const char* kAnnouncement =
    R"([{"t": "The lake is frozen", "s": 24, "c": 1, "d": 1, "r": 30, "g": 90, "b": 180},
    {"t": "Skates are to be had at the shop until Sunday. Whoever falls in gets soup from Kettle Nana.", "s": 18,
     "r": 74, "g": 47, "b": 22},
    {"t": "湖面结冰啦！商店里有冰鞋，周日以前都能买到。", "s": 18, "r": 74, "g": 47, "b": 22},
    {"t": "Have fun!", "s": 20, "c": 1, "r": 201, "g": 43, "b": 60}])";

/// Four bonuses of all kinds.
Value bonuses() {
    return *Value::parse(
        R"([{"Type": 1, "RestTime": 86399, "TimeFlag": 1}, {"Type": 2, "RestTime": 5050, "TimeFlag": 1},
        {"Type": 3, "UseNum": 2, "NumLimit": 5}, {"Type": 4, "UseNum": 0, "NumLimit": 20}])");
}

void showNotices(Walk& walk, localworld::Player& player) {
    player.tell(msgid_P_NOTICE_NTF,
                {{"ErrCode", 0}, {"NoticeInfo", *Value::parse(R"({"NoticeTitle": "Harvest fair", "FileFlag": 1,
                    "NoticeContent": "Pies, pumpkins and a race of piglets: come to the arena this weekend! Here is something for your purse.",
                    "EncResID1": 1, "EncResID1Param1": 5000, "EncResID2": 4, "EncResID2Param1": 3, "EncResID2Param2": 20001})")}});
    NetController::sendMsg(msgid_P_LOAD_REQ, Value::object({}), false);
    hand::wait(0.2);
    SceneM::open<UINoticeControl>();
    hand::wait(0.5);
    walk.picture("notice");
    hand::tap("Button_NoticeClose");
    SceneM::open<UISysNoticeController>(Value::object(
        {{"Dsc", "The servers rest tonight from two to three."}, {"Issuer", "Tovo"}, {"StartTime", 1700000000}}));
    hand::wait(0.5);
    walk.picture("master-notice");
    hand::tap(Vec2{40, 320});
}

void showCard(Walk& walk) {
    SceneM::open<UIPlayerInfoController>(
        *Value::parse(R"({"PlayerID": 100002, "DispName": "Moth & Lantern", "CHeroID": 3,
        "Level": 42, "SocType": 3, "Rank": 17, "BTAttr2": {"HP": 23400, "Attack": 3250, "Hit": 120, "Dodge": 80,
        "Crit": 240, "DeCrit": 90, "Block": 60, "Break": 75, "Pdefense": 2600, "Mdefense": 2500, "Speed": 2100}})"));
    hand::wait(0.5);
    walk.picture("card");
    hand::tap("Button_Team");
    hand::wait(0.5);
    walk.picture("card-chapters");
    hand::tap("ImageView_InfoBg");
    hand::tap(Vec2{40, 320});
}

}  // namespace

WALK(city) {
    Playground play({}, language);
    play.servers.center.announcement = localworld::said(play.world, kAnnouncement, kAnnouncement);
    play.enter();
    hand::wait(1);
    picture("announcement");
    hand::tap("NotConfirmBtn");
    hand::wait(2);
    picture("new-player");
    touches::begin({580, 140});
    hand::wait(0.1);
    picture("closed");
    touches::end({580, 140});
    hand::wait(1);

    play.world.players.clear();
    play.servers.center.announcement.clear();
    localworld::Player& player = play.enterAsVeteran(60, {{"PlusLst", bonuses()}, {"VipLevel", 3}});
    PlayerM::setRechargeInfo(PlayerM::RewardClaimable);
    NotificationCenter::postEvent(UpdateFristRecharge{PlayerM::RewardClaimable});
    for (const int tip : {GameM::Email, GameM::Sign, GameM::DrawHero, GameM::Task})
        player.tell(msgid_P_GS_TIP_NTF, {{"ErrCode", 0}, {"TypeVec", tip}, {"ShowFlag", 0}});
    NetController::sendMsg(msgid_P_LOAD_REQ, Value::object({}), false);
    hand::wait(2);
    hand::drag({800, 300}, {100, 300});
    hand::wait(0.5);
    picture("walking");
    ScrollNotify::PushScrollNotify(
        localworld::said(play.world, "$Tovo#255,192,0#$ 在祭坛抽到了英雄$月蛾弓手#206,8,255#$！",
                         "$Tovo#255,192,0#$ drew the hero $Moth Archer#206,8,255#$ at the altar!"));
    NotificationCenter::postEvent(msgid_P_GS_ROTATE_NTF);
    hand::tap("ImageView_Menu");
    hand::wait(3.5);
    picture("menu");
    hand::tap("MaskPanel");
    touches::begin({60, 300});
    touches::move({940, 300});
    hand::wait(0.5);
    picture("captain-away");
    touches::move({60, 300});
    touches::end({60, 300});
    for (const char* what : {"top", "right", "far-right"}) {
        hand::wait(2);
        picture(what);
        hand::drag({800, 300}, {100, 300});
    }

    hand::tap("ImageView_Bg");
    hand::wait(0.5);
    picture("player");
    hand::tap("BtnChangeHead");
    hand::wait(0.5);
    picture("portraits");
    hand::tap("Button_OK");
    hand::tap("TeamBtn_1");
    hand::wait(0.5);
    picture("settings");
    hand::tap(Vec2{625, 253});  // the switch of the sounds
    hand::wait(0.1);
    picture("silent");
    hand::tap("GameSetPlane/CloseBtn");
    hand::tap("ChangeNameBtn");
    hand::wait(0.5);
    picture("change-name");
    hand::tap("UIChangeName/CloseBtn");
    hand::tap("TeambackBtn");
    showNotices(*this, player);
    showCard(*this);
}
