#include "localworld/Guides.h"

#include "localworld/Entry.h"
#include "localworld/Handlers.h"
#include "localworld/Lineups.h"
#include "localworld/Neighbours.h"
#include "localworld/Veteran.h"

#include <gtest/gtest.h>

using namespace localworld;

namespace {

constexpr int kChannel = 6, kPortrait = 7;

Value nameHim(World& world, Player& player, const char* name) {
    return findHandler(msgid_P_SET_DSPNAME_REQ)({msgid_P_SET_DSPNAME_REQ, Value::object({{"DspName", name}}), world},
                                                player);
}

}  // namespace

TEST(Guides, SpareWhoPlayedBeforeThereWereAny) {
    World world;
    Player& newcomer = createPlayer(world, 1, kPortrait, kChannel);
    const Value all = newcomer["Guide"];
    passGuides(newcomer);
    EXPECT_EQ(newcomer["Guide"], all);

    Player& old = createPlayer(world, 2, kPortrait, kChannel);
    old.set("Guide", Value(Value::List(25, Value(0))));
    old.set("Level", 12);
    passGuides(old);
    for (int guide = 1; guide <= 18; ++guide)
        EXPECT_EQ(old["Guide"][guide - 1].integer(), guide <= 10 ? 1 : 0) << "guide " << guide;
}

TEST(Guides, LeadToTheLineUpOnlyWhileItHasRoom) {
    constexpr int kNewFriend = 23;
    World world;
    Player& player = createPlayer(world, 1, kPortrait, kChannel);
    makeVeteran(player, 28);
    triggerGuide(player, kNewFriend);
    const Lineup full = editLineup(player, Formation::Normal);
    editLineup(player, Formation::Normal).heroes.erase(full.heroes.begin()->first);
    passGuides(player);
    EXPECT_EQ(player["Guide"][kNewFriend - 1], Value(GuideState::Triggered));
    editLineup(player, Formation::Normal) = full;
    passGuides(player);
    EXPECT_EQ(player["Guide"][kNewFriend - 1], Value(GuideState::Done));
}

/// The tavern lets heroes join, and gives them stars, as soon as it has gathered enough souls.
TEST(Guides, LeadToAHeroOnlyWhileHisSoulsAreEnough) {
    constexpr int kRecruit = 22, kWitch = 37, kNewStar = 25, kSquire = 7;
    World world;
    Player& player = createPlayer(world, 1, kPortrait, kChannel);
    recruit(player, kSquire);
    player.souls[kSquire] = player.souls[kWitch] = 30;
    for (const int guide : {kRecruit, kNewStar}) triggerGuide(player, guide);
    for (const GuideState state : {GuideState::Triggered, GuideState::Done}) {
        passGuides(player);
        for (const int guide : {kRecruit, kNewStar}) EXPECT_EQ(player["Guide"][guide - 1], Value(state)) << guide;
        recruit(player, kWitch);  // what is left of her souls is for a star
        player.souls[kSquire] = 0;
    }
}

TEST(Guides, LetTheFirstNameBeFreeAlsoWhenItsAnswerGotLost) {
    World world;
    Player& player = createPlayer(world, 1, kPortrait, kChannel);
    const int diamonds = player["Gold"].integer();
    for (int tries = 0; tries < 2; ++tries) {
        EXPECT_EQ(nameHim(world, player, "Teapot")["ErrCode"].integer(), 0);
        EXPECT_EQ(player["Gold"].integer(), diamonds);
    }
    EXPECT_EQ(nameHim(world, player, "Kettle")["ErrCode"].integer(), 0);
    EXPECT_LT(player["Gold"].integer(), diamonds);
    Player& other = createPlayer(world, 2, kPortrait, kChannel);
    for (const std::string& taken : {std::string("Kettle"), neighbours(world).front().name})
        EXPECT_EQ(nameHim(world, other, taken.c_str())["ErrCode"].integer(), errcode::dspname_used) << taken;
}
