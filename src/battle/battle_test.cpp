#include "base/Chance.h"
#include "battle/Account.h"
#include "battle/BattleController.h"
#include "battle/BattleM.h"
#include "battle/BattlePace.h"
#include "battle/BattleTexts.h"
#include "battle/Score.h"
#include "battle/Showing.h"
#include "catalogue/AttribM.h"
#include "catalogue/HeroM.h"
#include "db/DB.h"
#include "engine/Stage.h"
#include "engine/Timers.h"
#include "framework/ResM.h"
#include "framework/Screen.h"
#include "localworld/Fight.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>

#include <set>

namespace {

using Record = BattleRecord;

Value info(std::initializer_list<Value> numbers) {
    return {{"Info", Value::list(numbers)}};
}

/// Makes up fights that follow the rules of the format and nothing else, and adds up everybody's life by itself.
class MadeUp {
public:
    Value fight() {
        Value waves = Value::list();
        waves.push(wave());
        return {{"ErrCode", 0}, {"BattleNum", 1}, {"BattleIf", waves}};
    }
    const std::map<FighterId, long>& life() const { return life_; }

private:
    static int any(int least, int most) { return chance::between(least, most); }
    Value anybody(std::initializer_list<Value> rest) {
        auto at = life_.begin();
        std::advance(at, any(0, static_cast<int>(life_.size()) - 1));
        target_ = at->first;
        Value::List numbers{target_ / 10, target_ % 10};
        numbers.insert(numbers.end(), rest);
        return {{"Info", Value(numbers)}};
    }
    void change(FighterId who, long by) {
        long& life = life_[who];
        if (life == 0 && by <= 0) return;
        life = std::clamp(life + by, 0L, full_[who]);
    }

    Value team(int side) {
        Value fighters = Value::list();
        for (int place = 1; place <= 5; ++place) {
            const int life = any(200, 900);
            full_[side * 10 + place] = life_[side * 10 + place] = life;
            fighters.push({{"KindID", any(1, 40)},
                           {"FomtIdx", place},
                           {"Level", 1},
                           {"Attr2", {{"HP", life}, {"FullHp", life}}}});
        }
        return {{"ObjInfo", fighters}, {"ObjNum", 5}};
    }

    Value hit() {
        const int change = -any(0, 300);
        const bool dodged = any(1, 8) == 1;
        Value one = anybody({11, change, 0, dodged ? 1 : 0, any(0, 1), any(0, 1), 0, any(0, 2), any(0, 30)});
        if (!dodged) this->change(target_, change);
        return one;
    }

    /// An effect of a skill; the ones that only a passive strikes change nothing here.
    Value effect() {
        const int source = any(0, 1), kind = any(1, 13);
        const bool gains = kind == 1 || kind == 2 || kind == 7 || kind == 9 || kind == 10;
        const int amount = gains ? any(1, 200) : -any(1, 200);
        auto target = life_.begin();
        std::advance(target, any(0, static_cast<int>(life_.size()) - 1));
        const FighterId who = target->first;
        const int own = kind == 6 ? who / 10 : source;  // only friends hurt each other
        const FighterId caster = own * 10 + 1;
        if (kind == 1) change(caster, amount);
        if (kind != 1 && kind != 3 && kind != 4 && kind != 11 && kind != 13) change(who, amount);
        return info({own, 1, kind, who / 10, who % 10, amount, 2104});
    }

    Value step(int number) {
        const int side = any(0, 1), place = any(1, 5);
        const bool skill = any(0, 2) > 0;
        constexpr int kSkills[] = {2104, 2101, 3106, 1103, 2108, 2115, 2112, 2116, 2110, 1201};
        Value before = Value::list(), action, hits = Value::list(), effects = Value::list(), passives = Value::list();
        if (any(1, 4) == 1) {
            const int change = -any(1, 200);
            before.push(anybody({5, 11, change}));
            this->change(target_, change);
        }
        if (skill) {
            action.set("SkillID", kSkills[any(0, 9)]);
            for (int i = any(0, 6); i > 0; --i) hits.push(hit());
            for (int i = any(0, 3); i > 0; --i) effects.push(effect());
            for (int i = any(0, 3); i > 0; --i) addPassive(passives);
            action.set("AttCInfo", hits);
        } else {
            action.set("AttCInfo", any(1, 6) == 1 ? info({0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}) : hit());
        }
        action.set("SEffectInfo", effects);
        action.set("PSInfo", passives);
        return {
            {"RoundIdx", number / 4 + 1}, {"MyFlag", side},      {"FomtIdx", place},    {"AttackType", skill ? 1 : 0},
            {"AngryNum", any(-100, 30)},  {"BuffEInfo", before}, {"AttackInfo", action}};
    }

