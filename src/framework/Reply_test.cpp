#include "framework/Reply.h"

#include <gtest/gtest.h>

TEST(Reply, AListIsNeverLongerThanWhatCame) {
    const Value list = Value::list({1, 2, 3});
    const std::pair<Value, std::size_t> cases[] = {{2, 2}, {3, 3}, {4000000000.0, 3}, {-1, 0}, {Value(), 3}};
    for (const auto& [length, entries] : cases) EXPECT_EQ(counted(list, length).size(), entries) << length.json();
    EXPECT_TRUE(counted(Value(), 3).empty());
}
