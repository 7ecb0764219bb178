#include "settlement/UIArenaPlaybackController.h"

#include "battle/BattleM.h"
#include "catalogue/HeroM.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"

namespace {

constexpr int kPlaces = 6, kRows = 3;
/// The middle of a place in the formation. Those who stand in front are nearer to the other team.
Vec2 slotOf(bool ownSide, int place) {
    constexpr Vec2 kMiddle{480, 320};
    constexpr float kColumns[2][2] = {{160, 290}, {-170, -300}}, kY[kRows] = {80, -22, -124};
    return kMiddle + Vec2{kColumns[ownSide][(place - 1) / kRows], kY[(place - 1) % kRows]};
}

bool isDead(FighterId id) {
    const std::map<FighterId, int>& life = BattleM::loadFightOverData();
    const auto known = life.find(id);
    return known != life.end() && known->second <= 0;
}

}  // namespace

void UIArenaPlaybackController::onAwake() {
    onTap("Replay", [] { NotificationCenter::postEvent(ReplayCallBack{}); });
    onTap("Leave", [] { NotificationCenter::postEvent(ExitCallBack{}); });
    if (BattleM::record().waves.empty()) return;
    for (const bool ownSide : {true, false}) initPanel(BattleM::record().waves.back(), ownSide);
}

void UIArenaPlaybackController::initPanel(const BattleRecord::Wave& wave, bool ownSide) {
    const BattleRecord::Team& team = wave.team(ownSide);
    Node& header = get(ownSide ? "Own" : "Enemy");
    const bool won = BattleM::record().won() == ownSide;
    header.get<Sprite>("Title").setPicture(res::picture(won ? "comm_win_cn" : "comm_lose_cn"));
    header.get<Label>("DispName").setText(team.name);
    header.get<Label>("Level").setText(punctuated(getTips("team_level"), ':') + " " + std::to_string(team.level));
    header.get<Label>("Power").setText(punctuated(getTips("fighting_value"), ':') + " " + std::to_string(team.power));
    for (int place = 1; place <= kPlaces; ++place) {
        Sprite& ground = root().add<Sprite>(res::common("comm_fightbg"));
        ground.setPosition(slotOf(ownSide, place));
    }
    for (const BattleRecord::Fighter& fighter : team.fighters)
        createHeroPanel(slotOf(ownSide, fighter.place), fighter, isDead(fighterId(ownSide, fighter.place)));
}

void UIArenaPlaybackController::createHeroPanel(Vec2 slot, const BattleRecord::Fighter& fighter, bool dead) {
    constexpr int kMostStars = 5;
    constexpr float kStar = 15, kStarsY = 12;
    Node& card = root().attach(get("Card").clone());
    card.setPosition(slot);
    card.setVisible(true);
    card.get<Sprite>("Head").setPicture(HeroM::getIconPath(fighter.kind));
    card.get<Sprite>("Career").setPicture(res::common(HeroM::getCareerIDIcon(fighter.kind)));
    card.get<Label>("Level").setText(fighter.level);
    Label& name = card.get<Label>("Name");
    name.setText(HeroM::getDispName(fighter.kind, fighter.color));
    name.setColor(ccs::legible(HeroM::getLevelColor(fighter.color)));
    Node& face = card.get("Face");
    for (int i = 0; i < kMostStars; ++i) {
        Sprite& star = face.add<Sprite>(res::common(i < fighter.star ? "comm_stars" : "comm_starBack"));
        star.setSize(Size{kStar, kStar});
        star.setPosition(face.size().width / 2 + kStar * static_cast<float>(i - kMostStars / 2), kStarsY);
    }
    face.setGrey(dead);
    card.get("Dead").setVisible(dead);
}
