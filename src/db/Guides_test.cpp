#include "db/DB.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

namespace {

enum Kind { Arrow = 1, Drag = 3, End = 9, Other = 10 };

using Guides = std::map<int, std::vector<const Value*>>;

Guides guides(const std::string& table, bool insideOnly = false) {
    Guides found;
    for (const Value& row : DB::getTable(table))
        if (!insideOnly || row["InOutFlag"].integer() == 1) found[row["Step"].integer()].push_back(&row);
    return found;
}

/// An arrow and a silent wait go on only when a screen reports the next place. Anything else goes on by a tap.
void expectAWayOn(const std::vector<const Value*>& actions, const std::set<int>& reported, int guide) {
    for (size_t place = 1; place < actions.size(); ++place) {
        const Value& action = *actions[place - 1];
        const int kind = action["ContextType"].integer();
        const bool waits = kind == Arrow || kind == Drag || (kind == Other && action["NpcMenuPos"].integer() != 0);
        EXPECT_NE(kind, End) << "guide " << guide << " ends early, at " << place;
        EXPECT_TRUE(!waits || reported.contains(static_cast<int>(place) + 1))
            << "guide " << guide << " is stuck at " << place;
    }
    EXPECT_EQ((*actions.back())["ContextType"].integer(), End) << "guide " << guide;
}

}  // namespace

TEST(Guides, NeverWaitForWhatNoScreenReports) {
    const std::map<int, std::set<int>> steps = {
        {1, {}},
        {2, {3, 4, 5}},
        {3, {3, 4, 5, 7}},
        {4, {3, 4, 5, 6, 7, 8, 9, 10, 11}},
        {5, {3, 5, 6, 7}},
        {6, {3, 4, 5, 6, 7, 8, 10}},
        {7, {3, 4, 5, 7}},
        {8, {3, 4, 5, 7, 8}},
        {9, {3, 4, 5, 6}},
        {10, {3, 4, 5, 6, 7}},
        {11, {3, 5, 7, 8, 9, 10, 11}},
        {12, {3, 5, 6}},
        {13, {3, 4, 5, 7}},
        {14, {3, 4, 7}},
        {15, {3, 5, 6, 7}},
        {16, {3, 4, 5, 6, 7}},
        {17, {3, 4, 5, 6, 7, 8, 10}},
        {18, {3, 4, 5, 6, 7}},
        {21, {3, 4, 5, 6}},
        {22, {3, 4, 5}},
        {23, {3, 4, 5, 6, 7}},
        {24, {3, 4, 5, 6, 7, 8, 10}},
        {25, {3, 4, 5, 6}},
        {31, {}},
        {32, {}},
        {33, {}},
        {34, {}},
    };
    Guides all = guides("funcguideprop");
    all.merge(guides("triggerguideprop"));
    ASSERT_EQ(all.size(), steps.size());
    for (const auto& [guide, actions] : all) expectAWayOn(actions, steps.at(guide), guide);

    // These three can also go on in the window that the step before has opened; then their city part is left out.
    const Guides inside = guides("funcguideprop", true);
    expectAWayOn(inside.at(3), {2, 3, 5}, 3);
    expectAWayOn(inside.at(13), {2, 3, 5}, 13);
    expectAWayOn(inside.at(17), {2, 3, 4, 5, 6, 8}, 17);
}
