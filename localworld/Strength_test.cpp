#include "localworld/Strength.h"

#include "db/DB.h"
#include "localworld/Lineups.h"

#include <gtest/gtest.h>

using namespace localworld;

namespace {

constexpr int kWarden = 1, kPartner = 7, kOtherPartner = 2;
constexpr int kSword = 902, kAttackGem = 21612, kBigSkill = 1201, kRune = 8101;

Hero warden(int level, int color, int star) {
    return {kWarden, level, 0, color, star, {}, {}, false};
}

}  // namespace

// The sums are worked out by hand: attack, 6 x (hit + dodge), 4 x (crit + its resistance), 3 x (block + break), skills.
TEST(Strength, IsWhatTheTablesAddUpTo) {
    Hero armed = warden(1, 1, 1), skilled = warden(1, 2, 1);
    armed.gear[2] = {kSword, 1, 3, {{1, kAttackGem}}};
    skilled.skills[kBigSkill] = 5;
    const struct {
        const char* what;
        Hero hero;
        std::map<int, int> stars;
        int power;
    } cases[] = {
        {"as recruited", warden(1, 1, 1), {}, 35 + 6 * (8 + 6) + 4 * (6 + 13) + 3 * (16 + 7) + 10},
        {"level 20, three stars", warden(20, 1, 3), {}, 122 + 6 * (8 + 6) + 4 * (6 + 14) + 3 * (17 + 7) + 10},
        {"a sword of level 3 with a gem", armed, {}, 274 + (17 + 25 + 16) + 4 * (6 + 9)},
        {"a skill of level 5 at the second step", skilled, {}, 70 + 6 * 21 + 4 * 28 + 3 * 34 + 10 + 5 * 15},
        {"beside two partners", warden(1, 1, 1), {{kPartner, 2}, {kOtherPartner, 1}}, 274 + 35 * 8 / 100 + 3 * 10},
    };
    for (const auto& one : cases) EXPECT_EQ(strengthOf(one.hero, one.stars).power(), one.power) << one.what;

    Player player(1, 1);
    player.heroes[kWarden] = armed;
    player.heroes[kPartner] = {kPartner, 1, 0, 1, 1, {}, {}, false};
    player.runes[kRune] = 3;
    player.lineups[1] = {{{4, kWarden}}, {{1, kRune}}};
    EXPECT_EQ(powerOf(player), cases[2].power + 35 * 4 / 100 + 3 * 20);
    EXPECT_EQ(heroRecord(player, armed)["Power"].integer(), cases[2].power + 35 * 4 / 100);
}
