#include "activity/tests/Centre.h"
#include "localworld/Neighbours.h"
#include "localworld/Recharge.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "tests/BlindPlayer.h"

#include <gtest/gtest.h>

#include <algorithm>

TEST(Booths, APlayerWhoDoesNotReadPaysAndIsPaid) {
    Playground play;
    localworld::Player& player = play.enterAsVeteran(40);
    Value guests = Value::list();
    for (const std::size_t rank : {3, 40, 260, 700, 900}) guests.push(localworld::neighbours(play.world)[rank].id);
    player.set("Invited", guests);
    std::map<int, int> sent;
    play.servers.first.watch = [&sent](int request, const Value&) { ++sent[request]; };

    MenuM::setOpener("Fair", [](const Value&) { return SceneM::open<ActivityMainController>() != nullptr; });
    const auto fault = [&player]() -> std::string {
        const Node* card = hand::see("BuyCard_Btn");
        const bool isSold = card && !card->visible();
        return card && isSold != (localworld::monthCardDays(player) > 0) ? "the page is wrong about the month card"
                                                                         : "";
    };
    BlindPlayer blind(player);
    blind.visits({"Fair",
                  ActivityMainController::kScreen.name,
                  fault,
                  {"FlagMonthCard", "BuyCard_Btn", "PayBtn", "GetCard_Btn", "DailyGet_Btn", "FlagQuestionnaire",
                   "Choice1", "Choice2", "Btn_Right", "Btn_submit", "FlagInvitation", "Button_geted", "Button_incode",
                   "Button_invitation", "Button_invitationed", "FlagShare", "btn_share"}});
    const auto hasSent = [&sent](int request) { return sent[request] > 0; };
    EXPECT_EQ(blind.playUntil(hasSent,
                              {msgid_P_OPACTIVITYREWARD_REQ, msgid_P_RCV_TASK_ENC_REQ,
                               msgid_P_OPACTIVITYINVITATIONCODE_REQ, msgid_P_OPACTIVITYQUESTIONSUBMIT_REQ},
                              150),
              "");
    const auto toBuy = [&player] { return localworld::monthCards(player) > 0 ? "" : "buy a month card"; };
    EXPECT_EQ(blind.playUntil(toBuy, 150), "");
}