    /// Somebody strikes back. Whoever has fallen can't, and so changes nothing.
    void addPassive(Value& passives) {
        const int side = any(0, 1), place = any(1, 5), other = any(1, 5), change = -any(1, 200);
        if (life_[side * 10 + place] > 0) this->change((1 - side) * 10 + other, change);
        Value effects = Value::list();
        effects.push(info({side, place, 4, 1 - side, other, change, 0}));
        effects.push(info({0, 0, 0, 0, 0, 0, 0}));  // the count leaves it out
        passives.push({{"Info", Value::list({side, place, 2307})}, {"SEffectNum", 1}, {"SEffectInfo", effects}});
    }

    Value wave() {
        Value own = team(1), foes = team(0), steps = Value::list();
        for (int i = 0; i < 20; ++i) steps.push(step(i));
        return {{"MyInfo", own}, {"EnInfo", foes}, {"BRet", 0}, {"BattleInfo", steps}};
    }

    std::map<FighterId, long> life_, full_;
    FighterId target_ = 0;
};

/// Whoever is hurt while the field is seen from nearby stands where the camera looks.
void expectInSight(const Score& score) {
    FighterId actor = 0, beside = 0;
    bool near = false;
    for (const Cue& cue : score.cues) {
        if (auto* go = std::get_if<cue::Go>(&cue.what)) beside = go->target;
        if (auto* zoom = std::get_if<cue::Zoom>(&cue.what)) {
            near = zoom->in;
            actor = zoom->who;
        }
        auto* life = std::get_if<cue::Life>(&cue.what);
        if (near && life) EXPECT_TRUE(life->amount.who == actor || life->amount.who == beside);
    }
}

/// What the player would have seen of a wave when it is over.
struct Seen {
    std::map<FighterId, int> life;
    double longest = 0;
};
Seen playWave(const Record::Wave& wave) {
    const Cast cast = castOf(wave);
    Account account(wave);
    Seen seen;
    for (const auto& [id, fighter] : account.all()) seen.life[id] = fighter.life;
    for (const Record::Step& step : wave.steps) {
        const auto before = account.all();
        const StepAmounts amounts = account.take(step);
        const Score score = Score::of(step, amounts, cast, before, false);
        seen.longest = std::max(seen.longest, score.length);
        expectInSight(score);
        double last = 0;
        for (const Cue& cue : score.cues) {
            EXPECT_GE(cue.at, last);
            last = cue.at;
            if (auto* life = std::get_if<cue::Life>(&cue.what)) seen.life[life->amount.who] = life->amount.life;
        }
        EXPECT_LE(last, score.length + 1e-6);
    }
    return seen;
}

localworld::Team teamOf(const std::vector<int>& heroes) {
    localworld::Team team;
    for (int id : heroes) {
        localworld::Hero hero{id, 30, 0, chance::between(3, 8), chance::between(1, 5), {}, {}, false};
        for (const Value& skill : localworld::skillList(hero).items()) hero.skills[skill["ID"].integer()] = 20;
        team.fighters.push_back(
            localworld::heroAt(static_cast<int>(team.fighters.size()) + 1, hero, localworld::strengthOf(hero)));
    }
    return team;
}

localworld::Team randomTeam() {
    std::set<int> heroes;
    while (heroes.size() < 5) heroes.insert(chance::between(1, 40));
    localworld::Team team = teamOf({heroes.begin(), heroes.end()});
    for (int slot = 1; slot <= 4; ++slot)
        team.runes[slot] = {8001 + 100 * chance::between(1, 4) + chance::between(0, 6), 5};
    return team;
}

}  // namespace

