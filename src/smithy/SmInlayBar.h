#pragma once

#include "framework/Behavior.h"
#include "network/NetController.h"

class UISmithyController;
class Vein;
struct HeroEquip;

/// The panel in which gems are set into a piece. Each full hole feeds the piece through a vein of light.
class SmInlayBar : public Behavior {
public:
    explicit SmInlayBar(UISmithyController& screen) : screen_(screen) {}
    void onEnter() override;

private:
    void clearInlayPanel();
    void upDatePanel();
    void showGem(int hole, int gem);
    void touchHole(int hole);
    void onInlaid(const Reply& reply);
    std::string tell(const char* change, int gem, int powerBefore) const;
    void playInlayAnimation(int hole, int gem);
    Node& holeAt(int hole) const;

    UISmithyController& screen_;
    HeroEquip* equip_ = nullptr;
    int powerBefore_ = 0;       // the player's power when he touched the hole
    std::vector<Vein*> veins_;  // by hole, from 0
    Handle touchLock_;
};
