#include "localworld/GameServer.h"

#include "base/Clock.h"
#include "base/Files.h"
#include "base/Log.h"
#include "localworld/Handlers.h"
#include "localworld/Lineups.h"
#include "localworld/Veteran.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>

using namespace localworld;

namespace {

constexpr int kThing = 20001;

/// A client that talks to the server directly.
class Visitor {
public:
    explicit Visitor(GameServer& server) : server_(server) {
        server_.connected(id_,
                          {[this](std::string bytes) { reader_.read(bytes, heard); }, [this] { sentAway = true; }});
    }

    /// Gives the reply, or nothing when there was none.
    Value ask(int requestId, const Value& request) {
        heard.clear();
        server_.received(id_, wire::pack(requestId, 1, request.json()));
        for (const wire::Message& message : heard)
            if (message.id == requestId + 1) return Value::parse(message.text).value_or(Value());
        return {};
    }
    void send(std::string_view bytes) { server_.received(id_, bytes); }
    void leave() { server_.disconnected(id_); }

    std::vector<wire::Message> heard;
    bool sentAway = false;

private:
    static inline int last_ = 0;
    GameServer& server_;
    wire::Reader reader_;
    const int id_ = ++last_;
};

EVERY(5, tellWhoIsPresent) {
    for (Player* player : world.present())
        player->tell(msgid_P_GS_ROTATE_NTF, {{"Content", fmt::format("{} present", world.present().size())}});
}

class GameServerTest : public testing::Test {
protected:
    Value enter(Visitor& visitor, int player = 0) {
        return visitor.ask(msgid_P_ENTERGS_REQ, Value::object({{"UserID", account_},
                                                               {"SID", world_.accounts.signOn(account_)},
                                                               {"PlayerID", player},
                                                               {"MHero", 7},
                                                               {"ChannelID", 1001}}));
    }

    Value listPlayers(Visitor& visitor) {
        const Value session{{"UserID", account_}, {"SID", world_.accounts.signOn(account_)}};
        return visitor.ask(msgid_P_GET_PLAYER_LST_REQ, session)["PlayerLst"];
    }

    World world_;
    GameServer server_{world_};
    int account_ = *world_.accounts.create("liora", "secret");
};

}  // namespace

TEST_F(GameServerTest, ANewPlayerGetsWhatTheTablesGiveAndComesBack) {
    Visitor visitor(server_);
    EXPECT_EQ(listPlayers(visitor).size(), 0u);
    const Value entered = enter(visitor);
    EXPECT_EQ(entered["ErrCode"].integer(-1), 0);
    EXPECT_EQ(entered["Coin"].integer(), 70000);  // 20,000 for everybody, and the channel's gift
    EXPECT_EQ(entered["PSIf"]["CurPS"].integer(), 280);
    EXPECT_EQ(entered["MHero"].integer(), 7);
    EXPECT_EQ(entered["VipLevel"].integer(-1), 0);
    const Player& player = world_.players.begin()->second;
    EXPECT_EQ(entered["Power"].integer(), strengthOf(player, player.heroes.at(7)).power());
    EXPECT_EQ(entered["DispName"].text("none"), "") << "the tutorial asks for a name";

    const Value players = listPlayers(visitor);
    ASSERT_EQ(players.size(), 1u);
    EXPECT_EQ(players[0]["PlayerID"], entered["PlayerID"]);
    Visitor later(server_);
    EXPECT_EQ(enter(later, players[0]["PlayerID"].integer())["DispName"], entered["DispName"]);
}

