#include "arena/ArenaChallenge.h"

#include "arena/ArenaM.h"
#include "arena/ArenaPanel.h"
#include "battle/BattleM.h"
#include "formation/EmbattleM.h"
#include "formation/RuneRequests.h"
#include "formation/TeamBoard.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "network/ResumedEvent.h"
#include "player/PlayerM.h"
#include "uikit/UITopPanel.h"

namespace {

FightTeam teamOf(const ArenaPlayer& player) {
    FightTeam team{.name = player.name, .level = player.level, .power = player.power, .runes = player.runes};
    for (const ArenaHero& hero : player.team)
        team.fighters.push_back(
            {{.id = hero.id, .color = hero.color, .star = hero.star, .level = hero.level}, hero.place});
    return team;
}

}  // namespace

Value challengeOf(const ArenaPlayer& rival) {
    Value request{{"ToPlayerID", rival.received["ID"]}};
    for (const char* part : {"Rank", "THeroNum", "THeroLst", "FormtRune"}) request.set(part, rival.received[part]);
    return request;
}

void ArenaChallenge::onEnter() {
    UITopPanel::createMainMenu(root());
    onBack("Button_FightClose", [this] { leave(); });
    onTap(
        "Button_FightDoubtful", [] { MenuM::clickMenu(MenuM::eMenu_Emb); }, "");
    onTap("Button_Enter", [] {
        if (const ArenaPlayer* rival = ArenaM::getPlayerInfoByRank(ArenaM::getRankClick()))
            BattleM::request(msgid_P_CHALLENGE_REQ, challengeOf(*rival));
    });
    listen<RefreshArean>([this] { loadPK(); });
    listen<AskAgain>([this] { loadPK(); });  // the player may have reached a new level
    listen<ResumedEvent>([this](const ResumedEvent& resumed) {
        if (resumed.unanswered == msgid_P_CHALLENGE_REQ) leave();  // the fight may be over
    });
    loadPK();
    TeamBoard::swingIn(get("Panel_MyheroList"), get("Panel_EnheroList"));
}

void ArenaChallenge::leave() {
    left_();
    closePanel(*this);
}

void ArenaChallenge::loadPK() {
    ArenaPlayer own = ArenaM::getDataPlayer();
    own.name = PlayerM::getName();
    own.level = PlayerM::getPlayLevel();
    TeamBoard::show(*this, get("Panel_MyheroList"), teamOf(own));
    const ArenaPlayer* rival = ArenaM::getPlayerInfoByRank(ArenaM::getRankClick());
    TeamBoard::show(*this, get("Panel_EnheroList"), rival ? teamOf(*rival) : FightTeam{});
}
