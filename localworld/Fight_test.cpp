#include "localworld/Fight.h"

#include "db/DB.h"

#include <gtest/gtest.h>

#include <random>

using namespace localworld;

namespace {

constexpr int kLife = 11, kShortest = 1, kLongest = 40, kMostPassives = 6;

/// Adds up what a record tells of everybody's life, as a person with a pencil would.
class Pencil {
public:
    explicit Pencil(const Value& wave) : wave_(wave) {
        for (const int own : {1, 0})
            for (const Value& one : wave[own ? "MyInfo" : "EnInfo"]["ObjInfo"].items()) {
                const Value& attributes = one["Attr2"];
                lives_[own * 10 + one["FomtIdx"].integer()] = {attributes["HP"].integer(), attributes["FullHp"].integer()};
            }
        for (const Value& step : wave["BattleInfo"].items()) follow(step);
    }

    /// Says what doesn't fit; nothing when all is well.
    std::string complaint() {
        if (!complaint_.empty()) return complaint_;
        bool stands[2] = {false, false};
        for (const int own : {1, 0})
            for (const Value& one : wave_[own ? "MyHeroInfo" : "EnHeroInfo"].items()) {
                const int id = own * 10 + one["FomtIdx"].integer(), life = one["HP"].integer();
                if (lives_[id].now != life) return fmt::format("{} ends with {}, not {}", id, lives_[id].now, life);
                stands[own] = stands[own] || life > 0;
            }
        const bool won = wave_["BRet"].integer() == 0;
        if (won != (stands[1] && !stands[0])) return "the wrong side has won";
        if (stands[0] && stands[1] && wave_["BattleInfo"].size() != kLongest) return "it ended too early";
        return {};
    }

private:
    struct Life {
        int now = 0, most = 0;
    };

    void change(int id, int amount) {
        const auto found = lives_.find(id);
        if (found == lives_.end()) return complain("{} isn't on the field", id);
        Life& life = found->second;
        if (life.now == 0 && amount < 0) return complain("{} was struck after his fall", id);
        life.now = std::clamp(life.now + amount, 0, life.most);
    }
    void sufferBuffs(const Value& buffs) {
        for (const Value& buff : buffs.items())
            if (buff["Info"][3].integer() == kLife) change(idAt(buff, 0), buff["Info"][4].integer());
    }
    void takeEffects(const Value& effects) {
        for (const Value& effect : effects.items()) change(idAt(effect, 3), effect["Info"][5].integer());
    }
    void follow(const Value& step) {
        const Value& action = step["AttackInfo"];
        const bool isRune = step["AttackType"].integer() == 2;
        if (!isRune && lives_[step["MyFlag"].integer() * 10 + step["FomtIdx"].integer()].now == 0) complain("the fallen act", 0);
        sufferBuffs(step["BuffEInfo"]);
        const Value& hits = action["AttCInfo"];
        for (const Value& hit : hits.has("Info") ? Value::List{hits} : hits.items())
            if (hit["Info"][1].integer() != 0 && hit["Info"][5].integer() == 0) change(idAt(hit, 0), hit["Info"][3].integer());
        takeEffects(action["SEffectInfo"]);
        sufferBuffs(action["BuffEInfo"]);
        for (const Value& passive : action["PSInfo"].items()) {
            takeEffects(passive["SEffectInfo"]);
            skills.insert(passive["Info"][2].integer());
        }
        skills.insert(action["SkillID"].integer());
        if (action["PSInfo"].size() > kMostPassives) complain("{} passives", static_cast<int>(action["PSInfo"].size()));
    }
    static int idAt(const Value& entry, int position) {
        return entry["Info"][position].integer() * 10 + entry["Info"][position + 1].integer();
    }
    void complain(fmt::format_string<int&> text, int number) {
        if (complaint_.empty()) complaint_ = fmt::format(text, number);
    }