TEST(Battle, EveryPlaybackEndsWithTheLifeOfTheRecord) {
    Playground play;
    for (std::uint32_t seed = 1; seed <= 150; ++seed) {
        chance::seed(seed);
        const localworld::Fight fight = localworld::decide(randomTeam(), {randomTeam()}, seed);
        const std::optional<Record> record = Record::read(fight.record);
        ASSERT_TRUE(record) << seed;
        const Seen seen = playWave(record->waves.back());
        EXPECT_LT(seen.longest, 60);
        for (const auto& [id, life] : record->lifeAtEnd) EXPECT_EQ(seen.life.at(id), life) << seed << ": " << id;
    }
}

TEST(Battle, FightsThatNoTableWouldMakeEndAsWell) {
    Playground play;
    for (std::uint32_t seed = 1; seed <= 300; ++seed) {
        chance::seed(seed);
        MadeUp made;
        const std::optional<Record> record = Record::read(made.fight());
        ASSERT_TRUE(record) << seed;
        const Seen seen = playWave(record->waves[0]);
        EXPECT_LT(seen.longest, 120);
        for (const auto& [id, life] : made.life()) EXPECT_EQ(seen.life.at(id), life) << seed << ": " << id;
    }
}

namespace {

/// Gives the value with something in it that shouldn't be there.
Value damaged(const Value& value) {
    const bool goesOn = !value.empty() && chance::between(1, 12) > 1;
    if (goesOn && value.isList()) {
        Value::List items = value.items();
        Value& item = items[static_cast<std::size_t>(chance::between(0, static_cast<int>(items.size()) - 1))];
        item = damaged(item);
        return Value(std::move(items));
    }
    if (goesOn && value.isObject()) {
        const auto& entries = value.entries();
        const auto& [name, entry] =
            entries[static_cast<std::size_t>(chance::between(0, static_cast<int>(entries.size()) - 1))];
        Value changed = value;
        changed.set(name, damaged(entry));
        return changed;
    }
    const Value strange[] = {
        Value(), -1, 7, 99, 1e300, 2147483647, "x", Value::list(), Value::object(), Value::list({1, 2})};
    return strange[chance::between(0, 9)];
}

}  // namespace

TEST(Battle, ADamagedFightIsRefusedOrEnds) {
    Playground play;
    chance::seed(1);
    const Value reply = localworld::decide(randomTeam(), {randomTeam()}, 1).record;
    int refused = 0, played = 0;
    for (int i = 0; i < 600; ++i) {
        const std::optional<Record> record = Record::read(damaged(damaged(reply)));
        record ? ++played : ++refused;
        if (!record) continue;
        for (const Record::Wave& wave : record->waves) EXPECT_LT(playWave(wave).longest, 200);
    }
    EXPECT_GT(refused, 50);
    EXPECT_GT(played, 50);
}

