#pragma once

#include "battle/BattleDials.h"
#include "catalogue/RuneM.h"
#include "framework/Behavior.h"

#include <memory>

/// The controls and counters over a fight: speed, skip, the round, the elements of the player's side, and who acts.
class BattleUI : public Behavior {
public:
    void onEnter() override;

    void setVisible(bool visible) { hud_->setVisible(visible); }
    void showDials(const BattleRecord::Wave& wave);
    void hideDials();
    void setCurAttacker(FighterId who);
    void updateRoundPanel(int round);

    Node& getRuneElementSlot(RuneElementID element) const;
    void setRuneElementNum(RuneElementID element, int count);
    /// Where elements lie until the player picks them up.
    Node& getRuneElementPanel() const { return hud_->get("ElementDrops"); }
    /// The place of a rune, 1 to 4, at the upper edge.
    Node& getRuneSlot(bool own, int place) const;
    Node& getRunePanelIcon() const { return hud_->get("RuneIcons"); }

private:
    void showSpeed();
    void addDebugRow();

    Ref<Node> hud_;
    std::unique_ptr<BattleDials> dials_;
};