    const Value& wave_;
    std::map<int, Life> lives_;
    std::string complaint_;

public:
    std::set<int> skills;  // that somebody used, and runes
};

/// Makes up teams of any heroes, levels, skills and runes.
class Crowd {
public:
    explicit Crowd(unsigned seed) : numbers_(seed) {}

    int between(int least, int most) { return least + static_cast<int>(numbers_() % static_cast<unsigned>(most - least + 1)); }

    Team team(int level) {
        Team team;
        std::set<int> heroes;
        const int count = between(1, 5);
        while (static_cast<int>(heroes.size()) < count) heroes.insert(between(1, 40));
        for (const int id : heroes) {
            Hero hero{id, level, 0, between(1, std::min(11, 1 + level / 5)), between(1, 5), {}, {}, false};
            for (const Value& skill : skillList(hero).items()) hero.skills[skill["ID"].integer()] = between(1, level);
            const int place = static_cast<int>(team.fighters.size()) + 1;
            team.fighters.push_back(heroAt(place, hero, strengthOf(hero)));
        }
        for (int slot = 1; slot <= 4; ++slot)
            if (between(0, 2) > 0) team.runes[slot] = {8001 + 100 * between(1, 4) + between(0, 6), between(1, 20)};
        return team;
    }

private:
    std::mt19937 numbers_;
};

}  // namespace

TEST(Fight, TellsEveryLifeAndEnds) {
    Crowd crowd(1);
    std::set<int> skills;
    for (unsigned seed = 0; seed < 1000; ++seed) {
        const int level = crowd.between(1, 60);
        const Team own = crowd.team(level);
        const Fight fight = decide(own, {crowd.team(level), crowd.team(level), crowd.team(level)}, seed);
        for (const Value& wave : fight.record["BattleIf"].items()) {
            Pencil pencil(wave);
            ASSERT_EQ(pencil.complaint(), "") << "seed " << seed;
            skills.merge(pencil.skills);
        }
    }
    for (const Value& row : DB::getTable("skillprop"))
        EXPECT_TRUE(row["AttrID"].integer() != 0 || row["ID"].integer() > 4000 || skills.contains(row["ID"].integer())) << row["Name_EN"].text();
    for (const Value& row : DB::getTable("runeprop")) EXPECT_TRUE(skills.contains(row["ID"].integer())) << row["Name_EN"].text();
}

TEST(Fight, Measure) {
    Crowd crowd(2);
    double steps = 0; int n = 0, won = 0;
    for (unsigned seed = 0; seed < 3000; ++seed) {
        const Team own = crowd.team(crowd.between(1, 60));
        if (own.fighters.size() < 5) continue;
        Fight f = decide(own, {own}, seed);
        steps += f.record["BattleIf"][0]["BattleInfo"].size(); ++n; won += f.won;
    }
    std::map<int,int> kinds; std::map<int,int> types; int passives=0, empty=0, waves=0, rounds=0;
    for (unsigned seed = 0; seed < 3000; ++seed) {
        const Team own = crowd.team(40);
        Fight f = decide(own, {crowd.team(30), crowd.team(30), crowd.team(30)}, seed);
        rounds += f.rounds;
        for (const Value& wave : f.record["BattleIf"].items()) { ++waves;
            for (const Value& step : wave["BattleInfo"].items()) {
                types[step["AttackType"].integer()]++;
                passives += step["AttackInfo"]["PSInfo"].size();
                if (step["AttackType"].integer()==0 && step["AttackInfo"]["AttCInfo"]["Info"][1].integer()==0) empty++;
                if (step["AttackType"].integer()==2) kinds[step["AttackInfo"]["SkillID"].integer()]++;
            }}
    }
    printf("waves %d rounds %d; plain %d skills %d runes %d passives %d empty %d\n", waves, rounds, types[0], types[1], types[2], passives, empty);
    for (auto [k, c] : kinds) printf("%d:%d ", k, c);
    printf("%f steps, %d of %d won\n", steps / n, won, n);
}
