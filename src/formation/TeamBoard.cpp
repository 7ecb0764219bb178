#include "formation/TeamBoard.h"

#include "catalogue/RuneM.h"
#include "engine/Digits.h"
#include "engine/Sprite.h"
#include "formation/DMEmbattle.h"
#include "framework/ResM.h"
#include "framework/functions.h"
#include "uikit/HeroCard.h"

namespace {

constexpr float kFrom = 500, kRebound = 9;  // how far a board comes, and how far it bounces back
constexpr double kBack = 0.07;              // seconds

void showSeat(Behavior& screen, Node& seat, const FightTeam::Fighter* fighter, bool calls) {
    Node& hero = seat.get("Hero");
    hero.setVisible(fighter != nullptr);
    seat.get("Empty").setVisible(!fighter);
    seat.get<Sprite>("Empty").setPicture(res::common(calls ? "comm_seat_free" : "comm_seat_empty"));
    seat.get("Fallen").setVisible(fighter && fighter->fallen);
    if (!fighter) return;
    fillHeroCard(hero, fighter->look, "comm_seat_");
    hero.setGrey(fighter->fallen);
    hero.get<Label>("Level").setText(fmt::format("LV{}", fighter->look.level));
    UICommModule::explainHero(screen, hero, fighter->look);
}

/// Runes fill the open slots from the left, whichever slots they were loaded into.
void showRunes(Node& board, const std::vector<int>& runes, int level) {
    for (int slot = 1; slot <= DMEmbattle::kRuneSlots; ++slot) {
        const RuneM::SlotState state = RuneM::JudgeUnlock(slot, level);
        RewardEntry shown;
        if (!state.open)
            shown = {.kind = RewardEntry::Locked, .count = state.level};
        else if (slot <= static_cast<int>(runes.size()))
            shown = {.kind = RewardEntry::Rune, .id = runes[static_cast<std::size_t>(slot) - 1]};
        UICommModule::put(board.get(fmt::format("Rune{}", slot)), UICommModule::createImgByParams(shown));
    }
}

void clash(Node& board, float from) {
    const Vec2 place = board.position();
    board.setPosition(place + Vec2{from, 0});
    board.run(sequence({moveTo(TeamBoard::kMeet, place).ease(Ease::SineIn),
                        moveTo(kBack, place + Vec2{from > 0 ? kRebound : -kRebound, 0}).ease(Ease::SineOut),
                        moveTo(kBack, place).ease(Ease::SineIn)}));
}

}  // namespace

void TeamBoard::show(Behavior& screen, Node& board, const FightTeam& team) {
    board.get<Label>("Label_Name").setText(team.name);
    board.get<Label>("Label_Lv").setText(team.level > 0 ? fmt::format("LV{}", team.level) : "");
    board.get<Label>("Label_FightTip").setText(punctuated(getTips("fighting_value"), ':'));
    board.get<Digits>("Label_FightValue").setNumber(team.power);
    const bool calls = team.callsOthers && static_cast<int>(team.fighters.size()) < DMEmbattle::kMostHeroes;
    for (int place = 1; place <= DMEmbattle::kPlaces; ++place) {
        const auto fighter = std::ranges::find(team.fighters, place, &FightTeam::Fighter::place);
        showSeat(screen, board.get(fmt::format("Panel_Hero_{}", place)),
                 fighter == team.fighters.end() ? nullptr : &*fighter, calls);
    }
    showRunes(board, team.runes, team.level);
}

void TeamBoard::swingIn(Node& own, Node& rival) {
    clash(own, -kFrom);
    clash(rival, kFrom);
}
