#include "framework/Reply.h"

#include <gtest/gtest.h>

TEST(Reply, AListIsNeverLongerThanWhatCame) {
    const std::pair<Value, std::size_t> cases[] = {{2, 2}, {3, 3}, {4000000000.0, 3}, {-1, 0}, {Value(), 3}};
    for (const auto& [length, entries] : cases) {
        const Value reply{{"HeroLst", Value::list({1, 2, 3})}, {"HeroNum", length}};
        EXPECT_EQ(entriesOf(reply, "HeroLst", "HeroNum").size(), entries) << length.json();
    }
    EXPECT_TRUE(entriesOf({{"HeroNum", 3}}, "HeroLst", "HeroNum").empty());
}