TEST(Battle, AFightIsSkippedShownAgainAndLeft) {
    Playground play;
    const localworld::Player& player = play.enterAsVeteran(30);
    EXPECT_FALSE(BattleM::onBattleMsg(msgid_P_CHALLENGE_ACK, R"({"ErrCode": 24})"));
    const std::vector<localworld::Team> waves = localworld::wavesOf(DB::getTable("instanceprop").find("Idx", 1));
    const localworld::Fight fight =
        localworld::decide(localworld::teamOf(player, localworld::Formation::Normal), {waves[0], waves[1]}, 1);
    ASSERT_TRUE(BattleM::onBattleMsg(msgid_P_CHALLENGE_ACK, fight.record.json()));
    EXPECT_FALSE(BattleM::onBattleMsg(msgid_P_INSB_ACK, "nonsense"));
    EXPECT_EQ(BattleM::getBattleType(), BattleM::TYPE_ARENA) << "a refused fight changes nothing";

    Owner owner;
    std::vector<bool> results;
    NotificationCenter::listen<BattleShown>(owner, [&](const BattleShown& shown) { results.push_back(shown.win); });
    SceneM::run("battleScene");
    ASSERT_TRUE(hand::waitFor([] { return !SceneM::isChanging() && hand::see("PassBtn"); }));
    hand::wait(0.5);
    EXPECT_EQ(timers::timeScale(), 2.5);
    EXPECT_EQ(BattlePace::soundFor("SFX_055"), "SFX_055");
    hand::tap("SpeedBtn");
    EXPECT_EQ(timers::timeScale(), 3.5);
    EXPECT_EQ(BattlePace::soundFor("SFX_055"), "SFX_055_fast") << "who falls lies sooner";
    EXPECT_EQ(BattlePace::soundFor("SFX_031"), "SFX_031");
    hand::tap("PassBtn");
    hand::tap("PassBtn");
    EXPECT_EQ(results, std::vector<bool>{fight.won}) << "a fight ends once";
    for (const Record::Fighter& foe : BattleM::record().waves.back().foes.fighters)
        EXPECT_EQ(hand::see(HeroM::getAnimationName(foe.kind)) != nullptr, !fight.won) << "who has fallen is gone";

    BattleM::replay();
    constexpr double kFrame = 1.0 / 30, kLongest = 300;
    double seconds = 0;
    for (; results.size() < 2 && seconds < kLongest; seconds += kFrame) stage::frame(kFrame);
    ASSERT_EQ(results.size(), 2u);
    EXPECT_NEAR(seconds, secondsOf(BattleM::record()), 1) << "the time of a fight is known before it is shown";
    EXPECT_EQ(results[1], fight.won);
    EXPECT_EQ(BattleM::loadFightOverData(), BattleM::record().lifeAtEnd) << "what was seen is what the server counted";

    BattleM::replay();
    hand::wait(3);
    SceneM::pushScene(std::make_unique<Scene>());
    EXPECT_EQ(timers::timeScale(), 1);
    SceneM::popScene();
    EXPECT_EQ(timers::timeScale(), 3.5);
    EXPECT_TRUE(hand::waitFor([&] { return results.size() == 3; }, 300)) << "a fight goes on when its scene comes back";

    BattleM::replay();
    hand::wait(3);
    SceneM::run("mainScene");
    ASSERT_TRUE(Playground::inGame());
    EXPECT_EQ(timers::timeScale(), 1);
}

TEST(Battle, AFightThatIsBrokenOffLeavesNothingBehind) {
    Playground play;
    play.enterAsVeteran(30);
    chance::seed(1);
    const localworld::Team team = randomTeam();
    const localworld::Fight first = localworld::decide(team, {team}, 1);
    ASSERT_TRUE(BattleM::onBattleMsg(msgid_P_CHALLENGE_ACK, first.record.json()));
    std::function<void()> goOn;
    const BattleM::RoomsAbove before = BattleM::above();
    BattleM::above().createInstanceDialog = [&](auto, auto, auto, auto then) { goOn = then; };
    SceneM::run("battleScene");
    ASSERT_TRUE(hand::waitFor([&] { return goOn != nullptr; }));
    BattleM::above() = before;
    goOn();
    hand::wait(3);

    // The next fight arrives while this one is shown, as when a friend leads the party into it.
    const localworld::Fight next = localworld::decide(randomTeam(), {randomTeam()}, 2);
    ASSERT_TRUE(BattleM::onBattleMsg(msgid_P_CHALLENGE_ACK, next.record.json()));
    hand::wait(10);
    hand::tap("PassBtn");
    goOn();  // people end their talk when nobody listens any more
    hand::wait(3);
    EXPECT_EQ(timers::timeScale(), 1);
}

TEST(Battle, WhoeverIsThrownStandsAsBefore) {
    Playground play;
    BattleFigure figure(stage::overlay(), "ash_wolf");
    const std::vector<TossPose> up{
        {}, {.time = .3, .at = {0, 100}, .turn = 180}, {.time = .6, .at = {9, 0}, .scale = {2, .5f}}};
    figure.toss(up);
    hand::wait(0.3);
    EXPECT_GT(figure.skeleton().position().y, 90);
    EXPECT_EQ(figure.position(), Vec2{}) << "whatever he wears stays where it is";
    figure.toss(up);  // before he has landed
    hand::wait(0.7);
    EXPECT_EQ(figure.skeleton().position(), Vec2{});
    EXPECT_EQ(figure.skeleton().scale(), (Vec2{1, 1}));
    EXPECT_EQ(figure.skeleton().rotation(), 0);
}

