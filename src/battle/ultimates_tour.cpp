#include "battle/BattleM.h"
#include "db/DB.h"
#include "engine/Stage.h"
#include "engine/Tour.h"
#include "localworld/Fight.h"
#include "messages/MsgID.h"
#include "tests/Playground.h"

#include <algorithm>
#include <cstdlib>
#include <sstream>

namespace {

localworld::Fighter fighter(int id, int place) {
    localworld::Hero hero{id, 40, 0, 7, 3, {}, {}, false};
    for (const Value& skill : localworld::skillList(hero).items()) hero.skills[skill["ID"].integer()] = 40;
    return localworld::heroAt(place, hero, localworld::strengthOf(hero));
}

/// A fight that consists of nothing but this hero's ultimate.
Value onlyUltimate(int hero, const localworld::Team& own, const localworld::Team& foes) {
    const int skill = DB::getTable("heroprop")[hero]["SkillID1"].integer();
    for (std::uint32_t seed = 1; seed < 80; ++seed) {
        Value record = localworld::decide(own, {foes}, seed).record;
        Value wave = record["BattleIf"][0];
        for (const Value& step : wave["BattleInfo"].items())
            for (const Value& passive : step["AttackInfo"]["PSInfo"].items()) {
                if (passive["Info"][2].integer() != skill || passive["Info"][0].integer() != 1) continue;
                Value team = wave["MyInfo"], fighters = Value::list();
                for (Value fighter : team["ObjInfo"].items()) {
                    Value life = fighter["Attr2"];
                    if (fighter["KindID"].integer() == hero) fighter.set("Attr2", life.set("HP", 9));
                    fighters.push(fighter);
                }
                wave.set("MyInfo", team.set("ObjInfo", fighters)).set("BattleInfo", Value::list({step}));
                record.set("BattleIf", Value::list({wave}));
                return record;
            }
        for (const Value& step : wave["BattleInfo"].items()) {
            if (step["AttackType"].integer() != 1 || step["AttackInfo"]["SkillID"].integer() != skill) continue;
            if (step["MyFlag"].integer() != (std::getenv("FOES") ? 0 : 1)) continue;
            if (step["AttackInfo"]["AttCInfo"].items().size() > 0 && step["AttackInfo"]["AttCInfo"][0]["Info"][5].truth()) continue;
            wave.set("BattleInfo", Value::list({step}));
            record.set("BattleIf", Value::list({wave}));
            return record;
        }
    }
    return {};
}

}  // namespace

WALK(ultimates) {
    Playground play({}, language);
    play.enterAsVeteran(40);
    std::istringstream wanted(std::getenv("HEROES") ? std::getenv("HEROES") : "29 39 32 23 35 37 38 33");
    const double apart = std::getenv("APART") ? std::atof(std::getenv("APART")) : 1 / 15.0;
    for (int id = 0; wanted >> id;) {
        localworld::Team own, foes;
        own.player = 1;
        const bool shoots = DB::getTable("heroprop")[id]["AttackType"].integer() == 1;
        const int place = shoots ? 5 : 2;
        int next = 0;
        constexpr int kFriends[] = {7, 1, 26, 5, 8}, kFoes[] = {4, 16, 2, 24, 3};
        for (int at = 1; at <= 6; ++at) {
            if (at == 4) continue;
            if (at == place) {
                own.fighters.push_back(fighter(id, at));
                ++next;
            } else {
                own.fighters.push_back(fighter(kFriends[next] == id ? 40 : kFriends[next], at));
                ++next;
            }
        }
        for (int at = 1; at <= 5; ++at) foes.fighters.push_back(fighter(kFoes[at - 1], at));
        if (std::getenv("FOES")) {
            std::swap(own, foes);
            own.player = 1;
            foes.player = 0;
        }
        const Value record = onlyUltimate(id, own, foes);
        if (record.isNothing()) {
            std::printf("no ultimate of %d\n", id);
            continue;
        }
        BattleM::setBattleID(23);
        BattleM::onBattleMsg(msgid_P_INSB_ACK, record.json());
        SceneM::run("battleScene");
        hand::waitFor([] { return !SceneM::isChanging() && hand::see("Battlefield"); });
        if (id == 5) {
            hand::wait(std::getenv("START") ? std::atof(std::getenv("START")) : 0.5);
        } else {
            hand::waitFor([] { return hand::see("SkillBanner"); }, 60);
            hand::waitFor([] { return !hand::see("SkillBanner"); }, 10);
        }
        if (id != 23 && id != 5) hand::wait(0.55);
        if (std::getenv("COST")) {
            int calls = 0;
            std::vector<double> spent;
            for (int i = 0; i < 150; ++i) {
                hand::wait();
                calls = std::max(calls, stage::drawCalls());
                spent.push_back(stage::drawTime());
            }
            std::sort(spent.begin(), spent.end());
            std::printf("%d: at most %d draw calls, median %.2f ms, 95 of 100 under %.2f, most %.2f\n", id, calls,
                        spent[spent.size() / 2] * 1000, spent[spent.size() * 95 / 100] * 1000, spent.back() * 1000);
            continue;
        }
        for (int i = 0; i < 46; ++i) {
            picture(fmt::format("{}", id));
            if (std::getenv("Z")) for (const char* n : {"storm_hawk", "moth_archer", "frost_dancer"}) if (Node* f = hand::see(n)) std::printf("%d %s z %d at %g,%g\n", i, n, f->z(), f->position().x, f->position().y);
            hand::wait(apart);
        }
    }
}
