#include "activity/tests/Centre.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"

#include <gtest/gtest.h>

TEST(Share, IsClaimedAfterAGoodReplyOnly) {
    Playground play;
    play.enter({{"Coin", 0}});
    centre::open("Share");
    play.world.answers[msgid_P_OPACTIVITYREWARD_REQ] = {{"ErrCode", errcode::server_busy}};
    hand::tap("btn_share");
    hand::wait(0.5);
    EXPECT_FALSE(hand::shows("HaveGet_Label"));
    play.world.answers.clear();
    EXPECT_TRUE(hand::tap("btn_share"));
    hand::wait(0.5);
    centre::closeReward();
    EXPECT_TRUE(hand::shows("HaveGet_Label"));
    EXPECT_EQ(PlayerM::getCoin(), 20000);
    centre::open("Share");
    EXPECT_FALSE(hand::shows("btn_share"));
}
