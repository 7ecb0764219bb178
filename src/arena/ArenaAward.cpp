#include "arena/ArenaAward.h"

#include "arena/ArenaPanel.h"
#include "engine/Label.h"
#include "framework/functions.h"

void ArenaAward::onEnter() {
    get<Label>("Label_RewardContent").setText(getTips("rank_veryday_reward", {reward_.rank}));
    get<Label>("Label_arena_coin").setText(reward_.coins);
    get<Label>("Label_arena_gold").setText(reward_.diamonds);
    onBack("Btn_Confirm", [this] { closePanel(*this); });
}
