#include "settlement/UIArenaPlaybackController.h"

#include "battle/BattleM.h"
#include "engine/Sprite.h"
#include "formation/TeamBoard.h"
#include "framework/ResM.h"

namespace {

bool isDead(FighterId id) {
    const std::map<FighterId, int>& life = BattleM::loadFightOverData();
    const auto known = life.find(id);
    return known != life.end() && known->second <= 0;
}

FightTeam teamAtEnd(const BattleRecord::Team& team, bool ownSide) {
    FightTeam shown{.name = team.name, .level = team.level, .power = team.power};
    for (const BattleRecord::Fighter& fighter : team.fighters)
        shown.fighters.push_back(
            {{.id = fighter.kind, .color = fighter.color, .star = fighter.star, .level = fighter.level},
             fighter.place,
             isDead(fighterId(ownSide, fighter.place))});
    for (const BattleRecord::Rune& rune : team.runes) shown.runes.push_back(rune.id);
    return shown;
}

}  // namespace

void UIArenaPlaybackController::onAwake() {
    onTap("Replay", [] { NotificationCenter::postEvent(ReplayCallBack{}); });
    onTap("Leave", [] { NotificationCenter::postEvent(ExitCallBack{}); });
    if (!BattleM::record().waves.empty()) initPanel();
}

void UIArenaPlaybackController::initPanel() {
    const BattleRecord::Wave& last = BattleM::record().waves.back();
    const bool won = BattleM::record().won();
    TeamBoard::show(*this, get("Own"), teamAtEnd(last.own, true));
    TeamBoard::show(*this, get("Enemy"), teamAtEnd(last.foes, false));
    get<Sprite>("OwnTitle").setPicture(res::picture(won ? "comm_win_cn" : "comm_lose_cn"));
    get<Sprite>("EnemyTitle").setPicture(res::picture(won ? "comm_lose_cn" : "comm_win_cn"));
}
