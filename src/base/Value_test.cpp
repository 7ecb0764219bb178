#include "base/Value.h"

#include "base/Text.h"

#include <gtest/gtest.h>

TEST(Value, ReadsWithoutThrowing) {
    auto value =
        Value::parse(R"({"ErrCode":0,"Name":"\u5c0f","List":[1,"2.5",{"ID":7}],"Deep":{"On":true},"Big":1e300})");
    ASSERT_TRUE(value);
    EXPECT_TRUE(value->has("ErrCode"));
    EXPECT_FALSE(value->has("Missing"));
    EXPECT_EQ((*value)["Missing"]["Deeper"][3].integer(), 0);
    EXPECT_EQ((*value)["List"][1].number(), 2.5);
    EXPECT_EQ((*value)["List"][2]["ID"].integer(), 7);
    EXPECT_EQ((*value)["List"][-1].integer(), 0);
    EXPECT_EQ((*value)["Name"].text(), "小");
    EXPECT_EQ((*value)["Big"].integer(), INT32_MAX);
    EXPECT_EQ((*value)["Name"].integer(5), 5);
}

TEST(Value, BadJsonIsNothing) {
    for (const char* text : {"", "{", "[1,]", "{\"a\":}", "nul", "[1] 2", "\"\xff\""})
        EXPECT_FALSE(Value::parse(text)) << text;
    EXPECT_FALSE(Value::parse(std::string(100000, '[')));
}

TEST(Value, PartsOutliveAPassingValue) {
    auto passing = [] { return Value::object({{"list", Value::list({1, 2})}}); };
    int sum = 0;
    for (const Value& item : passing()["list"].items()) sum += item.integer();
    const Value& kept = passing()["list"][1];
    EXPECT_EQ(sum + kept.integer(), 5);
}

TEST(Value, CopiesDoNotShareChanges) {
    const Value first{{"a", 1}, {"b", Value::list({1, 2})}};
    Value second = first;
    second.set("a", 2).set("b", nullptr).set("c", "x\n\"");
    EXPECT_EQ(first.json(), R"({"a":1,"b":[1,2]})");
    EXPECT_EQ(second.json(), R"({"a":2,"c":"x\n\""})");
    EXPECT_EQ(Value::parse(second.json()), second);
}

TEST(Text, FillsPlaceholdersFromData) {
    struct Case {
        const char* text;
        std::vector<Value> arguments;
        const char* result;
    } cases[] = {
        {"%d of %s", {3, "many"}, "3 of many"},
        {"%02d:%02d", {5, 12.9}, "05:12"},
        {"%.1f%%", {33.25}, "33.2%"},
        {"%s and %s", {"one"}, "one and %s"},
        {"%d", {"no number"}, "%d"},
        {"%n%x", {1, 2}, "%n%x"},
        {"100%", {1}, "100%"},
        {"%-4s|%+d", {"ab", 7}, "ab  |+7"},
    };
    for (auto& one : cases) EXPECT_EQ(formatText(one.text, one.arguments), one.result);
}

TEST(Text, ReadsNumbersAsTablesWriteThem) {
    EXPECT_EQ(Value(" 12 ").number(), 12);
    EXPECT_EQ(Value("-1.5").number(), -1.5);
    for (const char* text : {"", "abc", "1x", "inf", "nan", "1e999"}) EXPECT_EQ(Value(text).number(), 0) << text;
    EXPECT_EQ(roundHalfUp(2.5), 3);
    EXPECT_EQ(roundHalfUp(-2.5), -2);
    EXPECT_EQ(split("a,,b", ","), (std::vector<std::string>{"a", "", "b"}));
    EXPECT_EQ(utf8len("a小\xff"), 3u);
}

TEST(Text, WhatNobodySeesCannotBeRead) {
    for (const char* name : {"Old Pim", "小莉 奥拉", "Zoë", "😀"}) EXPECT_TRUE(isReadable(name)) << name;
    for (const char* name : {"", "  ", "\u3000", "Li\u200bora", "\u202eLiora", "a\nb", "\u2800", "Li\xff"})
        EXPECT_FALSE(isReadable(name)) << Value(name).json();
}
