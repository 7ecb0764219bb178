#include "tutorial/StoryTalk.h"

#include "battle/BattleM.h"
#include "campaign/JourneyM.h"
#include "config/GlobalConfig.h"
#include "db/DB.h"
#include "engine/Preferences.h"
#include "login/LoginRequestM.h"
#include "menu/GameGuideM.h"
#include "player/PlayerM.h"
#include "tutorial/Guide.h"
#include "tutorial/UIGGdialogue.h"

void StoryTalk::createInstanceDialog(std::optional<int> battleId, bool after, int group,
                                     std::function<void()> callback) {
    // Towers and arenas number their fights, too.
    if (!config::GAME_GUIDE || BattleM::getBattleType() != BattleM::TYPE_INSTANCE) return callback();
    std::vector<UIGGdialogue::Line> lines;
    for (const Value& row : DB::getTable("instanceguideprop")) {
        const bool said = battleId == row["InstanceID"].integer() && after == (row["AfterBattle"].integer() == 1) &&
                          group == row["Group"].integer();
        if (!said) continue;
        const int hero = row["HeroID"].integer();
        lines.push_back(hero == 0 ? UIGGdialogue::Line{PlayerM::getCaptainID(), UIGGdialogue::Left, guideText(row)}
                                  : UIGGdialogue::Line{hero, UIGGdialogue::Right, guideText(row)});
    }
    if (lines.empty()) return callback();
    const std::string key = fmt::format("Dialog_{}_{}_{}_{}_{}", LoginRequestM::getServerId(),
                                        LoginRequestM::getUserName(), *battleId, after ? 1 : 0, group);
    if (preferences::text(key) == "1") return callback();
    preferences::set(key, "1");
    preferences::flush();
    UIGGdialogue::onScene().createDialog({.dialog = std::move(lines), .callback = std::move(callback)});
}

void StoryTalk::createChapterDialog(std::function<void()> callback) {
    const int chapter = JourneyM::getUnlockChapterNum();
    const bool justReached =
        JourneyM::journey().type() == JourneyType::Ordinary && JourneyM::journey().getPassLevel(chapter) == 0;
    const std::string key = "chapterDialog" + PlayerM::getPlayerId();
    if (!config::GAME_GUIDE || !justReached || chapter <= preferences::integer(key)) return callback();
    preferences::set(key, chapter);
    preferences::flush();
    const Value& row = DB::getTable("chapterguideprop").find("ChapterID", chapter);
    if (row.isNothing()) return callback();
    UIGGdialogue::onScene().createDialog({.dialog = {{.text = guideText(row)}}, .callback = std::move(callback)});
}

void GameGuideM::createChapterDialog(std::function<void()> then) {
    StoryTalk::createChapterDialog(std::move(then));
}