TEST_F(GameServerTest, OnlyWhoIsSignedOnGetsHisOwnPlayer) {
    Visitor owner(server_), stranger(server_);
    const int player = enter(owner)["PlayerID"].integer();
    const int other = *world_.accounts.create("thief", "secret");
    const std::string othersId = world_.accounts.signOn(other);
    const struct {
        int request;
        Value fields;
        int errorCode;
    } cases[] = {
        {msgid_P_ENTERGS_REQ, Value::object({{"UserID", account_}, {"SID", "guess"}, {"PlayerID", player}}),
         errcode::login_token_err},
        {msgid_P_ENTERGS_REQ, Value::object({{"UserID", account_}, {"PlayerID", player}}), errcode::login_token_err},
        {msgid_P_ENTERGS_REQ, Value::object({{"UserID", other}, {"SID", othersId}, {"PlayerID", player}}),
         errcode::player_not_exist},
        {msgid_P_RECONNECT_REQ, Value::object({{"PlayerID", player}}), errcode::relogin_need},
        {msgid_P_RECONNECT_REQ, Value::object({{"PlayerID", player}, {"SID", othersId}}), errcode::relogin_need},
        {msgid_P_LOAD_REQ, Value::object({{"PlayerID", player}}), errcode::relogin_need},
        {msgid_P_GET_PLAYER_LST_REQ, Value::object({{"UserID", account_}}), errcode::login_token_err},
    };
    for (const auto& one : cases) EXPECT_EQ(stranger.ask(one.request, one.fields)["ErrCode"].integer(), one.errorCode);
    GameServer elsewhere(world_, 2);
    Visitor lost(elsewhere);
    const Value session = {{"PlayerID", player}, {"SID", world_.accounts.signOn(account_)}};
    EXPECT_EQ(lost.ask(msgid_P_RECONNECT_REQ, session)["ErrCode"].integer(), errcode::relogin_need);
    EXPECT_FALSE(owner.sentAway);
}

TEST_F(GameServerTest, ASecondLogInSendsTheFirstAway) {
    Visitor first(server_), second(server_);
    const int player = enter(first)["PlayerID"].integer();
    first.heard.clear();
    EXPECT_EQ(enter(second, player)["ErrCode"].integer(-1), 0);
    ASSERT_EQ(first.heard.size(), 1u);
    EXPECT_EQ(first.heard[0].id, msgid_P_KICKOUT_NTF);
    EXPECT_TRUE(first.sentAway);
    EXPECT_FALSE(second.sentAway);
}

TEST_F(GameServerTest, WhatNobodyHandlesIsRefusedAndWhatIsNoRequestEndsTheConnection) {
    Visitor visitor(server_);
    enter(visitor);
    EXPECT_EQ(visitor.ask(msgid_P_BATTLE_REQ, Value::object({}))["ErrCode"].integer(), errcode::server_cannot_do);
    visitor.heard.clear();
    visitor.send(wire::pack(msgid_P_LOAD_REQ, 1, "{\"Ext\":"));
    EXPECT_EQ(Value::parse(visitor.heard.at(0).text).value_or(Value())["ErrCode"].integer(), errcode::param_err);
    visitor.send(wire::pack(msgid_P_KICKOUT_NTF, 1, "{}"));
    EXPECT_TRUE(visitor.sentAway);
}

TEST_F(GameServerTest, ABuildingAnswersNobodyBelowItsLevel) {
    const struct {
        int request, level;
    } cases[] = {{msgid_P_OPENRACE_REQ, 11},  {msgid_P_OPEN_SMITHY_REQ, 4}, {msgid_P_OPSKILLTAB_REQ, 11},
                 {msgid_P_OPYGOD_REQ, 20},    {msgid_P_OPTOWER_REQ, 25},    {msgid_P_OPSHOP_REQ, 13},
                 {msgid_P_OPRUNESEL_REQ, 18}, {msgid_P_OPBSMAP_REQ, 30}};
    Visitor visitor(server_);
    enter(visitor);
    Player& player = world_.players.begin()->second;
    for (const auto& [request, level] : cases) {
        player.set("Level", level - 1);
        EXPECT_EQ(visitor.ask(request, Value::object({}))["ErrCode"].integer(), errcode::not_unlock_err) << level;
        player.set("Level", level);
        EXPECT_EQ(visitor.ask(request, Value::object({}))["ErrCode"].integer(), 0) << level;
    }
}