TEST(Battle, NobodyThrowsABossWhoFillsTheScreen) {
    Playground play;
    chance::seed(1);
    constexpr int kOxSmith = 4, kBoss = 901;
    const localworld::Team smiths = teamOf({kOxSmith, kOxSmith, kOxSmith, kOxSmith, kOxSmith});
    const std::optional<Record> record = Record::read(localworld::decide(smiths, {smiths}, 1).record);
    ASSERT_TRUE(record);
    const Record::Wave& wave = record->waves.front();
    for (const bool large : {false, true}) {
        Cast cast = castOf(wave);
        for (auto& [id, role] : cast)
            if (large && !isOwn(id)) role.model = kBoss;
        Account account(wave);
        int thrown = 0;
        for (const Record::Step& step : wave.steps) {
            const auto before = account.all();
            const StepAmounts amounts = account.take(step);
            for (const Cue& cue : Score::of(step, amounts, cast, before, false).cues)
                if (auto* toss = std::get_if<cue::Toss>(&cue.what)) thrown += !isOwn(toss->who);
        }
        EXPECT_EQ(thrown == 0, large);
    }
}

TEST(Battle, NothingHappensToWhoeverDodgesAnUltimate) {
    Playground play;
    constexpr int kOldFurnace = 918, kOxSmith = 4;
    const localworld::Team smiths = teamOf({kOxSmith, kOxSmith});
    const std::optional<Record> record = Record::read(localworld::decide(smiths, {smiths}, 1).record);
    ASSERT_TRUE(record);
    const Record::Wave& wave = record->waves.front();
    const int boss = DB::getTable("monsterprop").find("ModelID", kOldFurnace)["ID"].integer();
    Record::Step step;
    step.type = Record::Step::Type::Skill;
    step.skill = localworld::monsterAt(1, boss).skills.front().id;
    step.place = wave.foes.fighters.front().place;
    const FighterId dodges = fighterId(true, wave.own.fighters.front().place),
                    struck = fighterId(true, wave.own.fighters.back().place);
    step.hits = {{.target = dodges, .dodged = true}, {.target = struck, .change = -1}};
    Cast cast = castOf(wave);
    cast[step.actor()] = {.figure = HeroM::getAnimationName(kOldFurnace), .model = kOldFurnace};

    Account account(wave);
    const auto before = account.all();
    const StepAmounts amounts = account.take(step);
    std::set<FighterId> lit, thrown, carried;
    for (const Cue& cue : Score::of(step, amounts, cast, before, false).cues) {
        if (auto* light = std::get_if<cue::Light>(&cue.what); light && light->effect.all) lit.insert(light->target);
        if (auto* toss = std::get_if<cue::Toss>(&cue.what)) thrown.insert(toss->who);
        if (auto* carry = std::get_if<cue::Carry>(&cue.what)) carried.insert(carry->target);
    }
    const std::set<FighterId> onlyStruck{struck};
    EXPECT_EQ(lit, onlyStruck);
    EXPECT_EQ(thrown, onlyStruck);
    EXPECT_EQ(carried, onlyStruck);
}

TEST(Battle, EverybodyWhoShootsHasSomethingToThrow) {
    Playground play;
    for (const Value& row : DB::getTable("heroprop")) {
        const std::string figure = row["Name_EN"].text();
        if (row["AttackType"].integer() == 1)
            EXPECT_TRUE(res::has("effects", "blow_" + figure)) << figure << " needs it in art/blows.art";
    }
}

