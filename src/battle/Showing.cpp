#include "battle/Showing.h"

#include "battle/BattleM.h"
#include "battle/BattlePace.h"
#include "catalogue/HeroM.h"
#include "engine/Label.h"
#include "engine/Timers.h"
#include "framework/Audio.h"
#include "framework/ObjectFactory.h"
#include "framework/Screen.h"
#include "framework/ccs.h"
#include "framework/functions.h"

#include <algorithm>

namespace {

// Between two waves the team runs on, the camera goes ahead, and the team follows.
constexpr double kRunOn = 1.5, kBeforeAdvance = 1.6, kAdvanceSpeed = 200;
constexpr float kAdvance = 600;
constexpr double kLongestFrame = 0.1;  // seconds of the player
constexpr double kTitleStays = 1.8, kRecede = 0.5;
constexpr float kShake = 50;
constexpr double kShakes = 2, kAfterFirstWords = 1, kAfterWords = 2;

// The dragon whom everybody meets who fights too long
constexpr Vec2 kBossAt{960, 200};
constexpr float kBossScale = 1.1f, kBossWay = 180;
constexpr int kBossZ = 999, kBossKills = 99999;
constexpr double kBossComes = 2, kAfterBoss = 3;
constexpr double kTextGrows = 0.2, kTextStays = 2.5;
constexpr int kTextZ = 1200;  // over the numbers of those who are struck down

}  // namespace

Cast castOf(const BattleRecord::Wave& wave) {
    Cast cast;
    for (bool own : {true, false})
        for (const BattleRecord::Fighter& fighter : wave.team(own).fighters)
            cast[fighterId(own, fighter.place)] = {
                .figure = HeroM::getAnimationName(fighter.kind),
                .model = own ? fighter.kind : HeroM::getModelID(fighter.kind),
                .shoots = HeroM::getDBByID(fighter.kind)["AttackType"].integer() == 1,
                .attackSound = HeroM::getAttackSound(fighter.kind),
                .dieSound = HeroM::getDieSound(fighter.kind)};
    return cast;
}

double secondsOf(const BattleRecord& record) {
    double usual = kAfterFirstWords, great = 0;
    for (const BattleRecord::Wave& wave : record.waves) {
        if (&wave != &record.waves.front()) usual += kBeforeAdvance + kAdvance / kAdvanceSpeed + kRunOn + kAfterWords;
        const Cast cast = castOf(wave);
        Account account(wave);
        for (const BattleRecord::Step& step : wave.steps) {
            const std::map<FighterId, Account::Fighter> before = account.all();
            const StepAmounts amounts = account.take(step);
            const Score score = Score::of(step, amounts, cast, before, false);
            const double closeUps = score.inCloseUps();
            usual += score.length - closeUps;
            great += closeUps;
        }
    }
    return usual / BattleM::getSpeed() + great / BattlePace::kGreatMoments;
}

Showing::Showing(const BattleRecord& record, const Place& place, Dialogue dialogue, std::function<void(bool)> ended)
    : record_(record),
      place_(place),
      dialogue_(std::move(dialogue)),
      ended_(std::move(ended)),
      player_(place.scene, place.field, place.hud) {}

Showing::~Showing() {
    place_.field.rest();  // the camera may be on its way to the next wave, and would go on with this fight there
}

void Showing::begin() {
    place_.field.rewind();
    beginWave(0);
}

void Showing::recede() {
    place_.hud.setVisible(false);
    player_.hideBars();
    player_.ground().run(sequence({delay(kTitleStays), fadeOut(kRecede)}));
}

void Showing::beginWave(std::size_t number) {
    place_.hud.hideDials();
    wave_ = number;
    step_ = 0;
    round_ = 0;
    if (number > 0) place_.hud.updateRoundPanel(0);
    cast_ = castOf(wave());
    account_ = Account(wave());
    player_.begin(wave(), cast_);
    player_.settle(true);
    if (number > 0) return runOn();
    player_.settle(false);
    beginSteps(kAfterFirstWords);
}

void Showing::runOn() {
    player_.run(true);
    player_.runBy(Screen.width, kRunOn);
    place_.field.glide(Screen.width, kRunOn);
    timers::after(*this, kRunOn, [this] { player_.run(false); });
    timers::after(*this, kBeforeAdvance,
                  [this] { place_.field.advance(kAdvance, kAdvanceSpeed, [this] { arrive(); }); });
}

void Showing::arrive() {
    player_.settle(false);
    player_.run(true);
    player_.runBy(kAdvance, kRunOn);
    timers::after(*this, kRunOn, [this] {
        player_.run(false);
        player_.takePlaces();
        place_.hud.showDials(wave());
        place_.field.shake(kShake, kShakes);
        beginSteps(kAfterWords);
    });
}

/// Lets people speak. The player may skip the fight meanwhile, and then nothing follows.
void Showing::speak(int wave, std::function<void()> then) {
    dialogue_(wave, [here = Ref<Showing>(this), then = std::move(then)] {
        if (here) then();
    });
}

