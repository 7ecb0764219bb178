#include "battle/BattleM.h"
#include "battle/Rehearsal.h"
#include "battle/Ultimates.h"
#include "catalogue/AttribM.h"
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

// Shows what is somebody's own. HEROES="29 38" shows only these in many moments, which FOES=1 takes from the other
// side, and APART=0.1 the seconds between two of them. FULL=1 saves each moment as a picture of its own.

namespace {

constexpr int kLevel = 40, kInStrip = 9;
constexpr int kFriends[] = {7, 1, 26, 5, 8, 40}, kFoes[] = {4, 16, 2, 24, 3, 21};

/// The strongest foe who looks like that.
int strongest(int look) {
    int found = 0;
    for (const Value& row : DB::getTable("monsterprop"))
        if (row["ModelID"].integer() == look) found = std::max(found, row["ID"].integer());
    return found;
}

/// Somebody of the cast: a hero, or a foe who looks like that.
localworld::Fighter fighter(int id, int place) {
    if (id >= kFirstFoe) return localworld::monsterAt(place, strongest(id));
    localworld::Hero hero{id, kLevel, 0, 7, 3, {}, {}, false};
    for (const Value& skill : localworld::skillList(hero).items()) hero.skills[skill["ID"].integer()] = kLevel;
    return localworld::heroAt(place, hero, localworld::strengthOf(hero));
}

/// Who shoots stands behind others.
int standsAt(int hero) {
    return DB::getTable("heroprop")[hero]["AttackType"].integer() == 1 ? 5 : 2;
}

localworld::Team teamOf(int hero) {
    localworld::Team team;
    const int place = standsAt(hero);
    const int* next = kFriends;
    for (int at : {1, 2, 3, 5, 6}) {
        if (at != place && *next == hero) ++next;
        team.fighters.push_back(fighter(at == place ? hero : *next++, at));
    }
    return team;
}

/// Five foes, none of whom is the hero himself.
localworld::Team foesOf(int hero) {
    localworld::Team foes;
    const int* next = kFoes;
    for (int at = 1; at <= 5; ++at) {
        if (*next == hero) ++next;
        foes.fighters.push_back(fighter(*next++, at));
    }
    return foes;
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
    const int skill = fighter(hero, 1).skills.front().id;
    localworld::Team team = teamOf(hero), foes = foesOf(hero);
    // Whoever fell earlier in the fight would stand in the picture as if the ultimate didn't reach him.
    const bool passive =
        DB::getTable("skillprop")[skill]["PassivityTriggerEvent1"].integer() != 0;  // may wait for his fall
    for (localworld::Team* side : {&team, &foes})
        for (localworld::Fighter& one : side->fighters)
            if (one.kind != hero || !passive) one.attributes.add(AttribM::HP, 9 * one.life());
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
    const Handle listens =
        hero.onFrame(hero, [&](const Skeleton::FrameEvent& event) { reached |= event.name == "still"; });
    return hand::waitFor([&] { return reached; }, 20);
}

/// Saves so many moments as it takes until the hero has finished.
void showAll(Walk& walk, const std::string& figure, const std::string& movement, double apart) {
    if (const char* wanted = std::getenv("APART")) apart = std::atof(wanted);
    Skeleton& hero = heroOf(figure, movement);
    hand::waitFor([&] { return hero.movement() == movement; }, 20);
    while (hero.movement() == movement) {
        if (std::getenv("FULL")) {
            hand::wait(apart);
            walk.picture(figure);
            continue;
        }
        for (int i = 0; i < kInStrip; ++i) walk.moment(apart);
        walk.strip(figure);
    }
}

std::set<int> wantedHeroes() {
    std::set<int> wanted;
    std::istringstream heroes(std::getenv("HEROES") ? std::getenv("HEROES") : "");
    for (int id = 0; heroes >> id;) wanted.insert(id);
    return wanted;
}

void show(const Value& record) {
    BattleM::setBattleID(23);
    BattleM::onBattleMsg(msgid_P_INSB_ACK, record.json());
    SceneM::run("battleScene");
    hand::waitFor([] { return !SceneM::isChanging() && hand::see("Battlefield"); });
}

/// A fight that consists of nothing but one ordinary blow. It strikes somebody who is made of something else each time.
Value onlyBlow(int striker, bool own) {
    constexpr int kStruck[] = {39, 911, 508, 915, 502}, kAt = 2, kLost = -777;
    localworld::Team team = teamOf(striker), foes = foesOf(striker);
    foes.fighters[kAt - 1] = fighter(kStruck[striker % std::size(kStruck)], kAt);
    foes.fighters[kAt - 1].attributes.add(AttribM::HP, -4 * kLost);
    if (!own) std::swap(team, foes);
    team.player = 1;
    const Value hit = Value::list({own ? 0 : 1, kAt, 0, kLost, 0, 0, 0, 0, 0, 0, 0});
    const Value step{{"RoundIdx", 1},
                     {"MyFlag", own ? 1 : 0},
                     {"FomtIdx", standsAt(striker)},
                     {"AttackType", 0},
                     {"AttackInfo", {{"AttCInfo", {{"Info", hit}}}}}};
    Value record = localworld::decide(team, {foes}, 1).record;
    return record.set("BattleIf", Value::list({Value(record["BattleIf"][0]).set("BattleInfo", Value::list({step}))}));
}

}  // namespace

/// A picture of each ultimate that only one hero or boss has, from either side. With STILL=1 the wanted ones are one
/// picture each, too.
WALK(ultimates) {
    static const std::string first = language;
    if (language != first) return;  // nothing in these pictures is written
    Playground play({}, language);
    play.enterAsVeteran(kLevel);
    const std::set<int> wanted = wantedHeroes();
    for (const Value& row : DB::getTable("heroprop")) {
        const int id = row["ID"].integer();
        const std::string figure = HeroM::getAnimationName(id);
        const Ultimate* ultimate = ultimateOf(figure);
        if (!ultimate || (!wanted.empty() && !wanted.count(id))) continue;
        for (bool own : {true, false}) {
            if (!wanted.empty() && own == (std::getenv("FOES") != nullptr)) continue;
            show(onlyUltimate(id, own));
            if (!wanted.empty() && !std::getenv("STILL"))
                showAll(*this, figure, ultimate->movement, 1 / 12.0);
            else if (waitForStill(figure, *ultimate))
                picture(figure + (own ? "" : "-foe"));
        }
    }
}

/// The ordinary blows of all heroes and foes, each in the moment in which it wounds.
WALK(blows) {
    static const std::string first = language;
    if (language != first) return;  // nothing in these pictures is written
    Playground play({}, language);
    play.enterAsVeteran(kLevel);
    const std::set<int> wanted = wantedHeroes();
    int shown = 0;
    for (const Value& row : DB::getTable("heroprop")) {
        const int id = row["ID"].integer();
        if (!wanted.empty() && !wanted.count(id)) continue;
        const std::string figure = HeroM::getAnimationName(id);
        show(onlyBlow(id, wanted.empty() ? id < kFirstFoe : std::getenv("FOES") == nullptr));
        if (!wanted.empty()) {
            showAll(*this, figure, "attack", 1 / 30.0);
            continue;
        }
        hand::waitFor([] { return hand::see("LifeChange"); });
        moment(1 / 60.0);
        if (++shown % kInStrip == 0) strip("blows");
    }
    if (shown % kInStrip > 0) strip("blows");
}
