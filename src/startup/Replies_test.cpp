#include "effects/CATeamLvUp.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/EncourageM.h"
#include "player/PlayerM.h"
#include "settlement/tests/Fought.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>

namespace {

/// Puts a number in the place of all others, except the one that tells a refusal.
Value withAll(const Value& value, double number) {
    if (value.isNumber()) return number;
    if (value.isList()) {
        Value::List items = value.items();
        for (Value& item : items) item = withAll(item, number);
        return Value(std::move(items));
    }
    if (!value.isObject()) return value;
    Value::Entries entries = value.entries();
    for (auto& [key, entry] : entries)
        if (key != "ErrCode") entry = withAll(entry, number);
    return Value::object(std::move(entries));
}

std::size_t countNodes(const Node& node) {
    std::size_t count = 1;
    for (const auto& child : node.children()) count += countNodes(*child);
    return count;
}

}  // namespace

// Numbers become counts, indices and sums. The sanitizers of this build end the program when one of these goes wrong.
TEST(Replies, MayHoldAnyNumber) {
    constexpr const char* kMenus[] = {MenuM::eMenu_Bag,   MenuM::eMenu_Emb,    MenuM::eMenu_Soc,  MenuM::eMenu_Role,
                                      MenuM::eMenu_Pub,   MenuM::eMenu_Shop,   MenuM::eMenu_Smi,  MenuM::eMenu_YGod,
                                      MenuM::eMenu_Arena, MenuM::eMenu_Battle, MenuM::eMenu_Task, MenuM::eMenu_Rune,
                                      MenuM::eMenu_DHero, MenuM::eMenu_THead,  MenuM::eMenu_Tower};
    constexpr std::size_t kMostNodes = 20000;
    Playground play({}, "EN");
    localworld::Player& player = play.enterAsVeteran(50);
    for (const double number : {2147483647.0, -2147483648.0, 1e300, 7.0}) {
        for (const char* menu : kMenus) {
            SCOPED_TRACE(fmt::format("{} in {}", number, menu));
            play.servers.first.faults.lie = [number](const Value& message) { return withAll(message, number); };
            SceneM::returnMainCCSUI();
            MenuM::clickMenu(menu);
            hand::wait(1.1);  // countdowns begin
            EXPECT_LT(countNodes(*stage::current()), kMostNodes);
        }
        play.servers.first.faults.lie = {};
        Fought{.stars = Value(number).integer()}.show(player);
        hand::wait(6);
        NotificationCenter::postEvent(ExitCallBack{});
        ASSERT_TRUE(play.inGame());
    }
}

TEST(Replies, PayThePlayerWhoHasLeftTheirScreen) {
    using enum EncourageM::Kind;
    Playground play;
    play.enterAsVeteran(29);
    const struct {
        int request;
        Value reply;
    } cases[] = {
        {msgid_P_INTENSIFY_REQ, {{"ErrCode", 0}, {"CurCoin", 4321}, {"CurGold", 12}}},
        {msgid_P_RCV_TASK_ENC_REQ,
         {{"ErrCode", 0},
          {"EncInfo", Value::list({{{"ID", ERK_Coin}, {"Param1", 5}, {"CurValue", 4326}},
                                   {{"ID", ERK_Exp}, {"Param1", 9}, {"CurValue", 9}, {"Param3", 30}}})},
          {"TeamUpInfo", {{"BUpgradeLevel", 29}, {"AUpgradeLevel", 30}}}}},
    };
    for (const auto& [request, reply] : cases) {
        play.world.answers[request] = reply;
        NetController::sendMsg(request);
        EXPECT_TRUE(hand::see("UIModalLayer")->visible());
        hand::wait(0.2);
        EXPECT_FALSE(hand::see("UIModalLayer")->visible());
    }
    EXPECT_EQ(PlayerM::getGold(), 12);
    EXPECT_EQ(PlayerM::getCoin(), 4326);
    EXPECT_EQ(PlayerM::getPlayLevel(), 30);
    EXPECT_TRUE(hand::waitFor([] { return SceneM::isOpen<CATeamLvUp>(); }));
}
