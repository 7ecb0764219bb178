#include "messages/Wire.h"

#include <gtest/gtest.h>

#include <random>

TEST(Wire, MessagesComeWholeHoweverTheyWereCut) {
    const std::string texts[] = {"{}", "", std::string(70000, 'x'), "{\"Name\":\"战队\"}"};
    std::string bytes;
    for (int i = 0; i < 4; ++i) bytes += wire::pack(500 + i, 70000 + i, texts[i]);
    for (std::size_t cut : {std::size_t{1}, std::size_t{7}, std::size_t{4096}, bytes.size()}) {
        wire::Reader reader;
        std::vector<wire::Message> whole;
        for (std::size_t at = 0; at < bytes.size(); at += cut)
            ASSERT_TRUE(reader.read(std::string_view(bytes).substr(at, cut), whole));
        ASSERT_EQ(whole.size(), 4u) << "cut every " << cut;
        for (int i = 0; i < 4; ++i) {
            EXPECT_EQ(whole[i].id, 500 + i);
            EXPECT_EQ(whole[i].serial, 70000 + i);
            EXPECT_EQ(whole[i].text, texts[i]);
        }
    }
}

TEST(Wire, ALengthThatNoMessageHasEndsTheReading) {
    std::vector<wire::Message> whole;
    std::string tooLong = wire::pack(1, 1, ""), tooShort = tooLong;
    tooLong[0] = 1;
    tooShort[3] = 7;
    EXPECT_FALSE(wire::Reader().read(tooLong, whole));
    EXPECT_FALSE(wire::Reader().read(tooShort, whole));
    EXPECT_TRUE(wire::Reader().read(wire::pack(1, 1, std::string(wire::kLongestText, ' ')), whole));
    EXPECT_EQ(whole.size(), 1u);
}
