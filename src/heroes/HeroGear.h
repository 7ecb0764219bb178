#pragma once

#include "heroes/DMRole.h"
#include "heroes/UIRoleController.h"

/// The six wear slots of the chosen hero: what he wears, could wear, could have composed, or where it is found.
class HeroGear : public Behavior {
public:
    explicit HeroGear(UIRoleController& screen) : screen_(screen) {}
    void onEnter() override;

    /// Opens the information about a slot, 1 to 6, with what can be done about it.
    void onClickEquipSlotHandle(int slot);
    void emptySlots();

private:
    void onUpdatePanelEquipBar();
    void showSlot(int number);
    void answered(const DMRole::Slot& slot, UICommModule::EquipAnswer answer);
    void dressed(const Reply& reply);
    void composed(const Reply& reply);
    void showTips(const std::string& text);
    void endEffects();

    UIRoleController& screen_;
    HeroEquip piece_;  // that the player is busy with
    int slot_ = 0;     // in which it belongs
    Ref<Node> mounting_, tip_;
};
