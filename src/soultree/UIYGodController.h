#pragma once

#include "soultree/TreeFoes.h"

/// The player has chosen how hard his next foes at the Soul Tree shall be: 1 to 4.
struct YGodRefresh {
    int idx = 1;
};

/// The Soul Tree. The player lets foes gather under it, fights them with a line-up of its own, and lets others come
/// when he doesn't like them. Where something keeps him from that, he is offered what helps.
class UIYGodController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIYGod", "res/asset/yGodScene/uiYGod.json", {.touch = true}};
    void onEnter() override;
    void onUpdate(double seconds) override;

private:
    void writeCaptions();
    void wireButtons();
    void showTeam(const Value& opened);
    void refreshRefresh();
    void updateCD();

    void onMatch();
    void onRefresh();
    void refresh(int difficulty);
    void onChallenge();
    void onSub();
    void onAdd();
    void onAdjust();
    /// Asks a question, and does what the player agrees to while the screen is open.
    void ask(const std::string& question, void (UIYGodController::*then)());

    Ref<TreeFoes> foes_;
    bool matchTapped_ = false;
    int shownCD_ = -1;
    int skipping_ = 0;  // the question whether the player pays for the end of the rest
};
