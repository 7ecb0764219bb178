#include "recruit/DMPub.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "catalogue/HeroM.h"
#include "db/DB.h"
#include "framework/Reply.h"

#include <algorithm>
#include <tuple>

namespace {

PubHero readHero(const Value& entry) {
    return {.HeroID = entry["HeroID"].integer(),
            .Star = entry["Star"].within(0, HeroM::kMostStars),
            .SoulNum = entry["SoulNum"].amount(),
            .Color = entry["Color"].amount(),
            .Pos = entry["Pos"].truth(),
            .Lock = entry["Lock"].truth()};
}

const Value& pubRow(int heroId) {
    return DB::getTable("heropubposprop").find("HeroID", heroId);
}

bool isListed(const PubRecord& pub, int heroId) {
    return std::ranges::any_of(pub.PubInfo, [heroId](const PubHero& hero) { return hero.HeroID == heroId; });
}

/// Who hasn't come yet stands first, then who hasn't joined yet.
bool standsBefore(const PubHero& a, const PubHero& b) {
    return std::tuple(b.Lock, a.Pos, b.Star, b.SoulNum, b.HeroID) <
           std::tuple(a.Lock, b.Pos, a.Star, a.SoulNum, a.HeroID);
}

}  // namespace

const Value& PubHero::db() const {
    return HeroM::getDB(HeroID);
}
const Value& PubHero::dbPos() const {
    return pubRow(HeroID);
}
int PubHero::soulsNeeded() const {
    return dbPos()[Pos ? fmt::format("IntimateExp{}", Star + 1) : "NeedFriendsPoin"].integer();
}

PubRecord DMPub::InitData(const Value& reply) {
    PubRecord pub;
    takeCounts(pub, reply);
    for (const Value& entry : entriesOf(reply, "PubInfo", "Num")) {
        const PubHero hero = readHero(entry);
        if (HeroM::isHero(hero.HeroID) && !pubRow(hero.HeroID).isNothing()) pub.PubInfo.push_back(hero);
    }
    for (const Value& row : DB::getTable("heropubposprop")) {
        const int id = row["HeroID"].integer();
        if (isListed(pub, id) || !HeroM::isHero(id)) continue;
        pub.PubInfo.push_back(
            {.HeroID = id, .Star = row["Star"].integer(), .Color = row["Color"].integer(), .Lock = true});
    }
    std::ranges::sort(pub.PubInfo, standsBefore);
    return pub;
}

void DMPub::takeCounts(PubRecord& pub, const Value& reply) {
    if (reply.has("OCD")) pub.OCD = Countdown(reply["OCD"].number());
    pub.PNum = reply["PNum"].amount(pub.PNum);
    pub.CPNum = reply["CPNum"].amount(pub.CPNum);
    pub.QNum = reply["QNum"].amount(pub.QNum);
    pub.day = timing::date().day;
}

void DMPub::setHeroData(PubHero& hero, const Value& told) {
    const PubHero now = readHero(told);
    if (now.HeroID != hero.HeroID)
        return echoError("the pub answers with hero {} instead of {}", now.HeroID, hero.HeroID);
    hero = now;
}

int DMPub::findDefaultHeroIdx(const PubRecord& pub) {
    for (const bool joined : {false, true}) {
        const auto found = std::ranges::find_if(
            pub.PubInfo, [joined](const PubHero& hero) { return !hero.Lock && hero.Pos == joined; });
        if (found != pub.PubInfo.end()) return static_cast<int>(found - pub.PubInfo.begin());
    }
    return 0;
}
