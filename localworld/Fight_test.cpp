#include "localworld/Fight.h"

#include "db/DB.h"
#include "localworld/SoulTree.h"

#include <gtest/gtest.h>

#include <random>
#include <set>

using namespace localworld;

namespace {

constexpr int kLife = 11, kFrozen = 21, kStunned = 22;
constexpr unsigned kMostSteps = 40, kMostPassives = 6;

/// Follows a wave by its record alone and adds up what it tells, as a person with a pencil would.
class Pencil {
public:
    explicit Pencil(const Value& wave) {
        for (const int own : {1, 0})
            for (const Value& one : wave[own ? "MyInfo" : "EnInfo"]["ObjInfo"].items())
                fighters_[10 * own + one["FomtIdx"].integer()] = {one["Attr2"]["HP"].integer(),
                                                                  one["Attr2"]["FullHp"].integer()};
        for (const Value& step : wave["BattleInfo"].items()) follow(step);
        compareEnd(wave);
    }

    std::string complaint;  // the first thing that doesn't fit
    std::set<int> used;     // skills and runes

private:
    struct Seen {
        int life = 0, most = 0;
        std::set<std::vector<int>> buffs{};  // kind, attribute and skill
    };

    void expect(bool holds, std::string_view otherwise, int id = 0) {
        if (!holds && complaint.empty()) complaint = fmt::format("{}: {}", id, otherwise);
    }
    static int idAt(const Value& info, int position) {
        return 10 * info[position].integer() + info[position + 1].integer();
    }

    void change(int id, int amount) {
        Seen& one = fighters_[id];
        expect(one.most > 0, "isn't on the field", id);
        expect(one.life > 0 || amount > 0, "is struck after his fall", id);
        one.life = std::clamp(one.life + amount, 0, one.most);
    }
    void changeByBuffs(const Value& list) {
        for (const Value& entry : list.items())
            if (entry["Info"][3].integer() == kLife) change(idAt(entry["Info"], 0), entry["Info"][4].integer());
    }
    void changeByEffects(const Value& list) {
        for (const Value& entry : list.items()) change(idAt(entry["Info"], 3), entry["Info"][5].integer());
    }
    void addBuffs(const Value& list) {
        for (const Value& entry : list.items()) fighters_[idAt(entry["Info"], 0)].buffs.insert(nameOf(entry["Info"]));
    }
    static std::vector<int> nameOf(const Value& info) {
        return {info[2].integer(), info[3].integer(), info[4].integer()};
    }

    void follow(const Value& step) {
        const Value &action = step["AttackInfo"], &hits = action["AttCInfo"];
        const bool isRune = step["AttackType"].integer() == 2, isPlain = hits.has("Info");
        changeByBuffs(step["BuffEInfo"]);
        if (!isRune) {
            const int id = 10 * step["MyFlag"].integer() + step["FomtIdx"].integer();
            const Seen& actor = fighters_[id];
            bool isHeld = actor.life == 0;
            for (const auto& buff : actor.buffs) isHeld = isHeld || buff[0] == kFrozen || buff[0] == kStunned;
            expect(isHeld == (isPlain && hits["Info"][1].integer() == 0),
                   "acts although he can't, or doesn't although he can", id);
        }
        for (const Value& hit : isPlain ? Value::List{hits} : hits.items()) {
            if (hit["Info"][1].integer() != 0 && !hit["Info"][5].truth())
                change(idAt(hit["Info"], 0), hit["Info"][3].integer());
            expect(!isRune || hit["Info"][10].integer() == 0, "is angry because of a rune", idAt(hit["Info"], 0));
        }
        changeByEffects(action["SEffectInfo"]);
        changeByBuffs(action["BuffEInfo"]);
        addBuffs(action["AddBuffInfo"]);
        expect(action["PSInfo"].size() <= kMostPassives, "too many passive skills");
        for (const Value& passive : action["PSInfo"].items()) {
            changeByEffects(passive["SEffectInfo"]);
            addBuffs(passive["AddBuffInfo"]);
            used.insert(passive["Info"][2].integer());
        }
        used.insert(action["SkillID"].integer());
        for (const Value& entry : step["ClrBuffInfo"].items())
            expect(fighters_[idAt(entry["Info"], 0)].buffs.erase(nameOf(entry["Info"])), "loses a buff that he hasn't",
                   idAt(entry["Info"], 0));
        for (auto& [id, one] : fighters_)
            if (one.life == 0) one.buffs.clear();
    }

    void compareEnd(const Value& wave) {
        bool stands[] = {false, false};
        for (const int own : {1, 0})
            for (const Value& one : wave[own ? "MyHeroInfo" : "EnHeroInfo"].items()) {
                const int id = 10 * own + one["FomtIdx"].integer();
                expect(fighters_[id].life == one["HP"].integer(), "ends with another life than the record tells", id);
                stands[own] = stands[own] || one["HP"].integer() > 0;
            }
        expect(wave["BRet"].integer() == (stands[1] && !stands[0] ? 0 : 1), "the wrong side has won");
        expect(wave["BattleInfo"].size() == kMostSteps || !stands[0] || !stands[1],
               "nobody has won, and it's too early to stop");
    }

    std::map<int, Seen> fighters_;
};

/// Makes up teams of any heroes, skills and runes.
class Crowd {
public:
    int between(int least, int most) {
        return least + static_cast<int>(numbers_() % static_cast<unsigned>(most - least + 1));
    }

    /// One of the rows of a table.
    const Value& rowOf(const char* table) { return DB::getTable(table)[between(1, DB::getTable(table).count())]; }

