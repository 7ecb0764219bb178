#include "engine/Progress.h"
#include "engine/Tour.h"
#include "localworld/People.h"
#include "login/LoginRequestM.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"
#include "tests/Playground.h"

namespace {

/// Adds more servers than the window can show at once, in every state.
void addServers(localworld::World& world) {
    const std::pair<const char*, const char*> names[] = {
        {"3区 灯笼山", "S3 Lantern Hill"}, {"4区 飞蛾翼", "S4 Mothwing"},   {"5区 铜壶镇", "S5 Copperpot"},
        {"6区 旧港", "S6 Old Harbour"},    {"7区 芦苇河", "S7 Reedwater"},  {"8区 狼歌谷", "S8 Wolfsong"},
        {"9区 荆棘林", "S9 Thornwood"},    {"10区 星落湖", "S10 Starfall"}, {"11区 雾中塔", "S11 Misty Tower"}};
    int id = 3;
    for (const auto& [chinese, english] : names) {
        Value server = world.servers[0];
        server.set("id", id).set("server_name", localworld::said(world, chinese, english)).set("server_status", id % 3);
        world.servers.push(server);
        ++id;
    }
}

/// Lets the same player enter from another machine, which throws this one out.
void enterElsewhere(Playground& play) {
    constexpr int kOther = -1;
    play.servers.first.connected(kOther, {[](const std::string&) {}, [] {}});
    const Value request = Value::object({{"UserID", LoginRequestM::getCountId()},
                                         {"SID", LoginRequestM::getSid()},
                                         {"PlayerID", Value(PlayerM::getPlayerId()).number()}});
    play.servers.first.received(kOther, wire::pack(msgid_P_ENTERGS_REQ, 1, request.json()));
}

std::string makeUpdate() {
    const std::string folder = files::writableFolder() + "newest";
    for (int i = 0; i < 40; ++i)
        files::write(fmt::format("{}/res/asset/news/{}.txt", folder, i), std::string(60000, 'n'));
    return folder;
}

}  // namespace

WALK(login) {
    {
        hand::begin();
        Playground play({}, language);
        addServers(play.world);
        play.center = Playground::Center::CantBeReached;
        play.start();
        hand::waitFor([] { return hand::see("SystemDlg/OkBtn")->shown(); });
        picture("unreachable");
        play.center = Playground::Center::Answers;
        hand::tap("SystemDlg/OkBtn");
        hand::wait(0.3);
        play.atLogIn();
        hand::wait(0.5);
        picture("store");
        hand::tap("loginZone");
        hand::tap("CellPanel6");
        hand::tap("loginZone");
        hand::wait(0.3);
        picture("servers");
        hand::tap("LastServer");
        hand::tap("loginLoginBtn");
        play.inGame();
        hand::wait(1);
        picture("in-the-game");
        enterElsewhere(play);
        hand::wait(0.5);
        picture("kicked-out");
    }
    {
        hand::begin();
        Playground play({{"OPEN_LOCAL_lOGIN", true}}, language);
        play.start();
        play.atLogIn();
        hand::wait(0.5);
        picture("own-accounts");
        hand::tap("loginRegisteredBtn");
        hand::type("regRegisterBgPlane/AccountBox", "ember_fox");
        hand::type("regRegisterBgPlane/PasswordBox", "hazelnut");
        picture("registration");
        hand::type("regRegisterBgPlane/PasswordAgainBox", "hazelnut");
        hand::tap("regRegisterBgPlane/registerConfirmBtn");
        play.inGame();
        hand::tap("ImageView_Bg");
        hand::tap("Button_cancel");
        hand::wait(0.5);
        play.atLogIn();
        hand::wait(0.5);
        hand::type("regLoginBgPlane/PasswordBox", "s");
        picture("log-in-form");
        hand::tap("regLoginBgPlane/registerConfirmBtn");
        hand::wait(0.5);
        picture("wrong-password");
        hand::tap("SystemDlg/OkBtn");
        hand::tap("regLoginBgPlane/registerCancelBtn");
        LoginRequestM::saveAccount({"moth_and_lantern", "hazelnut"});
        LoginRequestM::saveAccount({"kettle_nana", "hazelnut"});
        hand::tap("loginSwitchBtn");
        hand::wait(0.2);
        picture("accounts");
        hand::tap("AccountLabel2");
        picture("another-account");
    }
    {
        hand::begin();
        Playground play({{"CHANNEL_ID", 1001}}, language);
        play.servers.center.maintenance = localworld::said(
            play.world,
            R"([{"t":"中午十二点见","r":74,"g":47,"b":22,"s":24,"c":1},)"
            R"({"t":"铁匠正在修理所有服务器的大门。英雄们睡得很香，醒来时邮箱里会有一份礼物。",)"
            R"("r":74,"g":47,"b":22,"s":18}])",
            R"([{"t":"Back at noon","r":74,"g":47,"b":22,"s":24,"c":1},)"
            R"({"t":"The smith is mending the gates of every server. Your heroes sleep well, and a gift waits )"
            R"(in your mailbox when they wake.","r":74,"g":47,"b":22,"s":18}])");
        play.start();
        hand::waitFor([] { return hand::see("NotListView"); });
        hand::wait(0.3);
        picture("maintenance");
        hand::tap("NotConfirmBtn");

        play.servers.center.maintenance.clear();
        play.servers.center.update = {"9.9.9", makeUpdate(), {}, false};
        hand::tap("GuestLoginBtn");
        hand::waitFor([] {
            auto* bar = dynamic_cast<Progress*>(hand::see("LoadingBar"));
            return bar && bar->percent() >= 40;
        });
        picture("update");
        play.center = Playground::Center::CantBeReached;
        hand::waitFor([] { return hand::see("SystemDlg/OkBtn")->shown(); });
        hand::tap("SystemDlg/OkBtn");
        picture("update-broke-off");
        play.center = Playground::Center::Answers;
        hand::tap("UpdateBtn_1");
        hand::waitFor([] { return hand::see("SystemDlg/OkBtn")->shown(); });
        picture("updated");
        hand::tap("SystemDlg/OkBtn");

        play.servers.center.update.reset();
        play.start();
        play.atLogIn();
        hand::wait(0.5);
        picture("guests");
        hand::tap("GuestLoginBtn");
        play.inGame();
        hand::wait(1);
        picture("guest-in-the-game");
    }
}
