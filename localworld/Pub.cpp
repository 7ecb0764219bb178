// The pub: souls are gathered for heroes, a few times a day for coins, and for diamonds as often as somebody likes.
#include "localworld/Pub.h"

#include "base/Clock.h"
#include "db/DB.h"
#include "localworld/Daily.h"
#include "localworld/Handlers.h"
#include "localworld/Heroes.h"
#include "localworld/Odds.h"
#include "localworld/People.h"
#include "localworld/Rewards.h"

#include <algorithm>
#include <optional>

namespace localworld {

namespace {

constexpr Daily kNormal{"SoulGatherings"}, kGrand{"GrandSoulGatherings"};
constexpr const char* kNextAt = "SoulGatheringAt";
constexpr const char* kGuests = "Guests";  // the ids of heroes who come whatever the player has won
constexpr int kAllStars = 3;

const Value& rules() {
    return DB::getTable("heropubbaseprop")[1];
}

int gatheringsLeft(const Player& player) {
    return std::max(0, rules()["PleaseNumPerDay"].integer() - kNormal.count(player));
}

int secondsToNext(const Player& player) {
    return secondsUntil(player[kNextAt].number());
}

/// Heroes come to the pub when the player owns them or could recruit them, or has three stars at the stronghold that
/// opens them.
bool isOpen(const Player& player, const Value& row) {
    const int hero = row["HeroID"].integer();
    if (findHero(player, hero) || isIn(player, kGuests, hero)) return true;
    if (countOf(player.souls, hero) >= soulsNeeded(player, hero)) return true;
    const Value& stronghold = row["UnlockInstanceID"];
    return stronghold.truth() && player["Stars"][stronghold.text()].integer() >= kAllStars;
}

/// Gives the stronghold that brought a hero into the pub in worlds of earlier versions, or nothing when it is still the
/// same one. Every second stronghold from the 22nd on brought the next hero.
std::optional<int> formerStronghold(int hero) {
    constexpr int kBefore = 20, kLast = 39, kUnchanged[] = {2, 3, 4, 7, 10, 25, 26, 37};
    const auto* next = std::ranges::lower_bound(kUnchanged, hero);
    if (hero > kLast || (next != std::end(kUnchanged) && *next == hero)) return {};
    return kBefore + 2 * (hero - static_cast<int>(next - std::begin(kUnchanged)));
}

Value pubHero(const Player& player, const Value& row) {
    const int id = row["HeroID"].integer();
    const Hero* hero = findHero(player, id);
    return {{"HeroID", id},
            {"Star", hero ? Value(hero->star) : row["Star"]},
            {"Color", hero ? Value(hero->color) : row["Color"]},
            {"SoulNum", countOf(player.souls, id)},
            {"Pos", hero ? 1 : 0},
            {"Lock", isOpen(player, row) ? 0 : 1}};
}

/// What the daily line and the prices of the pub are made of.
Value counts(const Player& player) {
    return {{"PNum", rules()["PleaseNumPerDay"]}, {"CPNum", gatheringsLeft(player)}, {"QNum", kGrand.count(player)},
            {"OCD", secondsToNext(player)},       {"CurCoin", player["Coin"]},       {"CurGold", player["Gold"]}};
}

/// Lets a hero join or gain a star as soon as there are enough souls.
void spendSouls(Player& player, int id) {
    const int needed = soulsNeeded(player, id);
    if (needed <= 0 || take(player, {{Kind::Souls, needed, id}})) return;
    if (Hero* hero = findHero(player, id))
        hero->star += 1;
    else
        recruit(player, id);
    tellTotals(player);
}

int pay(Player& player, bool grand) {
    if (grand)
        return take(player, {{Kind::Gold, ListCell(rules()["QueryGold"]).afterCount(kGrand.count(player)).integer()}});
    if (gatheringsLeft(player) == 0) return errcode::pub_times_use_out;
    if (secondsToNext(player) > 0) return errcode::cd_not_enough;
    return take(player, {{Kind::Coin, ListCell(rules()["QueryCoin"]).afterCount(kNormal.count(player)).integer()}});
}

}  // namespace

void keepGuests(Player& player) {
    if (player[kGuests].isList()) return;
    player.set(kGuests, Value::list());
    for (const Value& row : DB::getTable("heropubposprop")) {
        const int hero = row["HeroID"].integer();
        const std::optional<int> stronghold = formerStronghold(hero);
        if (stronghold && player["Stars"][std::to_string(*stronghold)].integer() >= kAllStars)
            addTo(player, kGuests, hero);
    }
}

ANSWER(msgid_P_OPPUBTAB_REQ) {
    Value heroes = Value::list();
    for (const Value& row : DB::getTable("heropubposprop")) heroes.push(pubHero(player, row));
    return counts(player).set("Num", heroes.size()).set("PubInfo", heroes);
}

ANSWER(msgid_P_PLEASEH_REQ) {
    const int id = request["HeroID"].integer();
    const bool grand = request["SoulType"].integer() == 1;
    const Value& row = DB::getTable("heropubposprop").find("HeroID", id);
    if (row.isNothing() || !isOpen(player, row)) return refusal(errcode::hero_not_exist);
    if (const Hero* hero = findHero(player, id); hero && hero->star >= kMostStars)
        return refusal(errcode::hero_star_full);
    if (const int missing = pay(player, grand)) return refusal(missing);
    int souls = rules()[grand ? "HightHeroSoulNum" : "HeroSoulNum"].integer();
    if (grand && happens(rules()["HighRate"].number())) souls *= rules()["RateSoulNum"].integer();
    (grand ? kGrand : kNormal).add(player);
    if (!grand) player.set(kNextAt, timing::calendar() + rules()["PleaseCD"].number());
    grant(player, {{Kind::Souls, souls, id}});
    spendSouls(player, id);
    return counts(player).set("HeroIf", pubHero(player, row));
}

/// Whoever has no gatherings left today has nothing to wait for.
ANSWER(msgid_P_CLRPCD_REQ) {
    if (gatheringsLeft(player) == 0) return refusal(errcode::pub_times_use_out);
    if (secondsToNext(player) == 0) return refusal(errcode::clr_cd_zero);
    if (const int missing = take(player, {{Kind::Gold, rules()["ClrPleaseCDGold"].integer()}})) return refusal(missing);
    player.set(kNextAt, 0);
    return {{"CurGold", player["Gold"]}};
}

}  // namespace localworld
