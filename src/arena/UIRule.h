#pragma once

#include "framework/Behavior.h"

class ListView;

/// The rules of the arena: what the player's rank earns him tonight, his best rank, the rules themselves, and what
/// every other rank earns.
class UIRule : public Behavior {
public:
    static constexpr const char *kPanel = "Panel_Look", *kLayout = "res/asset/arenaScene/atlas/uiArenaRule.json";
    void onEnter() override;

private:
    void loadToday(ListView& view);
    void loadTxtRule(ListView& view);
    void loadRewardList(ListView& view);
};