void Showing::beginSteps(double delay) {
    speak(static_cast<int>(wave_) + 1, [this, delay] {
        place_.hud.showDials(wave());
        timers::after(*this, delay, [this] { nextStep(); });
    });
}

void Showing::nextStep() {
    if (step_ == wave().steps.size()) return endWave();
    const BattleRecord::Step& step = wave().steps[step_++];
    beginRound(step.round);
    place_.hud.setCurAttacker(step.actor());
    const std::map<FighterId, Account::Fighter> before = account_.all();
    const StepAmounts amounts = account_.take(step);
    playing_ = std::make_unique<Step>(Step{&step, Score::of(step, amounts, cast_, before, gathered_)});
}

void Showing::beginRound(int round) {
    if (round == round_) return;
    round_ = round;
    place_.hud.updateRoundPanel(round);
    gathered_ = player_.runes().newRound();
}

void Showing::update(double seconds) {
    if (!playing_) return;
    // After a frame that took long, everything that was due in it comes in its order. But a very long one, as when
    // files are read, counts only in part: else what begins with it would be over before it is seen.
    playing_->played += std::min(seconds, kLongestFrame * timers::timeScale());
    while (playing_ && playing_->next < playing_->score.cues.size() &&
           playing_->score.cues[playing_->next].at <= playing_->played)
        player_.play(playing_->score.cues[playing_->next++], playing_->record->own);
    if (!playing_ || playing_->played < playing_->score.length) return;
    const double left = playing_->played - playing_->score.length;
    playing_ = nullptr;
    nextStep();
    if (playing_) playing_->played = left;
}

void Showing::endWave() {
    if (!wave().lost && wave_ + 1 < record_.waves.size()) return beginWave(wave_ + 1);
    if (!wave().lost) return speak(0, [this] { finish(true); });
    const auto& all = account_.all();
    const bool anyLives =
        std::ranges::any_of(all, [](auto& fighter) { return isOwn(fighter.first) && fighter.second.life > 0; });
    anyLives ? roundOut() : finish(false);
}

/// The fight took too long: a dragon comes and strikes down whoever is left.
void Showing::roundOut() {
    BattleFigure& boss = player_.addGuest(kBoss);
    boss.setScale(kBossScale);
    boss.look(false);
    boss.node().setPosition(place_.field.fromScreen(kBossAt));
    boss.node().setZ(kBossZ);
    boss.play("stand", true);
    boss.node().run(moveBy(kBossComes, {-kBossWay, 0}));
    timers::after(*this, kBossComes, [this, &boss] {
        boss.play("attack", false);
        for (const FrameEventEntry& entry : Timing::AnimationEventConfig(kBoss)) {
            if (entry.action != "attack") continue;
            timers::after(*this, Timing::seconds(entry.frameNum), [this] {
                Audio::playSound(kBossFire);
                strikeDown();
                timers::after(*this, kAfterBoss, [this] { finish(false); });
            });
            break;
        }
        for (const EffectEventEntry& light : Timing::EffectConfig(kBoss)) {
            if (light.action != "attack") continue;
            timers::after(*this, Timing::seconds(light.frameNum), [&boss] {
                WornLight(boss.body(), std::string(kBoss) + "_effect", "attack", WornLight::Way::Once);
            });
            break;
        }
        timers::after(*this, Timing::length(kBoss, "attack"), [&boss] { boss.play("stand", true); });
    });
}

void Showing::strikeDown() {
    BattleRecord::Step blow;
    blow.type = BattleRecord::Step::Type::Skill;
    for (const auto& [id, fighter] : account_.all())
        if (isOwn(id) && fighter.life > 0) blow.hits.push_back({.target = id, .change = -kBossKills});
    const std::map<FighterId, Account::Fighter> before = account_.all();
    const StepAmounts amounts = account_.take(blow);
    for (const Cue& cue : Score::of(blow, amounts, cast_, before, false).cues)
        timers::after(*this, cue.at, [this, cue] { player_.play(cue, false); });

    Label& text = player_.ground().add<Label>(getTips("too_late"), ccs::outlined(60, ccs::COLOR_G_BLUE, 2.5f));
    text.setPosition(place_.field.fromScreen({Screen.cx, Screen.cy}));
    text.setZ(kTextZ);
    text.setScale(0);
    text.run(sequence({scaleTo(kTextGrows, 1), delay(kTextStays), scaleTo(kTextGrows, 0), removeSelf()}));
}

void Showing::finish(bool win) {
    std::map<FighterId, int> life;
    for (const auto& [id, fighter] : account_.all()) life[id] = fighter.life;
    BattleM::saveFightOverDataByClient(std::move(life));
    ended_(win);
}

void Showing::showEnd(const std::map<FighterId, int>& lifeAtEnd) {
    wave_ = record_.waves.size() - 1;
    cast_ = castOf(wave());
    player_.begin(wave(), cast_);
    player_.removeFallen(lifeAtEnd);
    player_.settle(true);
    player_.settle(false);
}