    Team team(int level, int size) {
        Team team;
        while (static_cast<int>(team.fighters.size()) < size) {
            const int id = rowOf("heropubposprop")["HeroID"].integer();
            Hero hero{id, level, 0, between(1, std::min(11, 1 + level / 5)), between(1, 5), {}, {}, false};
            for (const Value& skill : skillList(hero).items()) hero.skills[skill["ID"].integer()] = between(1, level);
            team.fighters.push_back(heroAt(static_cast<int>(team.fighters.size()) + 1, hero, strengthOf(hero)));
        }
        for (int slot = 1; slot <= 4; ++slot)
            if (between(0, 2) > 0) team.runes[slot] = {8001 + 100 * between(1, 4) + between(0, 6), between(1, 20)};
        return team;
    }

private:
    std::mt19937 numbers_{1};
};

}  // namespace

TEST(Fight, RecordsTellWhatHappened) {
    std::map<int, std::string> unused;
    for (const char* table : {"skillprop", "runeprop"})
        for (const Value& row : DB::getTable(table))
            if (const bool alwaysWorks = row["AttrID"].integer() != 0; !alwaysWorks)
                unused[row["ID"].integer()] = row["Name_EN"].text();

    constexpr unsigned kFewest = 1000, kMost = 5000;
    Crowd crowd;
    for (unsigned seed = 0; seed < kFewest || (!unused.empty() && seed < kMost); ++seed) {
        const Value& stronghold = crowd.rowOf("instanceprop");
        const bool meetsMonsters = seed % 2 == 0 && stronghold["Stop"].integer() == 0;
        const int level = meetsMonsters ? stronghold["EnterLevel"].integer() : crowd.between(1, 60);
        const auto team = [&] { return crowd.team(level, crowd.between(1, 5)); };
        Team own = team();
        std::vector<Team> foes{team(), team(), team()};
        if (meetsMonsters) {
            const std::vector<Team> waves = wavesOf(stronghold);
            foes = {waves[seed / 2 % waves.size()]};
            // Whoever lives longer sees more of what bosses can do.
            for (Fighter& one : own.fighters) one.attributes.add(Attributes::kFirst, 4 * one.life());
        }
        const Fight fight = decide(own, foes, seed);
        for (const Value& wave : fight.record["BattleIf"].items()) {
            Pencil pencil(wave);
            ASSERT_EQ(pencil.complaint, "") << "seed " << seed;
            for (const int id : pencil.used) unused.erase(id);
        }
    }
    for (const auto& [id, name] : unused) ADD_FAILURE() << "nobody uses " << name;
}

TEST(Fight, ASkillWoundsAsOftenAsItStrikes) {
    constexpr int kJester = 39, kJoke = 2118, kBlows = 3;
    ASSERT_EQ(DB::getTable("skillprop")[kJoke]["AttackCount"].integer(), kBlows);
    Hero hero{kJester, 30, 0, 5, 3, {}, {}, false};
    hero.skills[kJoke] = 1;
    const Team team{0, {}, 0, 0, {heroAt(1, hero, strengthOf(hero))}};
    int seen = 0;
    for (unsigned seed = 0; seed < 20; ++seed)
        for (const Value& step : decide(team, {team}, seed).record["BattleIf"][0]["BattleInfo"].items()) {
            const Value& hits = step["AttackInfo"]["AttCInfo"];
            if (step["AttackInfo"]["SkillID"].integer() != kJoke || hits[0]["Info"][5].truth()) continue;
            ++seen;
            ASSERT_EQ(hits.size(), kBlows);
            EXPECT_LE(hits[2]["Info"][3].integer(), hits[0]["Info"][3].integer()) << "the last wound is the deepest";
        }
    EXPECT_GT(seen, 0);
}

TEST(Fight, FoesUnderTheSoulTreeShrugOffWhatTheirGroupIsKnownFor) {
    constexpr int kMagic = 1, kBlades = 2;
    for (const Value& group : DB::getTable("ygodinstanceprop"))
        if (const int kind = group["MonsterPType"].integer(); kind == kMagic || kind == kBlades)
            for (const Fighter& foe : guestsOf(group, 0).fighters) EXPECT_EQ(foe.immunity, kind);
}

TEST(Fight, BetweenEqualsIsOpenAndTakesAboutTwentyFiveSteps) {
    Crowd crowd;
    double steps = 0, won = 0;
    constexpr int kFights = 500;
    for (unsigned seed = 0; seed < kFights; ++seed) {
        const Team team = crowd.team(crowd.between(1, 60), 5);
        const Fight fight = decide(team, {team}, seed);
        steps += fight.record["BattleIf"][0]["RoundN"].number() / kFights;
        won += fight.won / static_cast<double>(kFights);
    }
    EXPECT_NEAR(steps, 25, 4);
    EXPECT_NEAR(won, 0.5, 0.1);
}

TEST(Fight, ANewPlayersOnlyHeroWinsTheFirstThreePlacesWithThreeStars) {
    Hero hero{7, 1, 0, 1, 1, {}, {}, false};
    hero.gear[2] = {902, 1, 0, {}};
    for (const int place : {1, 2, 3}) {
        hero.level = place;
        const Team team{0, {}, 0, 0, {heroAt(1, hero, strengthOf(hero))}};
        const std::vector<Team> waves = wavesOf(DB::getTable("instanceprop").find("Idx", place));
        for (unsigned seed = 0; seed < 100; ++seed)
            EXPECT_EQ(decide(team, waves, seed).stars, 3) << place << ", seed " << seed;
    }
}
