#include "battle/BattleScene.h"

#include "battle/BattleController.h"
#include "battle/BattleM.h"
#include "battle/BattlePace.h"
#include "battle/BattleUI.h"
#include "battle/Ultimates.h"
#include "catalogue/BuffM.h"
#include "catalogue/HeroM.h"
#include "catalogue/RuneM.h"
#include "catalogue/SkillM.h"
#include "db/DB.h"
#include "engine/Timers.h"
#include "framework/Audio.h"
#include "framework/ResM.h"

#include <set>

namespace {

constexpr const char* kScene = "battleScene";
constexpr const char* kMusic = "bgm_02";

/// The land on which the fight takes place; empty for the arena's ground.
std::string landOf(BattleM::BattleType type) {
    switch (type) {
        case BattleM::TYPE_INSTANCE: {
            const int stronghold = BattleM::getBattleID().value_or(0);
            const std::string land = DB::getTable("instanceprop").find("Idx", stronghold)["BattleBG"].text();
            return "c" + (land.empty() ? "1" : land);
        }
        case BattleM::TYPE_BOSS:
            return "c9";
        case BattleM::TYPE_ARENA:
        case BattleM::TYPE_ARENA_PLAYBACK:
        case BattleM::TYPE_TOWER:
        case BattleM::TYPE_TEAM_TOWER:
            return {};
        default:
            return "c1";
    }
}

void addFigure(const std::string& figure) {
    res::addToGroup(kScene, "animations", fightingFigure(figure));
    res::addToGroup(kScene, "effects", figure + "_effect");
    if (res::has("effects", "blow_" + figure)) res::addToGroup(kScene, "effects", "blow_" + figure);
    const Ultimate* own = ultimateOf(figure);
    if (!own) return;
    for (const std::string& effect : own->effects()) res::addToGroup(kScene, "effects", effect);
    for (const std::string& sound : own->sounds()) res::addToGroup(kScene, "sounds", sound);
}

}  // namespace

void BattleScene::prepare() {
    const BattleM::Members members = BattleM::getAllMemberID();
    for (const std::vector<int>* side : {&members.own, &members.foes})
        for (int kind : *side) {
            addFigure(HeroM::getAnimationName(kind));
            res::addToGroup(kScene, "sounds", HeroM::getAttackSound(kind));
            for (const char* ending : {"", BattlePace::kFaster})
                res::addToGroup(kScene, "sounds", HeroM::getDieSound(kind) + ending);
            res::addToGroup(kScene, "textures", HeroM::getEnName(kind));  // his head on the dial
        }
    for (const BattleRecord::Wave& wave : BattleM::record().waves)
        for (const BattleRecord::Team* team : {&wave.own, &wave.foes})
            for (const BattleRecord::Rune& rune : team->runes)
                res::addToGroup(kScene, "textures", ResM::runeID2Name(rune.id));
    for (const char* figure : {"rune_ball", "rage"}) res::addToGroup(kScene, "animations", figure);
    std::set<std::string> spirits;
    for (const BattleRecord::Wave& wave : BattleM::record().waves)
        for (const BattleRecord::Step& step : wave.steps)
            if (step.type == BattleRecord::Step::Type::Rune)
                spirits.insert(RuneM::getRuneRoleNameEn(RuneM::getSeries(step.skill)));
    for (const std::string& spirit : spirits) addFigure(spirit);
    if (BattleM::record().isRoundOut()) {
        addFigure(Showing::kBoss);
        res::addToGroup(kScene, "sounds", Showing::kBossFire);
    }

    for (int skill : BattleM::getAllSkillID()) res::addToGroup(kScene, "sounds", SkillM::getSkillSound(skill));
    for (int buff : BattleM::getAllBuffID())
        for (const std::string& effect : BuffM::getEffNameByID(buff)) res::addToGroup(kScene, "effects", effect);
    for (const char* effect : {"blow", "e_disappear", "e_recover", "hit_fire", "hit_holy", "hit_lightning", "hit_dark",
                               "shot_fire", "shot_holy", "shot_lightning", "shot_dark", "shot_arrow"})
        res::addToGroup(kScene, "effects", effect);
    const std::string land = landOf(BattleM::getBattleType());
    for (const char* layer : {"_map1", "_map2", "_map3", "_map4"})
        if (!land.empty()) res::addToGroup(kScene, "textures", land + layer);
    if (land.empty()) res::addToGroup(kScene, "textures", "bg_arena");
}

void BattleScene::onEnter() {
    field_ = std::make_unique<Battlefield>(root(), landOf(BattleM::getBattleType()));
    addComponent<BattleUI>(root());
    addComponent<BattleController>(root(), *field_);
    BattleM::above().addResult(root());
}

void BattleScene::onStart() {
    BattlePace::follow();
    Audio::playMusic(kMusic);
}

void BattleScene::onExit() {
    Audio::stopMusic();
    timers::setTimeScale(1);
}
