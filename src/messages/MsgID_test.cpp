#include "messages/MsgID.h"

#include <gtest/gtest.h>

#include <map>
#include <string>

namespace {

const std::map<std::string, int> kMessages = {
#define ENTRY(name, number) {#name, number},
    GAME_MESSAGES(ENTRY)
#undef ENTRY
};

}  // namespace

TEST(MsgID, EveryReplyFollowsItsRequestAndItsPushFollowsTheReply) {
    for (const auto& [name, id] : kMessages) {
        const std::string stem = name.substr(0, name.size() - 3);
        const auto request = kMessages.find(stem + "REQ");
        if (request == kMessages.end()) continue;
        const int place = name.ends_with("ACK") ? 1 : name.ends_with("NTF") ? 2 : 0;
        EXPECT_EQ(id, request->second + place) << name;
    }
}

TEST(MsgID, NoMessageClosesAnothersWait) {
    // A wait closes at its number plus one, so that number belongs to the reply or to nobody.
    for (const auto& [name, id] : kMessages) {
        if (!name.ends_with("REQ")) continue;
        const std::string closing(messageName(id + 1));
        EXPECT_TRUE(closing == "unknown message" || closing == name.substr(0, name.size() - 3) + "ACK") << name;
    }
    for (const int kept : {1, 2, 3, 4, 5, 6, 7, 2014, 2015, 9921, 9922}) {
        EXPECT_EQ(messageName(kept), "unknown message") << kept;
    }
}