TEST(Battle, StarsCircleOnlyOverAHeadThatWasStruckAndIsStillThere) {
    Playground play;
    constexpr int kOxSmith = 4, kMortal = -1000000;
    const localworld::Team smiths = teamOf({kOxSmith});
    const std::optional<Record> record = Record::read(localworld::decide(smiths, {smiths}, 1).record);
    ASSERT_TRUE(record);
    const Record::Wave& wave = record->waves.front();
    const auto stars = [&](const Record::Hit& hit) {
        Record::Step step;
        step.own = true;
        step.place = wave.own.fighters.front().place;
        step.hits = {hit};
        Account account(wave);
        const auto before = account.all();
        const StepAmounts amounts = account.take(step);
        int seen = 0;
        for (const Cue& cue : Score::of(step, amounts, castOf(wave), before, false).cues)
            if (auto* shine = std::get_if<cue::Shine>(&cue.what)) seen += shine->effect.look.mov == "stars";
        return seen;
    };
    const FighterId foe = fighterId(false, wave.foes.fighters.front().place);
    EXPECT_EQ(stars({.target = foe, .change = -1}), 1);
    EXPECT_EQ(stars({.target = foe, .dodged = true}), 0);
    EXPECT_EQ(stars({.target = foe, .change = kMortal}), 0);
}

TEST(Battle, NewsOfANewLevelWaitOnlyForAFightThatComes) {
    Playground play;
    localworld::Player& player = play.enterAsVeteran(30);
    int level = 30;
    const auto hears = [&] {
        const Value rise{{"BUpgradeLevel", level}, {"AUpgradeLevel", level + 1}};
        ++level;
        const Value news{{"TLineID", 101}, {"TIdx", 1}, {"TeamUpInfo", rise}};
        player.tell(msgid_P_TASK_GUIDE_NTF, {{"ErrCode", 0}, {"TaskInfo", Value::list({news})}});
        NetController::sendMsg(msgid_P_LOAD_REQ, Value::object({}), false);
        hand::wait(0.5);
        const bool heard = SceneM::isOpen("UITeamLvUp");
        SceneM::destroyCCSUI("UITeamLvUp");
        return heard;
    };
    const auto fight = [] { BattleM::request(msgid_P_INSB_REQ, {{"ID", 1}}, 1); };
    for (const Value& answer : {Value{{"ErrCode", errcode::param_err}}, Value{{"ErrCode", 0}}}) {
        play.world.answers[msgid_P_INSB_REQ] = answer;
        fight();
        hand::wait(0.5);
        EXPECT_TRUE(hears()) << answer.json();
    }
    play.world.answers.clear();
    ASSERT_TRUE(play.loseAnswerTo(fight));
    EXPECT_TRUE(hears());

    for (const bool left : {true, false}) {
        fight();
        ASSERT_TRUE(hand::waitFor([] { return SceneM::getCurSceneName() == "battleScene"; }));
        if (left) {
            SceneM::run("mainScene");
            ASSERT_TRUE(hand::waitFor([] { return SceneM::getCurSceneName() == "mainScene"; }));
        }
        EXPECT_EQ(hears(), left);
    }
}

namespace {

/// Begins a fight of two waves in which nobody strikes.
void showTwoWavesWithoutBlows(const localworld::Team& own) {
    const Value fight = localworld::decide(own, {teamOf({4, 16, 17, 13, 27})}, 1).record;
    const Value wave = Value(fight["BattleIf"][0]).set("BattleInfo", Value::list()).set("BRet", 0);
    const std::string text = Value(fight).set("BattleIf", Value::list({wave, wave})).json();
    ASSERT_TRUE(BattleM::onBattleMsg(msgid_P_CHALLENGE_ACK, text));
    SceneM::run("battleScene");
    ASSERT_TRUE(hand::waitFor([] { return !SceneM::isChanging() && hand::see("PassBtn"); }));
}

}  // namespace

TEST(Battle, AFightCanBeLeftWhileTheCameraGoesToTheNextWave) {
    Playground play;
    play.enterAsVeteran(30);
    showTwoWavesWithoutBlows(teamOf({7, 12, 33, 26, 40}));
    const auto camera = [] { return hand::see("Battlefield")->position().x; };
    const float start = camera();
    ASSERT_TRUE(hand::waitFor([&] { return camera() < start - Screen.width - 100; }));
    SceneM::pushScene(std::make_unique<Scene>());
    hand::wait(5);
    SceneM::popScene();
    EXPECT_EQ(camera(), start) << "the fight is shown from its beginning";
}

