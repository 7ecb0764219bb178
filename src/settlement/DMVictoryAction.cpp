#include "settlement/DMVictoryAction.h"

#include "battle/BattleM.h"
#include "effects/CAObFlash.h"
#include "effects/CAObMovePos.h"
#include "effects/Players.h"
#include "effects/cae.h"
#include "engine/Layers.h"
#include "engine/ScrollView.h"
#include "framework/Audio.h"
#include "framework/functions.h"
#include "menu/GameGuideM.h"
#include "settlement/HeroCell.h"
#include "settlement/StarFlights.h"
#include "uikit/TeamLvM.h"

#include <algorithm>

namespace {

constexpr double kUnit = 0.2;  // seconds
constexpr Color kShade{5, 6, 26};
constexpr int kShadeOpacity = 180;
constexpr Vec2 kTitle{480, 520}, kTeam{324, 464}, kCoins{562, 465};
constexpr float kTitleRise = 300, kLower = 100;  // how far below their places team and coins appear
constexpr float kHeroSize = 0.95f, kHeroesFrom = 1.3f, kCaptionsFrom = 3, kCardsFrom = 0.1f;
constexpr double kStarsApart = 0.12;
constexpr std::size_t kCardsInView = 5;

bool isArena() {
    return BattleM::getBattleType() == BattleM::TYPE_ARENA;
}

void appear(Node& node, double seconds) {
    node.setVisible(true);
    node.setOpacity(0);
    node.run(fadeIn(seconds));
}

/// Prepares a bar whose experience grows: it begins as it was before the fight.
void showBefore(Progress& bar, const gains::Growth& growth) {
    if (growth.levels.empty() || growth.before >= gains::highestLevel()) return;
    bar.setPercent(gains::percentOf(growth.levels[0].startValue, growth.levels[0].allValue));
}

}  // namespace

void DMVictoryAction::onAwake() {
    frequency_ = kUnit;
    const Value& reply = BattleM::reply();
    won_ = gains::resourcesOf(reply);
    const gains::Standing before{reply["SrcPlayerLevel"].amount(), reply["SrcPlayerExp"].amount()};
    const gains::Standing now{reply["TargetPlayerLevel"].amount(), reply["TargetPlayerExp"].amount()};
    team_ = gains::calculateProgress(gains::Whose::Team, before, now);
    if (before.level >= now.level) return;
    if (std::optional<TeamLvM::LevelUp> levelUp = TeamLvM::levelUpIn(reply["TeamUpInfo"])) {
        levelUp->sceneType = BattleM::getBattleType();
        TeamLvM::saveData(*levelUp);
    }
}

void DMVictoryAction::onEnter() {
    upDateFist();
}

// ---- The title, the team's experience and the coins

void DMVictoryAction::upDateFist() {
    ColorLayer& shade = root().add<ColorLayer>(kShade);
    shade.setZ(-1);
    shade.setOpacity(0);
    shade.run(fadeTo(units(1), kShadeOpacity));
    after(1, [this] { actTitle(); });
    after(2, [this] { actLvAndGold(); });
}

void DMVictoryAction::actTitle() {
    Node& title = root().add<Node>();
    title.setPosition(kTitle);
    cae::BattleWin({.node = title});
    title_ = title;
}

void DMVictoryAction::actLvAndGold() {
    Node &team = get("TeamLeveBack"), &coins = get("GoldIcon"), &bar = get("TeamLvProgressBar");
    team.setPosition(kTeam - Vec2{0, kLower});
    coins.setPosition(kCoins - Vec2{0, kLower});
    bar.setVisible(false);
    get("ValueLabel").setVisible(false);
    popIn({&team}, kCaptionsFrom);
    popIn({&coins}, kCaptionsFrom);
    after(0.5, [this, &bar] {
        if (won_.level < gains::highestLevel()) showBefore(static_cast<Progress&>(bar), team_);
        appear(bar, units(0.5));
    });
    after(1, [this] {
        get("ValueLabel").setVisible(true);
        coinTimer_ = every(1.0 / 60, [this](double passed) {
            for (double tick = 1.0 / 60; passed > tick / 2 && coinTimer_.running(); passed -= tick) countCoins();
        });
        fillTeam();
    });
}

