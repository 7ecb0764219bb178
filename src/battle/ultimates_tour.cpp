#include "battle/BattleM.h"
#include "battle/Ultimates.h"
#include "catalogue/HeroM.h"
#include "db/DB.h"
#include "engine/Skeleton.h"
#include "engine/Tour.h"
#include "localworld/Fight.h"
#include "messages/MsgID.h"
#include "tests/Playground.h"

#include <cstdlib>
#include <set>
#include <sstream>
#include <stdexcept>

// Shows the ultimates that only one hero has: a picture of each from either side. HEROES="29 38" shows only these in many moments,
// which FOES=1 takes from the other side, and APART=0.1 the seconds between two of them. With STILL=1 it is one picture again.

namespace {

constexpr int kHeroes = 40, kLevel = 40;
constexpr int kFriends[] = {7, 1, 26, 5, 8, 40}, kFoes[] = {4, 16, 2, 24, 3, 21};

localworld::Fighter fighter(int id, int place) {
    localworld::Hero hero{id, kLevel, 0, 7, 3, {}, {}, false};
    for (const Value& skill : localworld::skillList(hero).items()) hero.skills[skill["ID"].integer()] = kLevel;
    return localworld::heroAt(place, hero, localworld::strengthOf(hero));
}

/// A hero among friends, behind them when he shoots.
localworld::Team teamOf(int hero) {
    localworld::Team team;
    const int place = DB::getTable("heroprop")[hero]["AttackType"].integer() == 1 ? 5 : 2;
    const int* next = kFriends;
    for (int at : {1, 2, 3, 5, 6}) {
        if (at != place && *next == hero) ++next;
        team.fighters.push_back(fighter(at == place ? hero : *next++, at));
    }
    return team;
}

/// True for a step that consists of this skill, seen from the side that has it, and reaches whom it should.
bool uses(const Value& step, int skill, bool own) {
    const Value& action = step["AttackInfo"];
    for (const Value& passive : action["PSInfo"].items())
        if (passive["Info"][2].integer() == skill && passive["Info"][0].truth() == own) return true;
    constexpr int kDodged = 5;
    return step["AttackType"].integer() == 1 && action["SkillID"].integer() == skill && step["MyFlag"].truth() == own &&
           !action["AttCInfo"][0]["Info"][kDodged].truth();
}

/// A fight that consists of nothing but one ultimate.
Value onlyUltimate(int hero, bool own) {
    const int skill = DB::getTable("heroprop")[hero]["SkillID1"].integer();
    localworld::Team team = teamOf(hero), foes;
    const int* next = kFoes;
    for (int at = 1; at <= 5; ++at) {
        if (*next == hero) ++next;
        foes.fighters.push_back(fighter(*next++, at));
    }
    if (!own) std::swap(team, foes);
    team.player = 1;
    for (std::uint32_t seed = 1; seed < 1000; ++seed) {
        Value record = localworld::decide(team, {foes}, seed).record;
        Value wave = record["BattleIf"][0];
        for (const Value& step : wave["BattleInfo"].items()) {
            if (!uses(step, skill, own)) continue;
            wave.set("BattleInfo", Value::list({step}));
            return record.set("BattleIf", Value::list({wave}));
        }
    }
    throw std::runtime_error(fmt::format("hero {} never comes to his ultimate", hero));
}

/// The hero on the field.
Skeleton& heroOf(const std::string& figure, const std::string& movement) {
    Node* body = hand::see(figure + "/Body");
    for (const auto& part : body->children())
        if (auto* hero = dynamic_cast<Skeleton*>(part.get()); hero && hero->has(movement)) return *hero;
    throw std::runtime_error(figure + " can't do " + movement);
}

/// Waits until the hero's movement is there where a picture shows what is his alone.
bool waitForStill(const std::string& figure, const Ultimate& ultimate) {
    Skeleton& hero = heroOf(figure, ultimate.movement);
    hero.addFrameEvent(ultimate.movement, ultimate.still, "still");
    bool reached = false;
    const Handle listens = hero.onFrame(hero, [&](const Skeleton::FrameEvent& event) { reached |= event.name == "still"; });
    return hand::waitFor([&] { return reached; }, 20);
}

/// Saves so many moments as it takes until the hero has finished.
void showAll(Walk& walk, const std::string& figure, const Ultimate& ultimate) {
    const double apart = std::getenv("APART") ? std::atof(std::getenv("APART")) : 1 / 12.0;
    Skeleton& hero = heroOf(figure, ultimate.movement);
    hand::waitFor([&] { return hero.movement() == ultimate.movement; }, 20);
    while (hero.movement() == ultimate.movement) {
        for (int i = 0; i < 9; ++i) walk.moment(apart);
        walk.strip(figure);
    }
}

}  // namespace

WALK(ultimates) {
    static const std::string first = language;
    if (language != first) return;  // nothing in these pictures is written
    Playground play({}, language);
    play.enterAsVeteran(kLevel);
    std::set<int> wanted;
    std::istringstream heroes(std::getenv("HEROES") ? std::getenv("HEROES") : "");
    for (int id = 0; heroes >> id;) wanted.insert(id);
    for (int id = 1; id <= kHeroes; ++id) {
        const std::string figure = HeroM::getAnimationName(id);
        const Ultimate* ultimate = ultimateOf(figure);
        if (!ultimate || (!wanted.empty() && !wanted.count(id))) continue;
        for (bool own : {true, false}) {
            if (!wanted.empty() && own == (std::getenv("FOES") != nullptr)) continue;
            BattleM::setBattleID(23);
            BattleM::onBattleMsg(msgid_P_INSB_ACK, onlyUltimate(id, own).json());
            SceneM::run("battleScene");
            hand::waitFor([] { return !SceneM::isChanging() && hand::see("Battlefield"); });
            if (!wanted.empty() && !std::getenv("STILL"))
                showAll(*this, figure, *ultimate);
            else if (waitForStill(figure, *ultimate))
                picture(figure + (own ? "" : "-foe"));
        }
    }
}
