#include "localworld/Lineups.h"

#include "localworld/Veteran.h"
#include "messages/ErrCode.h"

#include <gtest/gtest.h>

using namespace localworld;

namespace {

constexpr int kRune = 8101, kOtherRune = 8201;

Value place(int place, int hero) {
    return {{"FmtIdx", place}, {"HeroID", hero}};
}

Value load(int slot, int rune) {
    return {{"RuneFomtID", slot}, {"RuneID", rune}, {"RuneLevel", 1}};
}

}  // namespace

TEST(Lineups, TakeOnlyWhatThePlayerMayPlace) {
    Player player(1, 1);
    makeVeteran(player, 23);  // two slots for runes are open
    std::vector<int> owned;
    for (auto& [id, hero] : player.heroes) owned.push_back(id);
    const Lineup before = lineupOf(player, Formation::Normal);
    Value crowd = Value::list();
    for (int slot = 1; slot <= 6; ++slot) crowd.push(place(slot, owned[static_cast<std::size_t>(slot)]));

    const std::pair<Value, int> heroes[] = {
        {Value::list({place(1, 999)}), errcode::hero_not_exist},
        {Value::list({place(7, owned[0])}), errcode::formation_err},
        {Value::list({place(1, owned[0]), place(1, owned[1])}), errcode::formation_err},
        {Value::list({place(1, owned[0]), place(2, owned[0])}), errcode::formation_err},
        {crowd, errcode::formation_hero_full},
        {"[]", errcode::formation_no_hero},
    };
    for (const auto& [request, error] : heroes) EXPECT_EQ(saveHeroes(player, Formation::Normal, request), error);
    const std::pair<Value, int> runes[] = {
        {Value::list({load(1, 8107)}), errcode::rune_not_exist},
        {Value::list({load(3, kRune)}), errcode::rune_slot_not_open},
        {Value::list({load(5, kRune)}), errcode::rune_slot_not_open},
        {Value::list({load(1, kRune), load(2, kRune)}), errcode::rune_slot_repeat},
    };
    for (const auto& [request, error] : runes) EXPECT_EQ(saveRunes(player, Formation::Normal, request), error);
    EXPECT_EQ(lineupOf(player, Formation::Normal), before);

    EXPECT_EQ(saveHeroes(player, Formation::Tower, "[]"), 0);
    EXPECT_EQ(saveRunes(player, Formation::Tower, Value::list({load(1, kOtherRune), load(2, 0)})), 0);
    EXPECT_EQ(powerOf(player, Formation::Tower), runePower(kOtherRune, player.runes.at(kOtherRune)));
    EXPECT_EQ(lineupOf(player, Formation::Normal), before);
    EXPECT_EQ(lineupOf(player, Formation::SoulTree), before);
}
