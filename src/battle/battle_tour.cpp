#include "battle/BattleM.h"
#include "catalogue/AttribM.h"
#include "db/DB.h"
#include "engine/Tour.h"
#include "localworld/Fight.h"
#include "messages/MsgID.h"
#include "tests/Playground.h"

#include <cstdlib>
#include <functional>
#include <sstream>

namespace {

/// A team of heroes who are about to use their ultimates.
localworld::Team team(std::initializer_list<int> heroes, int level) {
    localworld::Team team;
    team.player = 1;
    for (int id : heroes) {
        localworld::Hero hero{id, level, 0, 7, 3, {}, {}, false};
        for (const Value& skill : localworld::skillList(hero).items()) hero.skills[skill["ID"].integer()] = level;
        team.fighters.push_back(
            localworld::heroAt(static_cast<int>(team.fighters.size()) + 1, hero, localworld::strengthOf(hero)));
    }
    return team;
}

/// Gives a fight in which a rune of that series strikes, as early as possible.
Value fightWithRune(const localworld::Team& own, const localworld::Team& foes, int series) {
    Value best;
    std::size_t earliest = 1000;
    for (std::uint32_t seed = 1; seed < 60; ++seed) {
        const Value record = localworld::decide(own, {foes}, seed).record;
        const Value::List& steps = record["BattleIf"][0]["BattleInfo"].items();
        for (std::size_t i = 0; i < std::min(steps.size(), earliest); ++i) {
            const int skill = steps[i]["AttackInfo"]["SkillID"].integer();
            if (steps[i]["AttackType"].integer() != 2 || static_cast<int>(RuneM::getSeries(skill)) != series) continue;
            earliest = i;
            best = record;
        }
    }
    return best;
}

/// A fight that lasts until the dragon comes.
Value endlessFight(const localworld::Team& own) {
    Value record = localworld::decide(own, {own}, 1).record;
    Value wave = record["BattleIf"][0], steps = Value::list();
    const Value idle{{"RoundIdx", 1},
                     {"MyFlag", 1},
                     {"FomtIdx", 1},
                     {"AttackType", 0},
                     {"AttackInfo", {{"AttCInfo", {{"Info", Value::list({0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0})}}}}}};
    for (int i = 0; i < 40; ++i) steps.push(idle);
    wave.set("BattleInfo", steps);
    wave.set("BRet", 1);
    record.set("BattleIf", Value::list({wave}));
    return record;
}

/// The strongest blow of a stronghold's foes, without what comes before and after it. Everybody has much life, so that
/// it comes to that.
Value strongestBlow(localworld::Team own, const Value& stronghold) {
    constexpr int kSturdy = 20, kChange = 3;  // the place of the lost life in a hit
    localworld::Team foes = localworld::wavesOf(stronghold).back();
    for (localworld::Team* team : {&own, &foes})
        for (localworld::Fighter& fighter : team->fighters)
            fighter.attributes.add(AttribM::HP, kSturdy * fighter.life());
    int most = 0;
    Value best;
    for (std::uint32_t seed = 1; seed <= 10; ++seed) {
        const Value record = localworld::decide(own, {foes}, seed).record;
        const Value& wave = record["BattleIf"][0];
        for (const Value& step : wave["BattleInfo"].items()) {
            const Value& struck = step["AttackInfo"]["AttCInfo"];  // a list, or only one
            int lost = -struck["Info"][kChange].integer();
            for (const Value& hit : struck.items()) lost -= hit["Info"][kChange].integer();
            if (step["MyFlag"].integer() != 0 || lost <= most) continue;
            most = lost;
            const Value blow = Value(step).set("BuffEInfo", Value::list());
            best = Value(record).set("BattleIf", Value::list({Value(wave).set("BattleInfo", Value::list({blow}))}));
        }
    }
    return best;
}

void show(const Value& record, int messageId, std::optional<int> stronghold = {}) {
    BattleM::setBattleID(stronghold);
    BattleM::onBattleMsg(messageId, record.json());
    SceneM::run("battleScene");
    hand::waitFor([] { return !SceneM::isChanging() && hand::see("Battlefield"); });
}

}  // namespace

