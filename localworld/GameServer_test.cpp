#include "localworld/GameServer.h"

#include "base/Clock.h"
#include "base/Files.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>

using namespace localworld;

namespace {

/// A client that talks to the server directly.
class Visitor {
public:
    explicit Visitor(GameServer& server) : server_(server) {
        server_.connected(id_,
                          {[this](std::string bytes) { reader_.read(bytes, heard); }, [this] { sentAway = true; }});
    }

    /// The reply, or nothing.
    Value ask(int requestId, const Value& request) {
        heard.clear();
        server_.received(id_, wire::pack(requestId, 1, request.json()));
        for (const wire::Message& message : heard)
            if (message.id == requestId + 1) return Value::parse(message.text).value_or(Value());
        return {};
    }
    void send(std::string_view bytes) { server_.received(id_, bytes); }

    std::vector<wire::Message> heard;
    bool sentAway = false;

private:
    static inline int last_ = 0;
    GameServer& server_;
    wire::Reader reader_;
    const int id_ = ++last_;
};

class GameServerTest : public testing::Test {
protected:
    Value enter(Visitor& visitor, int player = 0) {
        return visitor.ask(msgid_P_ENTERGS_REQ, Value::object({{"UserID", account_},
                                                               {"SID", world_.accounts.signOn(account_)},
                                                               {"PlayerID", player},
                                                               {"MHero", 7},
                                                               {"ChannelID", 1001}}));
    }

    World world_;
    GameServer server_{world_};
    int account_ = *world_.accounts.create("liora", "secret");
};

}  // namespace

TEST_F(GameServerTest, ANewPlayerGetsWhatTheTablesGiveAndComesBack) {
    Visitor visitor(server_);
    EXPECT_EQ(visitor.ask(msgid_P_GET_PLAYER_LST_REQ, Value::object({{"UserID", account_}}))["PlayerLst"].size(), 0u);
    const Value entered = enter(visitor);
    EXPECT_EQ(entered["ErrCode"].integer(-1), 0);
    EXPECT_EQ(entered["Coin"].integer(), 70000);  // what everybody begins with, and the gift of the channel
    EXPECT_EQ(entered["PSIf"]["CurPS"].integer(), 280);
    EXPECT_EQ(entered["MHero"].integer(), 7);
    EXPECT_FALSE(entered["DispName"].text().empty());

    const Value players = visitor.ask(msgid_P_GET_PLAYER_LST_REQ, Value::object({{"UserID", account_}}))["PlayerLst"];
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
    };
    for (const auto& one : cases) EXPECT_EQ(stranger.ask(one.request, one.fields)["ErrCode"].integer(), one.errorCode);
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
    EXPECT_EQ(player.stamina(), 120);  // what was given may exceed the most, and stays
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

TEST(World, AStateThatCantBeReadIsSetAside) {
    const auto folder = std::filesystem::temp_directory_path() / ("broken" + std::to_string(getpid()));
    const std::string file = folder / "state.json";
    ASSERT_TRUE(files::write(file, "{\"players\":"));
    World world(file);
    world.addPlayer(1);
    world.save();
    EXPECT_EQ(files::read(file + ".broken"), "{\"players\":");
    EXPECT_EQ(World(file).players.size(), 1u);
    std::filesystem::remove_all(folder);
}
