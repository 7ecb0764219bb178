#pragma once

#include "framework/Behavior.h"

class EditBox;

/// What lies over the boss's lobby: his life or when he comes, the player's part in the war and his money, what he says
/// to the others, and the ways to the panels. It also decides whether he can fight at once.
class UIBossController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIBoss", "res/asset/bossScene/uiBoss.json"};
    void onAwake() override;
    void onEnter() override;

private:
    void refresh();
    void refreshBoss();
    void refreshPlayer();
    void refreshMoney();
    void showComing();
    void say();
    void prepareFight();
    void leave();
};