WALK(battle) {
    Playground play({}, language);
    play.enterAsVeteran(40);
    auto strip = [&](const char* what, int count, double apart) {
        for (int i = 0; i < count; ++i) {
            picture(what);
            hand::wait(apart);
        }
    };
    auto when = [&](const char* node, double seconds = 60) {
        return hand::waitFor([node] { return hand::see(node) != nullptr; }, seconds);
    };

    const Value& stronghold = DB::getTable("instanceprop").find("Idx", 23);
    localworld::Team own = team({7, 12, 33, 26, 40}, 40), foes = team({3, 24, 36, 35, 18}, 40);
    own.runes = {{1, {8107, 5}}, {2, {8207, 5}}, {3, {8303, 5}}, {4, {8402, 5}}};
    foes.runes = {{1, {8102, 5}}};
    show(localworld::decide(own, {foes}, 5).record, msgid_P_CHALLENGE_ACK);
    hand::wait(0.3);
    strip("arrival", 2, 0.4);
    for (int i = 0; i < 3 && when("SkillBanner"); ++i) {
        hand::wait(0.25);
        strip("banner", 2, 0.4);
        when("CloseUpShade");
        hand::wait(0.9);
        strip("ultimate", 8, 0.15);
    }
    constexpr const char* kSpirits[] = {"rune_fire", "rune_lightning", "rune_sacred", "rune_dark"};
    for (int series = 0; series < 4; ++series) {
        show(fightWithRune(own, foes, series), msgid_P_CHALLENGE_ACK);
        if (when(kSpirits[series], 90)) strip("spirit", 8, 0.25);
    }
    show(endlessFight(own), msgid_P_CHALLENGE_ACK);
    if (when("dragon")) strip("dragon", 8, 0.5);

    show(localworld::decide(own, localworld::wavesOf(stronghold), 3).record, msgid_P_INSB_ACK, 23);
    hand::wait(1.2);
    strip("campaign", 30, 0.2);
}

/// The bosses of the ten lands strike.
WALK(bosses) {
    Playground play({}, language);
    play.enterAsVeteran(40);
    const auto when = [](const char* node) { return hand::waitFor([node] { return hand::see(node) != nullptr; }, 60); };
    for (int chapter = 1; chapter <= 10; ++chapter) {
        const Value& stronghold = DB::getTable("instanceprop").find("Idx", chapter * 10);
        show(strongestBlow(team({7, 12, 33, 26, 40}, 6 * chapter), stronghold), msgid_P_INSB_ACK, chapter * 10);
        when("LifeChange");
        for (int i = 0; i < 3; ++i) {
            hand::wait(0.15);
            picture(fmt::format("land-{}", chapter));
        }
    }
}

/// The last wave of each land, as it stands before the first blow, in the light of the journey and in those of its
/// elite and epic strongholds. STRONGHOLDS="13 10038" shows others instead.
WALK(lands) {
    constexpr int kLands = 10, kStrongholds = 10, kApart = 10000;
    std::vector<int> wanted;
    if (const char* others = std::getenv("STRONGHOLDS")) {
        std::istringstream numbers(others);
        for (int number = 0; numbers >> number;) wanted.push_back(number);
    } else {
        for (int kind = 0; kind < 3; ++kind)
            for (int land = 1; land <= kLands; ++land) wanted.push_back(kind * kApart + land * kStrongholds);
    }
    Playground play({}, language);
    play.enterAsVeteran(40);
    for (const int number : wanted) {
        const Value& stronghold = DB::getTable("instanceprop").find("Idx", number);
        const localworld::Team own = team({7, 2, 3, 37, 14}, stronghold["EnterLevel"].integer());
        show(localworld::decide(own, {localworld::wavesOf(stronghold).back()}, 1).record, msgid_P_INSB_ACK, number);
        hand::wait(1.2);
        picture(std::to_string(number));
    }
}
