#pragma once

#include "framework/Behavior.h"
#include "network/NetController.h"

class UISmithyController;
class Vein;
struct HeroEquip;
struct SmithyHero;

/// The panel in which a piece is strengthened: the piece now and after the next level, and what that takes.
class SmIntensifyBar : public Behavior {
public:
    explicit SmIntensifyBar(UISmithyController& screen) : screen_(screen) {}
    void onEnter() override;

private:
    void clearIntensifyPanel();
    void upDatePanel();
    void showHighest();
    void showMaterials();
    void showPrice();
    void showAttributes();
    void strengthen();
    void onStrengthened(const Reply& reply);
    void celebrate();
    void showGain();
    Node& slot(int material) const;

    UISmithyController& screen_;
    SmithyHero* hero_ = nullptr;
    HeroEquip* equip_ = nullptr;
    int struck_ = 0;            // the piece that was strengthened last
    std::vector<Vein*> veins_;  // to the piece: from its present state, the coins, and the three materials
};