void DMVictoryAction::fillTeam() {
    if (team_.levels.empty() || won_.level >= gains::highestLevel()) return endPart();
    addComponentAs<CAProgressUp>(root(), "CATeamProgressUp",
                                 CAProgressUp::Param{.object = get<Progress>("TeamLvProgressBar"),
                                                     .posList = team_.levels,
                                                     .upExp = team_.gained,
                                                     .skip = frequency_,
                                                     .func = [this](CAProgressUp::Event event) {
                                                         if (event == CAProgressUp::Event::End) endPart();
                                                     }});
}

/// Counts large sums in twenty great steps, and the last hundred coins one pair after the other.
void DMVictoryAction::countCoins() {
    if (won_.coins - coins_ > 100) coins_ += won_.coins / 20;
    coins_ = frequency_ == 0 ? won_.coins : std::min(coins_ + 2, won_.coins);
    get<Label>("ValueLabel").setText(fmt::format("× {}", coins_));
    if (coins_ < won_.coins) return;
    coinTimer_.end();
    endPart();
}

void DMVictoryAction::endPart() {
    if (--partsLeft_ == 0) upDateSecond();
}

// ---- The heroes

void DMVictoryAction::upDateSecond() {
    actUpMove();
    after(1, [this] { actShowHero(); });
    after(4, [this] { actShowGrayHero(); });
    after(5, [this] { actHeroProgress(); });
}

void DMVictoryAction::actUpMove() {
    if (title_)
        title_->run(sequence({together({moveBy(units(0.8), {0, kTitleRise}), fadeOut(units(0.8))}), removeSelf()}));
    get("TeamLeveBack").run(moveTo(units(1), kTeam));
    get("GoldIcon").run(moveTo(units(1), kCoins));
    appear(get("HeroPlaces"), units(1));
}

void DMVictoryAction::actShowHero() {
    std::vector<CAFadeScale::Unit> cells;
    for (const Hero& hero : heroes_) {
        hero.cell->get("HeroLvBack").setVisible(false);
        if (hero.known()) hero.cell->get<Label>("Level").setText(hero.growth.before);
        cells.emplace_back(&*hero.cell);
    }
    popIn(std::move(cells), kHeroesFrom, kHeroSize);
}

void DMVictoryAction::actShowGrayHero() {
    for (const Hero& hero : heroes_) {
        if (!hero.known() || !hero.fallen) continue;
        hero.cell->get("HeroBack").setGrey(true);
        addComponent<CAFadeScale>(*hero.cell, CAFadeScale::Param{.obList = {&hero.cell->get("DeathStamp")},
                                                                 .unitBigScale = 2,
                                                                 .scaleTime = units(1),
                                                                 .unitFadeTime = units(1),
                                                                 .unitReturnTime = units(0.5)});
    }
}

void DMVictoryAction::actHeroProgress() {
    for (std::size_t i = 0; i < heroes_.size(); ++i) {
        const Hero& hero = heroes_[i];
        Node& bar = hero.cell->get("HeroLvProgressBar");
        bar.setVisible(false);
        appear(hero.cell->get("HeroLvBack"), units(1));
        after(1, [this, i, &bar] {
            showBefore(static_cast<Progress&>(bar), heroes_[i].growth);
            bar.setVisible(true);
        });
        after(2, [this, i] { fillHero(i); });
    }
    if (heroes_.empty()) upDateThird();
}

void DMVictoryAction::fillHero(std::size_t index) {
    const Hero& hero = heroes_[index];
    if (!hero.known()) return endHero();
    const auto follow = [this, index, level = hero.growth.before](CAProgressUp::Event event) mutable {
        const Hero& grown = heroes_[index];
        if (event == CAProgressUp::Event::upLevel) {
            level = std::min(level + 1, grown.growth.after);
            grown.cell->get<Label>("Level").setText(level);
            grown.cell->get("UpMark").setVisible(true);
            cae::CreateUpLevel({.node = grown.cell->get("UpPlace"), .z = 3, .speed = 0.1f, .scale = 3});
            Audio::playSound("result_level");
        }
        if (event != CAProgressUp::Event::End) return;
        if (grown.growth.after >= gains::highestLevel())
            grown.cell->get("HeroLvProgressBar").get<Label>("NumValue").setText(kHighestLevel);
        endHero();
    };
    addComponentAs<CAProgressUp>(root(), fmt::format("CAHeroProgressUp{}", index + 1),
                                 CAProgressUp::Param{.object = hero.cell->get<Progress>("HeroLvProgressBar"),
                                                     .posList = hero.growth.levels,
                                                     .upExp = hero.growth.gained,
                                                     .skip = frequency_,
                                                     .func = follow});
}

