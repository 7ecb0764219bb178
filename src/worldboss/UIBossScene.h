#pragma once

#include "engine/Touch.h"
#include "framework/Behavior.h"

/// The lobby before the boss's lair: a wide field that follows the finger, with a trader at its left end and the boss
/// at its right one. A tap sends the player there. The field stands as soon as the server has told who is there.
class UIBossScene : public Behavior {
public:
    /// Adds the figures that the field always shows to what the scene loads.
    static void prepare();

    void onAwake() override;
    void onEnter() override;

private:
    void letCrumbsDrift(Node& sky);
    /// Asks the server for the lobby. Unless the player waits for that, he can go on tapping.
    void ask(bool wait = true);
    void initScene();
    void createMerchant();
    void createBoss();
    void createPortalEffect();
    /// Lets the boss fall as soon as the server has told of his death.
    void refreshBoss();
    void fall();
    void hitGround();

    void takeTouches(Node& thing);
    void onTouch(const Touch& touch);
    void onTapped(Vec2 at);
    void scrollBg(float by);
    void openMerchant();

    Ref<Node> field_;  // what stands on the ground, and the ground
    Ref<Node> merchant_, boss_, portalBack_, portalFront_;
    int bossId_ = 0;  // whom `boss_` shows
    bool pressesMerchant_ = false;
    int fromCity_ = 0;  // told to the server once
    bool comesFromFight_ = false;
    Handle falling_;  // runs until the boss has fallen and is gone
};
