#include "arena/ArenaChallenge.h"

#include "arena/ArenaM.h"
#include "arena/ArenaPanel.h"
#include "battle/BattleM.h"
#include "catalogue/HeroM.h"
#include "catalogue/RuneM.h"
#include "engine/Digits.h"
#include "engine/Panel.h"
#include "formation/EmbattleM.h"
#include "formation/RuneRequests.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"
#include "uikit/UICommModule.h"
#include "uikit/UITopPanel.h"

#include <algorithm>

namespace {

constexpr int kPlaces = 6, kRows = 3, kRuneSlots = 4, kMostStars = 5, kBestGrade = 5;
constexpr float kStar = 17;
constexpr double kSwing = 0.4;

/// The middle of a place. Those who stand in front are nearer to the other team.
Vec2 placeOf(int place, bool own) {
    constexpr float kColumns[2][2] = {{605.5f, 828.5f}, {354.5f, 131.5f}}, kTop = 413, kApart = 94;
    return {kColumns[own][(place - 1) / kRows], kTop - kApart * static_cast<float>((place - 1) % kRows)};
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
    listen<UpdateArenaRune>([this] { loadPK(); });
    loadPK();
    swingIn();
}

void ArenaChallenge::leave() {
    left_();
    closePanel(*this);
}

void ArenaChallenge::loadPK() {
    for (const Ref<Node>& card : cards_)
        if (card) card->remove();
    cards_.clear();
    ArenaPlayer own = ArenaM::getDataPlayer();
    own.name = PlayerM::getName();
    own.level = PlayerM::getPlayLevel();
    showTeam(own, true);
    const ArenaPlayer* rival = ArenaM::getPlayerInfoByRank(ArenaM::getRankClick());
    showTeam(rival ? *rival : ArenaPlayer{}, false);
}

void ArenaChallenge::showTeam(const ArenaPlayer& player, bool own) {
    Node& side = get(own ? "Panel_MyheroList" : "Panel_EnheroList");
    side.get<Label>("Label_Name").setText(player.name);
    side.get<Label>("Label_Lv").setText(player.level > 0 ? fmt::format("LV{}", player.level) : "");
    side.get<Digits>("Power").setNumber(player.power);
    for (const ArenaHero& hero : player.team)
        if (hero.place >= 1 && hero.place <= kPlaces) createFightHero(hero, own);
    showRune(own ? "PlayerRunePanel" : "EnemyRunePanel", player.runes, player.level);
}

void ArenaChallenge::createFightHero(const ArenaHero& hero, bool own) {
    Node& side = get(own ? "Panel_MyheroList" : "Panel_EnheroList");
    Node& card = side.attach(get(own ? "OwnCard" : "RivalCard").clone());
    card.setName(fmt::format("Panel_Hero_{}", hero.place));
    card.setPosition(placeOf(hero.place, own));
    card.setVisible(true);
    cards_.emplace_back(card);
    const int grade = std::clamp(HeroM::getLevelParam(hero.color).grade, 1, kBestGrade);
    card.get<Sprite>("Back").setPicture(res::picture(fmt::format("arena_card_{}", grade)));
    card.get<Sprite>("Image_HeroHead").setPicture(HeroM::getIconPath(hero.id));
    card.get<Sprite>("Image_skill").setPicture(res::common(HeroM::getCareerIDIcon(hero.id)));
    card.get<Label>("Label_HeroLv").setText(fmt::format("LV{}", hero.level));
    Label& name = card.get<Label>("Label_heroname");
    name.setText(HeroM::getDispName(hero.id, hero.color));
    name.setColor(ccs::legible(HeroM::getLevelColor(hero.color)));
    for (int i = 0; i < kMostStars; ++i) {
        Sprite& star = card.get("Panel_Star").add<Sprite>(res::common(i < hero.star ? "comm_stars" : "comm_starBack"));
        star.setSize(Size{kStar, kStar});
        star.setPosition(kStar * (static_cast<float>(i) + 0.5f), kStar / 2);
    }
}

/// Runes fill the open slots from the left, whichever slots they were loaded into.
void ArenaChallenge::showRune(const char* panel, const std::vector<int>& runes, int level) {
    for (int slot = 1; slot <= kRuneSlots; ++slot) {
        Node& place = get(panel).get(fmt::format("Rune{}", slot));
        const bool open = RuneM::JudgeUnlock(slot, level).open, filled = slot <= static_cast<int>(runes.size());
        UICommModule::put(
            place, std::make_unique<Sprite>(!open    ? res::common("comm_runeLock")
                                            : filled ? ResM::getRuneIconPath(runes[static_cast<std::size_t>(slot) - 1])
                                                     : res::common("comm_runeEmpty")));
    }
}

/// The boards swing in from both sides, and bounce off each other.
void ArenaChallenge::swingIn() {
    for (const auto& [side, from] : {std::pair{"Panel_MyheroList", -480.0f}, {"Panel_EnheroList", 480.0f}}) {
        Node& board = get(side);
        const Vec2 place = board.position();
        board.setPosition(place + Vec2{from, 0});
        board.run(moveTo(kSwing, place).ease(Ease::BounceOut));
    }
}
