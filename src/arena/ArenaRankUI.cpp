#include "arena/ArenaRankUI.h"

#include "arena/ArenaM.h"
#include "arena/ArenaPanel.h"
#include "catalogue/HeroM.h"
#include "effects/cae.h"
#include "engine/Digits.h"
#include "engine/ListView.h"
#include "engine/Slider.h"
#include "framework/ResM.h"
#include "framework/functions.h"
#include "player/PlayerM.h"
#include "uikit/FriendDialog.h"
#include "uikit/Portrait.h"
#include "uikit/UICommModule.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kSeats = 5, kMedals = 3;
constexpr float kStarsApart = 10.5f;

/// Lets a curtain sway in the wind. It hangs on its outer edge.
void sway(Node& curtain, double seconds) {
    curtain.stopActions();
    curtain.run(sequence({scaleTo(seconds, 0.9f, 1).ease(Ease::SineInOut), scaleTo(seconds, 1).ease(Ease::SineInOut)})
                    .forever());
}

}  // namespace

void ArenaRankUI::onEnter() {
    onBack("Button_RankClose", [this] { closePanel(*this); });
    ListView& list = get<ListView>("Panel_RankSV");
    const std::vector<ArenaPlayer>& ranking = ArenaM::getRankData();
    list.fill(static_cast<int>(ranking.size()), [this, ranking](Node& row, int index) {
        createItem(row, index + 1, ranking[static_cast<std::size_t>(index)]);
    });
    list.setSlider(get<Slider>("Slider_rank"));
    createMyItem();
    Node& flag = get("Flag");
    flag.run(sequence({rotateTo(1.1, 5).ease(Ease::SineInOut), rotateTo(1.1, -4).ease(Ease::SineInOut)}).forever());
    cae::CreateRole(get("Fan"), "hoard_slime").setScale(0.8f);
}

/// Who has no captain or no team leaves his place empty.
void ArenaRankUI::createItem(Node& row, int place, const ArenaPlayer& player) {
    row.get("Content").setVisible(player.captain != 0 && !player.team.empty());
    if (!row.get("Content").visible()) return;
    const bool medal = place <= kMedals;
    row.get<Sprite>("Back").setPicture(res::picture(medal ? fmt::format("rank_new_fdbg_{}", place) : "rank_new_fdbg"));
    row.get("Curtain").setVisible(medal);
    if (medal) {
        row.get<Sprite>("Curtain").setPicture(res::picture(fmt::format("arena_curtain_{}", place)));
        sway(row.get("Curtain"), 1.3 + 0.2 * place);
    }
    constexpr const char* kBadges[] = {"arena_rankbg", "arena_stbg", "arena_ndbg", "arena_rdbg"};
    row.get<Sprite>("Badge").setPicture(res::picture(kBadges[medal ? place : 0]));
    row.get<Digits>("Place").setNumber(place);
    row.get("Place").setVisible(!medal);
    tell(row, player, player.power);
    onTap(row.get("Image_Head"), [this, id = player.id] {
        if (id != PlayerM::getPlayerId()) UICommModule::offerFriendship(*this, id);
    });
}

void ArenaRankUI::createMyItem() {
    Node& row = get("Panel_rankReward");
    const ArenaPlayer& me = ArenaM::getDataPlayer();
    row.setVisible(!me.team.empty());
    row.get<Label>("Rank").setText(captioned(getTips("str_ranking"), me.rank));
    tell(row, me, PlayerM::getCurPower());
}

void ArenaRankUI::tell(Node& row, const ArenaPlayer& player, int power) {
    showPortrait(row.get<Panel>("Image_Head"), player.captain);
    row.get<Label>("Name").setText(player.name);
    row.get<Label>("Level").setText(player.level);
    row.get<Label>("Wins").setText(captioned(getTips("rankwinnum"), player.wins));
    row.get<Label>("Power").setText(captioned(getTips("fighting_value"), power));
    showTeam(row, player);
}

void ArenaRankUI::showTeam(Node& row, const ArenaPlayer& player) {
    for (int seat = 1; seat <= kSeats; ++seat) {
        Node& place = row.get(fmt::format("Seat{}", seat));
        const bool taken = seat <= static_cast<int>(player.team.size());
        place.setVisible(taken);
        if (!taken) continue;
        const ArenaHero& hero = player.team[static_cast<std::size_t>(seat) - 1];
        if (auto* frame = place.find<Panel>("Portrait"))
            showPortrait(*frame, hero.id);
        else
            place.get<Sprite>("Head").setPicture(HeroM::getIconPath(hero.id));
        UICommModule::showStars(place.get("Star"), std::min(hero.star, HeroM::kMostStars), kStarsApart);
    }
}
