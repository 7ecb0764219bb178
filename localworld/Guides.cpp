#include "localworld/Guides.h"

#include "db/DB.h"
#include "localworld/Handlers.h"
#include "localworld/Lineups.h"

#include <algorithm>

namespace localworld {

namespace {

constexpr int kGuides = 25;
constexpr int kUnused[] = {19, 20};
constexpr int kFirstTriggered = 21;
constexpr int kTypeOffset = 10000;  // from the strongholds of one type to those of the next

/// What a player has to do himself, so that he needs no guide to it. A deed that comes in several kinds has a field
/// that says which one it is.
struct Lesson {
    int guide, request;
    const char* field = nullptr;
    int value = 0;
};
constexpr Lesson kLessons[] = {{1, msgid_P_SET_DSPNAME_REQ},
                               {2, msgid_P_USEPACKAGE_REQ, "PackageID", 1},
                               {3, msgid_P_USEPACKAGE_REQ, "PackageID", 2},
                               {4, msgid_P_EMBATTLE_REQ},
                               {6, msgid_P_DRESS_REQ},
                               {7, msgid_P_INTENSIFY_REQ},
                               {9, msgid_P_CHALLENGE_REQ},
                               {10, msgid_P_SKILLUP_REQ},
                               {11, msgid_P_STORE_BUY_REQ},
                               {12, msgid_P_OPRUNELEVELUP_REQ},
                               {13, msgid_P_OPRUNELODING_REQ},
                               {14, msgid_P_YGOD_BATTLE_REQ},
                               {15, msgid_P_CLIMBTOWER_REQ},
                               {16, msgid_P_RECAST_REQ},
                               {17, msgid_P_INLAY_REQ},
                               {21, msgid_P_RAISE_STAR_REQ},
                               {22, msgid_P_ASESTAR_REQ, "Flag", 1},
                               {23, msgid_P_EMBATTLE_REQ},
                               {24, msgid_P_USEEXP_REQ},
                               {25, msgid_P_ASESTAR_REQ, "Flag", 0}};
constexpr int kRecruit = 22, kWitch = 37;  // the guide by which she joins
constexpr int kNewFriend = 23;             // the guide that gives a new hero his place
constexpr int kNewStar = 25, kSquire = 7;  // the guide by which he gains a star
constexpr int kFights[] = {5, 8, 18};      // guides to normal, elite and epic strongholds

GuideState stateOf(const Player& player, int guide) {
    return GuideState(player["Guide"][guide - 1].integer());
}

bool hasSouls(const Player& player, int hero) {
    const int needed = soulsNeeded(player, hero);
    return needed > 0 && countOf(player.souls, hero) >= needed;
}

/// Whether a guide that was asked for still has something to show. The tavern spends souls by itself.
bool hasOccasion(const Player& player, int guide) {
    if (guide == kRecruit) return !findHero(player, kWitch) && hasSouls(player, kWitch);
    if (guide == kNewStar) return findHero(player, kSquire) && hasSouls(player, kSquire);
    return guide != kNewFriend || canPlaceAnother(player);
}

bool teaches(const Lesson& lesson, const Request& request, const Player& player) {
    // Everybody has placed heroes before, but not yet this one.
    if (lesson.guide == kNewFriend && stateOf(player, kNewFriend) != GuideState::Triggered) return false;
    return lesson.request == request.id && (!lesson.field || request[lesson.field].integer() == lesson.value);
}

void setState(Player& player, int guide, GuideState state) {
    if (stateOf(player, guide) == state) return;
    Value::List all = player["Guide"].items();
    all.resize(kGuides, Value(0));
    all[static_cast<std::size_t>(guide - 1)] = state;
    player.set("Guide", Value(std::move(all)));
}

AFTERWARDS(learn) {
    if (!request.granted) return;
    for (const Lesson& lesson : kLessons)
        if (teaches(lesson, request, player)) setState(player, lesson.guide, GuideState::Done);
    if (request.id == msgid_P_INSB_REQ) {
        const int type = std::clamp(request["ID"].integer() / kTypeOffset, 0, 2);
        setState(player, kFights[type], GuideState::Done);
    }
}

}  // namespace

Value newGuides() {
    Value::List all(kGuides, Value(0));
    for (const int guide : kUnused) all[static_cast<std::size_t>(guide - 1)] = GuideState::Done;
    return Value(std::move(all));
}

void passGuides(Player& player) {
    for (int guide = kFirstTriggered; guide <= kGuides; ++guide)
        if (stateOf(player, guide) == GuideState::Triggered && !hasOccasion(player, guide))
            setState(player, guide, GuideState::Done);
    // Every list that newGuides() has made says so of the unused ones.
    if (stateOf(player, kUnused[0]) == GuideState::Done) return;
    const int level = player["Level"].integer();
    for (const int guide : kUnused) setState(player, guide, GuideState::Done);
    for (const Value& row : DB::getTable("funcguideprop"))
        if (row["StepLevel"].integer() <= level) setState(player, row["Step"].integer(), GuideState::Done);
    for (const Value& row : DB::getTable("triggerguideprop")) {
        const int guide = row["Step"].integer();
        if (guide <= kGuides && row["MaxLv"].integer() <= level) setState(player, guide, GuideState::Done);
    }
}

bool isLed(const Player& player) {
    const int level = player["Level"].integer();
    for (int guide = kFirstTriggered; guide <= kGuides; ++guide)
        if (stateOf(player, guide) == GuideState::Triggered) return true;
    for (const Value& row : DB::getTable("funcguideprop"))
        if (row["StepLevel"].integer() <= level && stateOf(player, row["Step"].integer()) == GuideState::Pending)
            return true;
    return false;
}

void triggerGuide(Player& player, int guide) {
    if (guide >= kFirstTriggered && guide <= kGuides && stateOf(player, guide) == GuideState::Pending)
        setState(player, guide, GuideState::Triggered);
}

}  // namespace localworld