void DMVictoryAction::endHero() {
    if (++heroesDone_ == heroes_.size()) upDateThird();
}

// ---- The stars and what was won

void DMVictoryAction::upDateThird() {
    appear(get("VictoryBack"), units(1));
    after(1, [this] { actHeroFlash(); });
    after(7, [this] { actPropTextAndPLane(); });
    after(8, [this] { actShowProps(); });
    after(18, [this] { close(); });
}

void DMVictoryAction::actHeroFlash() {
    if (heroes_.empty()) return;
    int turn = 0;
    for (const Hero& hero : heroes_) {
        if (!hero.standing()) continue;
        after(0.2 * turn, [this, &hero, turn] {
            addComponentAs<CAObFlash>(
                root(), fmt::format("HeroFlash{}", turn),
                CAObFlash::Param{.pos = hero.cell->position(), .unitNextTime = units(0.2), .size = kHeroSize});
        });
        ++turn;
    }
    after(1, [this] { flyStars(); });
    after(3, [this] { lightStars(); });
}

void DMVictoryAction::flyStars() {
    std::vector<Vec2> standing;
    for (const Hero& hero : heroes_)
        if (hero.standing()) standing.push_back(hero.cell->position());
    if (const int stars = BattleM::getScore(); stars > 0)
        addComponent<CAObMovePos>(root(), starCalculate(standing, heroes_[0].cell->position(), stars), units(2));
}

/// The stars land like stamps, shortly after each other. One sound rings for all of them.
void DMVictoryAction::lightStars() {
    if (BattleM::getScore() > 0) Audio::playSound(fmt::format("result_stars{}", BattleM::getScore()));
    for (int i = 1; i <= BattleM::getScore(); ++i) {
        Node& place = get(fmt::format("SatrBack{}", i));
        after(kStarsApart / kUnit * (i - 1), [this, &place] {
            Node& star = place.get("StarTop");
            star.setVisible(true);
            star.setScale(2);
            star.run(scaleTo(units(0.6), 1).ease(Ease::BackOut));
            cae::PlayJsonAnim("light_s", "light_s", {.node = place, .pos = star.position(), .speed = 0.3f});
        });
    }
}

void DMVictoryAction::actPropTextAndPLane() {
    popIn({&get("rewardText")}, kCaptionsFrom);
    if (!isArena()) return popIn({&get("AwardPlane")}, kCaptionsFrom);
    for (const char* part : {"AwardPlaneMin", "CompetitiveLabel", "Rank"}) popIn({&get(part)}, kCaptionsFrom);
}

void DMVictoryAction::actShowProps() {
    std::vector<CAFadeScale::Unit> turns;
    for (const Ref<Node>& card : cards_.cards()) {
        if (turns.size() >= kCardsInView)
            turns.emplace_back([this] { get<ScrollView>("AwardScrollView").scrollToPercent({100, 0}, units(0.5)); });
        turns.emplace_back(&*card);
    }
    // The cards turn over when the last one has come.
    const double allThere = std::max(4.0, 0.5 * static_cast<double>(turns.size()));
    after(allThere, [this] { cards_.turn(units(1)); });
    after(allThere + 5, [this] { cards_.showCounts(frequency_ == 0); });
    if (!turns.empty()) return popIn(std::move(turns), kCardsFrom);
    get<Label>("NotPropPrompt").setText(getTips("sorry_noItem"));
    popIn({&get("NotPropPrompt")}, kCaptionsFrom);
}

// ---- The end

void DMVictoryAction::close() {
    if (get("BackBtn").visible()) return;  // the player has skipped the reveal
    get("BackBtn").setVisible(true);
    get("JumpBtn").setVisible(false);
    if (!TeamLvM::showAfterVictory()) GameGuideM::stepUpdate("Fight");
    BattleM::resultSeen();
}

void DMVictoryAction::stopAllAction() {
    frequency_ = 0;
    close();
    for (const std::string& name : GameObject::of(root()).getComponentNames())
        if (auto* filling = getComponent<CAProgressUp>(root(), name)) filling->stopProgress();
}

void DMVictoryAction::popIn(std::vector<CAFadeScale::Unit> things, float from, float size) {
    addComponentAs<CAFadeScale>(root(), fmt::format("Pop{}", ++pops_),
                                CAFadeScale::Param{.obList = std::move(things),
                                                   .realSize = size,
                                                   .unitBigScale = from,
                                                   .scaleTime = units(0.5),
                                                   .unitFadeTime = units(0.5)});
}
