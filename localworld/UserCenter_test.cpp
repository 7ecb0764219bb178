#include "base/Digest.h"
#include "localworld/Servers.h"
#include "messages/Signature.h"

#include <gtest/gtest.h>

using namespace localworld;

namespace {

class UserCenterTest : public testing::Test {
protected:
    Value ask(const std::string& endpoint, const Value& param) {
        const HttpReply reply =
            servers_.center.answer({"POST", "/UserCenter/" + endpoint + ".action", {{"param", param.json()}}});
        return Value::parse(reply.body).value_or(Value());
    }
    int result(const std::string& endpoint, const Value& param) { return ask(endpoint, param)["result"].integer(99); }
    std::string sign(const std::vector<std::pair<std::string_view, Value>>& fields) const {
        return signature(fields, servers_.settings["APP_KEY"].text());
    }

    Value signUp(const std::string& name, const std::string& password, const std::string& confirm) {
        return Value::object(
            {{"userName", name},
             {"psw", password},
             {"confirm", confirm},
             {"appId", 1},
             {"sign", sign({{"userName", name}, {"psw", password}, {"confirm", confirm}, {"appId", 1}})}});
    }
    Value logIn(const std::string& name, const std::string& password) {
        return Value::object({{"uc_userName", name},
                              {"uc_psw", password},
                              {"uc_appId", 1},
                              {"uc_sign", sign({{"userName", name}, {"psw", password}, {"appId", 1}})}});
    }
    Value storeUser(const std::string& id, const std::string& key) {
        return Value::object({{"userId", id},
                              {"token", digest::keyed(key, id)},
                              {"appId", 1},
                              {"sign", sign({{"userId", id}, {"appId", 1}})}});
    }

    World world_;
    Servers servers_{world_, "EN"};
};

}  // namespace

TEST_F(UserCenterTest, SignsUpAndInWhoIsRight) {
    EXPECT_EQ(result("reg", signUp("liora", "secret", "Secret")), -4);
    EXPECT_EQ(result("reg", signUp("", "secret", "secret")), -2);
    EXPECT_EQ(result("reg", signUp("abcdefghijklmnopqrstu", "secret", "secret")), -2);
    EXPECT_EQ(result("reg", signUp("莉奥拉的二十个字的名字还不算太长对不对吧", "secret", "secret")), 1);
    EXPECT_EQ(result("reg", signUp("liora", "secret", "secret")), 1);
    EXPECT_EQ(result("reg", signUp("liora", "other", "other")), -5);
    EXPECT_EQ(result("login", logIn("liora", "other")), -11);
    EXPECT_EQ(result("login", logIn("nobody", "secret")), -11);
    const Value reply = ask("login", logIn("liora", "secret"));
    EXPECT_TRUE(world_.accounts.isSignedOn(reply["accountId"].integer(), reply["sid"].text()));
}

TEST_F(UserCenterTest, CreditsTheBuyerOnceWhoeverBringsTheReceipt) {
    Player &buyer = world_.addPlayer(1), &other = world_.addPlayer(2);
    const std::string text = Value{{"order", "A"}, {"productId", "60diamond"}, {"roleId", buyer.id}}.json();
    const std::string proof = digest::keyed(servers_.settings["STORE_KEY"].text(), text);
    const auto dearer = Value{{"order", "A"}, {"productId", "6480diamond"}, {"roleId", buyer.id}}.json();
    struct Case {
        std::string receipt;
        int result, diamonds;
    };
    for (const Case& now : {Case{"", -1, 0}, Case{text, -1, 0}, Case{proof, -1, 0}, Case{proof + dearer, -1, 0},
                            Case{proof + text, 1, 120}, Case{proof + text, -4, 120}}) {
        const Value sent{{"receipt", now.receipt}, {"playId", other.id}, {"productId", "6480diamond"}};
        EXPECT_EQ(ask("iosPay", sent)["resultCode"].integer(), now.result);
        EXPECT_EQ(buyer["Gold"].integer(), now.diamonds);
        EXPECT_EQ(other["Gold"].integer(), 0);
    }
}

TEST_F(UserCenterTest, BelievesNobodyWithoutProof) {
    EXPECT_EQ(result("login", logIn("liora", "secret").set("uc_psw", "changed")), -3);
    EXPECT_EQ(result("reg", signUp("liora", "secret", "secret").set("sign", nullptr)), -3);
    EXPECT_EQ(result("serverList", "no object"), 0);

    const std::string user = "user-0123456789abcdef", key = servers_.settings["STORE_KEY"].text();
    EXPECT_EQ(result("channelLogin", storeUser(user, "a guess")), -10);
    EXPECT_EQ(result("channelLogin", storeUser("liora", key)), -10);  // ids of the store's customers are longer
    const Value known = ask("channelLogin", storeUser(user, key));
    ASSERT_EQ(known["result"].integer(), 1);
    const std::string name = known["userId"].text();
    EXPECT_EQ(result("login", logIn(name, "")), -11);
    EXPECT_EQ(result("login", logIn(name, "").set("uc_token", "a guess")), -9);
    EXPECT_EQ(result("login", logIn(name, "").set("uc_token", known["token"])), 1);
}

TEST_F(UserCenterTest, OnlyTheGuestsOwnDeviceBindsHim) {
    const auto guest = ask("quickReq", Value::object({{"deviceId", "phone"},
                                                      {"channelId", 1001},
                                                      {"appId", 1},
                                                      {"sign", sign({{"channelId", 1001}, {"appId", 1}})}}));
    const auto bind = [&](const std::string& device, const std::string& to) {
        return result("bindAccount",
                      Value::object({{"uc_userName", "me"},
                                     {"uc_appId", 1},
                                     {"uc_deviceId", device},
                                     {"uc_accountId", guest["accountId"]},
                                     {"sdk_jyuid", to},
                                     {"uc_sign", sign({{"userName", "me"}, {"appId", 1}, {"deviceId", device}})}}));
    };
    EXPECT_EQ(bind("another phone", "user-of-the-other-phone"), -13);
    EXPECT_EQ(bind("phone", "user-of-this-phone-here"), 1);
    EXPECT_EQ(bind("phone", "user-of-this-phone-later"), -14);
    const Value known =
        ask("channelLogin", storeUser("user-of-this-phone-here", servers_.settings["STORE_KEY"].text()));
    EXPECT_EQ(known["userId"], guest["userName"]);
}

TEST_F(UserCenterTest, TellsOnlyTheInviterWhomHeInvited) {
    Player &inviter = world_.addPlayer(1), &newcomer = world_.addPlayer(2);
    newcomer.set("DispName", "Tilda");
    inviter.set("Invited", Value::list({newcomer.id}));
    const auto list = [&](int account) {
        const Value server = 1, player = inviter.id, app = 1;
        return ask("invitationList",
                   Value::object(
                       {{"serverId", server},
                        {"playerId", player},
                        {"accountId", account},
                        {"appId", app},
                        {"sign",
                         sign({{"serverId", server}, {"playerId", player}, {"accountId", account}, {"appId", app}})}}));
    };
    EXPECT_EQ(list(1)["invList"][0]["dspName"].text(), "Tilda");
    EXPECT_EQ(list(1)["invList"][0]["serverName"].text(), world_.servers[0]["server_name"].text());
    EXPECT_FALSE(list(2).has("invList"));
}