TEST(Battle, TheTeamStandsOnItsPlacesAlsoInTheNextWave) {
    Playground play;
    play.enterAsVeteran(30);
    const std::vector<int> heroes{7, 12, 33, 26, 40};
    Owner owner;
    bool shown = false;
    NotificationCenter::listen<BattleShown>(owner, [&] { shown = true; });
    showTwoWavesWithoutBlows(teamOf(heroes));
    ASSERT_TRUE(hand::waitFor([&] { return shown; }, 30));
    for (int place = 1; place <= 5; ++place) {
        const std::string figure = HeroM::getAnimationName(heroes[static_cast<std::size_t>(place) - 1]);
        const Vec2 stands = hand::see(figure)->worldPosition();
        EXPECT_NEAR(stands.x, Screen.width * formationPlace(true, place).x, 1) << figure;
        EXPECT_NEAR(stands.y, Screen.height * formationPlace(true, place).y, 1) << figure;
    }
}

TEST(Battle, AfterHisUltimateEverybodyStandsInHisOwnRow) {
    Playground play;
    play.enterAsVeteran(30);
    // One rushes through the foes and off the screen, the other dives from the sky.
    const std::vector<int> heroes{7, 33};
    const int last = static_cast<int>(heroes.size());
    Value steps = Value::list();
    for (int place = 1; place <= last; ++place) {
        const int hero = heroes[static_cast<std::size_t>(place) - 1];
        const Value hit = info({0, 2, 0, -1, 0, 0, 0, 0, 0, 0, 0});
        steps.push({{"RoundIdx", 1},
                    {"MyFlag", 1},
                    {"FomtIdx", place},
                    {"AttackType", 1},
                    {"AttackInfo",
                     {{"SkillID", DB::getTable("heroprop")[hero]["SkillID1"].integer()},
                      {"AttCInfo", Value::list({hit, hit, hit})}}}});
    }
    const Value fight = localworld::decide(teamOf(heroes), {teamOf({4, 16, 17, 13, 27})}, 1).record;
    const Value wave = Value(fight["BattleIf"][0]).set("BattleInfo", steps).set("BRet", 0);
    ASSERT_TRUE(BattleM::onBattleMsg(msgid_P_CHALLENGE_ACK, Value(fight).set("BattleIf", Value::list({wave})).json()));
    Owner owner;
    bool shown = false;
    NotificationCenter::listen<BattleShown>(owner, [&] { shown = true; });
    SceneM::run("battleScene");
    ASSERT_TRUE(hand::waitFor([&] { return shown; }, 60));
    hand::wait(1);  // the last one comes to a halt, and the ground too
    for (int place = 1; place <= last; ++place) {
        const std::string figure = HeroM::getAnimationName(heroes[static_cast<std::size_t>(place) - 1]);
        const Node& stands = *hand::see(figure);
        EXPECT_TRUE(stands.visible()) << figure;
        EXPECT_EQ(stands.z(), formationPlace(true, place).z) << figure;
        EXPECT_NEAR(stands.worldPosition().x, Screen.width * formationPlace(true, place).x, 1) << figure;
    }
}

TEST(Battle, WhatIsWrittenOverAFighterAtOnceIsReadWhole) {
    Playground play;
    const Rect screen{0, 0, Screen.width, Screen.height};
    const std::vector<FighterId> everybody{1, 2, 3, 4, 5, 6, 11, 12, 13, 14, 15, 16};
    for (const FighterId who : everybody) {
        Battlefield field(stage::overlay(), "");
        Node &ground = field.layer().add<Node>(), &written = field.layer().add<Node>();
        BattleTexts::Fighters all;
        for (const FighterId id : everybody) {
            const FormationPlace& place = formationPlace(isOwn(id), placeOf(id));
            all[id] = std::make_unique<BattleFighter>(ground, id, "wick_ghost", 41);
            all[id]->settle({Screen.width * place.x, Screen.height * place.y}, place.z, 0.85f + place.scaleAdd);
        }
        // Somebody has run to him, and strikes.
        const float beside = isOwn(who) ? 70 : -70;
        all[isOwn(who) ? 1 : 11]->node().setPosition(all[who]->position() + Vec2{beside, 0});
        hand::wait(2);

        const Node elements;
        BattleTexts texts(field, written, all, elements);
        texts.word({cue::Word::Block, who});
        texts.word({cue::Word::PImmune, who});
        texts.number(*all[who], 1063, false, true);
        for (const double moment : {0.4, 1.2, 1.0}) {
            hand::wait(moment);
            for (const auto& text : written.children()) {
                const Rect box = text->box();
                EXPECT_EQ(screen.with(box), screen) << who << ": " << box.x << " " << box.y << " after " << moment;
            }
        }
        all.clear();
        field.layer().remove();
    }
}

