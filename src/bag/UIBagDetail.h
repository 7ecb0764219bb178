#pragma once

#include "catalogue/ItemM.h"
#include "framework/Behavior.h"

#include <functional>

/// Tells what a thing in the bag is, and offers what can be done with it: to sell it, to open it, to see what it holds
/// or where it is found. It stands in the bag on a node of its own.
class UIBagDetail : public Behavior {
public:
    static constexpr const char* kLayout = "res/asset/common/atlas/bag/uiBagDetail.json";

    struct Answers {
        std::function<void()> closed;       // the player has done with it; the panel is to be removed
        std::function<void(int idx)> jump;  // he wants to go to a stronghold
    };
    explicit UIBagDetail(int id = 0, Answers answers = {}) : id_(id), answers_(std::move(answers)) {}
    void onEnter() override;

    void slideIn();
    /// Slides the second panel over the grid: what the box holds, or who wears the thing and where it is found.
    void openList();
    void hideList();

private:
    void showList(bool open);
    void showButtons();
    void showEquipment();
    void showChips();
    void showGoods();
    void showPrice();
    void showContent();
    void showSources(const std::vector<ItemM::ItemSource>& sources);

    int id_;
    Answers answers_;
};
