#pragma once

#include "bag/BagGrid.h"
#include "framework/Behavior.h"

#include <optional>

class UIBagDetail;

/// Shows everything that the player has on five pages, and beside them the thing that he taps.
class UIBagController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIBagTab", "res/asset/common/atlas/bag/uiBag.json", {.touch = true}};

    /// Takes the state that the bag has left with the menu when it led the player to a stronghold. He finds the page
    /// and the thing again from which he left.
    explicit UIBagController(const Value& state = {}) : state_(state) {}
    void onEnter() override;
    void onExit() override;

private:
    void showContents();
    void showPage(BagM::Page page);
    void showItem(int id, bool listOpen = false);
    void closeItem();
    void refresh();
    void showAnew();
    void gotoStronghold(int idx);

    Value state_;
    std::optional<BagGrid> grid_;
    std::optional<BagM::Page> page_;  // none until the contents have come
    int item_ = 0;
    Ref<UIBagDetail> detail_;
};