TEST(Battle, AnEffectRepeatsAndStays) {
    Playground play;
    Node& ground = stage::overlay().add<Node>();
    WornLight(ground, "e_recover", "e_recover", WornLight::Way::Once, 0, 2, 0.5);
    const double once = dynamic_cast<Skeleton&>(*ground.children().front()).duration("e_recover");
    hand::wait(3 * once + 0.3);
    EXPECT_FALSE(ground.children().empty());
    hand::wait(0.4);
    EXPECT_TRUE(ground.children().empty());
    ground.remove();
}

TEST(Battle, TheCameraGoesItsWholeWayAfterACloseUp) {
    Playground play;
    Battlefield field(stage::overlay(), "");
    const Vec2 place{300, 200}, seen = field.toScreen(place);
    field.zoomTo({500, 96});
    hand::wait(0.5);
    EXPECT_NE(field.toScreen(place), seen);
    EXPECT_EQ(field.toScreenFromAfar(place), seen);
    field.zoomOut();
    field.glide(960, 0.5);
    hand::wait(1);
    EXPECT_EQ(field.layer().position(), (Vec2{-960, 0}));
    EXPECT_EQ(field.layer().scale().x, 1);
    field.layer().remove();
}

TEST(Battle, TwoJoltsLeaveTheGroundWhereItWasAndNoEdgeBare) {
    Playground play;
    Battlefield field(stage::overlay(), "");
    const Rect arena = field.layer().children().front()->box();
    field.shake(50, 0.7);
    for (int frame = 0; frame < 60; ++frame) {
        hand::wait();
        if (frame == 5) field.shake(20, 0.3);
        const float x = field.layer().position().x;
        EXPECT_LE(arena.x + x, 0);
        EXPECT_GE(arena.right() + x, Screen.width);
    }
    EXPECT_EQ(field.layer().position(), Vec2{});
    field.layer().remove();
}

TEST(Battle, DroppedElementsLieApartAndOffTheButtons) {
    Playground play;
    play.enterAsVeteran(40);
    chance::seed(1);
    localworld::Team own = teamOf({7, 12, 33, 26, 40}), foes = teamOf({3});
    own.player = 1;
    own.runes[1] = {8107, 5};
    foes.fighters[0].attributes.add(AttribM::HP, 20 * foes.fighters[0].life());  // everything falls before him
    const localworld::Fight fight = localworld::decide(own, {foes}, 1);
    ASSERT_TRUE(BattleM::onBattleMsg(msgid_P_CHALLENGE_ACK, fight.record.json()));
    SceneM::run("battleScene");
    ASSERT_TRUE(hand::waitFor([] { return !SceneM::isChanging() && hand::see("PassBtn"); }));
    const auto apart = [](const Node& one, const Node& other) {
        const Vec2 way = one.worldPosition() - other.worldPosition();
        return std::max(std::abs(way.x) - (one.size().width + other.size().width) / 2,
                        std::abs(way.y) - (one.size().height + other.size().height) / 2);
    };
    constexpr float kGlow = -18;  // so far the light around them may reach over others
    std::size_t most = 0;
    for (int moment = 0; moment < 100; ++moment) {
        hand::wait(0.2);
        std::vector<const Node*> elements;
        for (const auto& child : hand::see("ElementDrops")->children())
            if (child->visible() && child->touchable()) elements.push_back(child.get());
        most = std::max(most, elements.size());
        for (const Node* element : elements) {
            for (const char* button : {"SpeedBtn", "PassBtn"}) EXPECT_GT(apart(*element, *hand::see(button)), kGlow);
            for (const Node* other : elements)
                if (other != element) EXPECT_GT(apart(*element, *other), kGlow);
        }
    }
    EXPECT_GT(most, 2u) << "the test saw too few";
}
