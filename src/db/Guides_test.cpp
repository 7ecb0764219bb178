#include "db/DB.h"

#include <gtest/gtest.h>

#include <map>

/// An arrow and a silent wait go on only when a screen reports their names. Anything else goes on by a tap.
TEST(Guides, AlwaysHaveAWayOn) {
    enum Kind { Arrow = 1, Drag = 3, End = 9, Other = 10 };
    std::map<int, int> lastKinds;
    for (const char* table : {"funcguideprop", "triggerguideprop"})
        for (const Value& row : DB::getTable(table)) {
            const int guide = row["Step"].integer(), kind = row["ContextType"].integer();
            const bool waits = kind == Arrow || kind == Drag || (kind == Other && row["NpcMenuPos"].integer() != 0);
            EXPECT_TRUE(!waits || !row["Name"].text().empty()) << "guide " << guide << ", " << row["Idx"].integer();
            EXPECT_NE(std::exchange(lastKinds[guide], kind), End) << "guide " << guide << " ends early";
        }
    for (const auto& [guide, kind] : lastKinds) EXPECT_EQ(kind, End) << "guide " << guide;
}
