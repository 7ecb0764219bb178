#pragma once

#include "framework/Behavior.h"
#include "network/NetController.h"
#include "player/RewardEntry.h"

#include <optional>

class UISmithyController;
class Vein;

/// The panel in which gems are fused: three to five of one kind into a better one, or gem powder into any gem.
class SmFuseBar : public Behavior {
public:
    explicit SmFuseBar(UISmithyController& screen) : screen_(screen) {}
    void onEnter() override;

    /// Fills the list of the kinds of gems.
    void initPanel();
    /// Shows anew what the player holds, and refills the board with the chosen gem.
    void upDatepane();
    /// Shows anew what the player holds, and leaves the gems on the board as far as he still has them.
    void showAnew();
    /// Lets the list of kinds scroll, or holds it still while a guide points into it.
    void GemTypeListTouchEnabled(bool enabled);

private:
    void chooseType(int type, Node& row);
    void listGems();
    void pick(int gem);
    void fill(int count);
    void touchSeat(int seat);
    void clearBoard();
    void drawBoard();
    void drawTarget();
    void press();
    void onFused(const Reply& reply);
    void celebrate(int fused, const std::vector<RewardEntry>& gotBack);
    Node& seatAt(int seat) const;

    UISmithyController& screen_;
    int type_ = 0;                   // the attribute that gems of the chosen kind raise; 0 for gem powder and for none
    int gem_ = 0, target_ = 0;       // picked, and what it becomes; 0 for none, the target of gem powder as well
    int filled_ = 0;                 // places that hold a gem: the first ones
    std::optional<int> chance_ = 0;  // in percent; nothing while a kind is chosen, but no gem
    std::vector<Vein*> veins_;       // from each place to the one before it, and from the last one into the middle
};