TEST_F(GameServerTest, EveryFewSecondsWhoIsPresentHearsTheNews) {
    timing::turn(0);
    Visitor first(server_), second(server_);
    enter(first);
    const int gone = enter(second)["PlayerID"].integer();
    server_.tick();
    first.heard.clear();
    second.leave();
    EXPECT_FALSE(world_.players.at(gone).isPresent());
    for (int seconds = 0; seconds < 12; ++seconds) {
        timing::turn(1);
        server_.tick();
    }
    timing::follow();
    ASSERT_EQ(first.heard.size(), 2u);
    EXPECT_EQ(Value::parse(first.heard[0].text).value_or(Value())["Content"].text(), "1 present");
}

TEST(GameServer, WhatCantBeSavedHasntHappened) {
    const auto folder = std::filesystem::temp_directory_path() / ("full" + std::to_string(getpid()));
    const std::string file = folder / "state.json", inTheWay = files::unfinished(file);
    World world(file);
    GameServer server(world);
    const int account = *world.accounts.create("liora", "secret");
    const Value session{{"UserID", account}, {"SID", world.accounts.signOn(account)}, {"MHero", 7}};
    Visitor visitor(server), newcomer(server);
    visitor.ask(msgid_P_ENTERGS_REQ, session);
    Player& player = world.players.begin()->second;
    player.bag[kThing] = 3;
    visitor.ask(msgid_P_OPENBAG_REQ, Value::object({}));
    const double coins = player["Coin"].number();

    const Value sale = {{"ItemID", kThing}, {"SellNum", 2}};
    std::filesystem::create_directory(inTheWay);  // as on a full disk, the file can't be written
    logs::setQuiet(true);
    EXPECT_EQ(visitor.ask(msgid_P_SELLITEM_REQ, sale)["ErrCode"].integer(), errcode::server_data_err);
    EXPECT_EQ(visitor.heard.size(), 1u) << "he heard what came of the sale";
    EXPECT_EQ(newcomer.ask(msgid_P_ENTERGS_REQ, session)["ErrCode"].integer(), errcode::server_data_err);
    EXPECT_EQ(newcomer.ask(msgid_P_OPENBAG_REQ, Value::object({}))["ErrCode"].integer(), errcode::relogin_need);
    logs::setQuiet(false);
    EXPECT_EQ(player.bag[kThing], 3);
    EXPECT_EQ(player["Coin"].number(), coins);
    EXPECT_EQ(world.players.size(), 1u);

    std::filesystem::remove(inTheWay);
    EXPECT_EQ(visitor.ask(msgid_P_SELLITEM_REQ, sale)["ErrCode"].integer(), 0);
    const World again(file);
    ASSERT_EQ(again.players.size(), 1u);
    EXPECT_EQ(again.players.begin()->second.bag.at(kThing), 1);
    std::filesystem::remove_all(folder);
}

TEST(Veteran, IsTheSameEachTimeAndOutlivesTheProgram) {
    const auto folder = std::filesystem::temp_directory_path() / ("veteran" + std::to_string(getpid()));
    const int errors = logs::errorCount();
    for (const int level : {1, 30, 60}) {
        const std::string file = folder / std::to_string(level);
        World world(file);
        Player &one = world.addPlayer(1), &other = world.addPlayer(1);
        makeVeteran(one, level);
        makeVeteran(other, level);
        const Belongings& owned = one;
        EXPECT_EQ(owned, other);
        EXPECT_EQ(lineupOf(one, Formation::Tower).heroes.size(), 5u);
        world.save();
        EXPECT_EQ(owned, World(file).players.at(one.id));
        one.bag[20001] += 1;
        world.save();
        EXPECT_EQ(owned, World(file).players.at(one.id)) << "a change of belongings alone wasn't saved";
    }
    EXPECT_EQ(logs::errorCount(), errors);
    std::filesystem::remove_all(folder);
}

TEST(Player, StaminaGrowsUpToTheLevelsMost) {
    timing::turn(0);
    World world;
    Player& player = world.addPlayer(1);
    player.set("Level", 1);
    player.set("Stamina", 78);
    player.set("StaminaSince", timing::calendar());
    timing::turn(360 + 100);
    EXPECT_EQ(player.staminaInfo()["CurPS"].integer(), 79);
    EXPECT_NEAR(player.staminaInfo()["PRCD"].number(), 260, 1);
    timing::turn(36000);
    EXPECT_EQ(player.stamina(), 80);
    player.addStamina(40);
    timing::turn(3600);
    EXPECT_EQ(player.stamina(), 120);  // gifts may exceed the maximum, and aren't taken back
    timing::follow();
}

