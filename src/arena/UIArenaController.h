#pragma once

#include "arena/ArenaChallenge.h"
#include "framework/Behavior.h"

/// The arena: who the player is there, whom he may challenge, and how his last fights went. Rivals, rest and log are
/// components of their own, and so are the panels that open over the screen.
class UIArenaController : public Behavior {
public:
    static constexpr UIScreen kScreen{"uiArena", "res/asset/arenaScene/atlas/uiArena.json", {.touch = true}};
    void onAwake() override;
    void onEnter() override;

private:
    void ask();
    void wireButtons();
    void showOwn();
    void showSkillPoints();
    void showAttempts();
    void prepareFight();
    /// The chosen rival has moved on. Once the player knows, the arena begins anew.
    void startAnew();

    Ref<Node> bar_;
    Ref<ArenaChallenge> challenge_;
    bool asksLater_ = false;
};