TEST(World, IsWholeWheneverItIsKilled) {
    const auto folder = std::filesystem::temp_directory_path() / ("world" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    const std::string file = folder / "state.json";
    int promised = 0;
    for (int round = 0; round < 15; ++round) {
        int told[2];
        ASSERT_EQ(pipe(told), 0);
        const pid_t child = fork();
        if (child == 0) {
            World world(file);
            if (world.players.empty()) world.addPlayer(1).set("Ballast", std::string(200000, 'x'));
            Player& player = world.players.begin()->second;
            for (;;) {
                const int coins = static_cast<int>(player.add("Coin", 1));
                world.save();
                if (write(told[1], &coins, sizeof coins) < 0) _exit(1);
            }
        }
        close(told[1]);
        int coins = 0;
        while (coins < promised + 3 && read(told[0], &coins, sizeof coins) == sizeof coins) {
        }
        usleep(static_cast<useconds_t>(round * 137));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        while (read(told[0], &coins, sizeof coins) == sizeof coins) {
        }
        close(told[0]);
        promised = coins;
        World world(file);
        ASSERT_EQ(world.players.size(), 1u);
        EXPECT_GE(world.players.begin()->second["Coin"].integer(), promised);
    }
    std::filesystem::remove_all(folder);
}

TEST(World, WhatCouldntBeWrittenIsWrittenLater) {
    const auto folder = std::filesystem::temp_directory_path() / ("full" + std::to_string(getpid()));
    ASSERT_TRUE(files::write(folder, "no folder yet"));
    const std::string file = folder / "state.json";
    World world(file);
    world.addPlayer(1);
    EXPECT_THROW(world.save(), std::runtime_error);
    std::filesystem::remove(folder);
    world.save();
    EXPECT_EQ(World(file).players.size(), 1u);
    std::filesystem::remove_all(folder);
}

TEST(World, NothingThatAPlayerSendsMakesTheFileUnreadable) {
    const auto folder = std::filesystem::temp_directory_path() / ("deep" + std::to_string(getpid()));
    const std::string file = folder / "state.json";
    Value deep = "bottom";
    for (int level = 0; level < 196; ++level) deep = Value::list({deep});
    World world(file);
    Player &liora = world.addPlayer(1), &other = world.addPlayer(2);
    liora.set("Coin", 7);
    findHandler(msgid_P_CREATE_TEAM_REQ)({msgid_P_CREATE_TEAM_REQ, {{"TName", deep}}, world}, other);
    other.set("Kept", Value::list({Value::list({deep}), "\xff\xc3 half a character: \xe5\xb0"}));
    world.save();
    const World again(file);
    ASSERT_EQ(again.players.size(), 2u);
    EXPECT_EQ(again.players.at(liora.id)["Coin"].integer(), 7);
    std::filesystem::remove_all(folder);
}

TEST(World, AFileOfAnotherShapeIsSetAside) {
    const auto folder = std::filesystem::temp_directory_path() / ("broken" + std::to_string(getpid()));
    const std::string file = folder / "state.json";
    const std::vector<std::string> others{"{\"players\":", "[1,2]", "{\"volume\":3}", "{\"players\":{\"liora\":{}}}",
                                          R"({"players":{},"accounts":{"99999999999":{"name":"liora"}}})"};
    for (const std::string& other : others) {
        ASSERT_TRUE(files::write(file, other));
        World world(file);
        world.addPlayer(1);
        world.save();
        EXPECT_EQ(World(file).players.size(), 1u) << other;
    }
    EXPECT_EQ(files::read(file + ".broken"), others[0]);
    EXPECT_EQ(files::read(file + ".broken5"), others[4]);
    std::filesystem::remove_all(folder);
}
