#pragma once

#include "campaign/Strongholds.h"
#include "framework/Behavior.h"

#include <vector>

/// A page of the map: one chapter with its strongholds, the road between them, and its chests. What moves on it is its
/// own, and ends with it.
class MapLayout : public Behavior {
public:
    /// `cell` is what a stronghold is made from. `guided` says that a guide marks the map already.
    explicit MapLayout(int chapter = 0, Ref<Node> cell = {}, bool guided = false)
        : chapter_(chapter), cell_(std::move(cell)), guided_(guided) {}
    void onEnter() override;

    /// Adds the next stronghold. True when the page is complete.
    bool graduallyAddTexture();
    /// Takes the page's own arrow away, because a guide marks the map now.
    void leaveToGuide();

private:
    /// How far the player has come in this chapter.
    struct Reach {
        int open = 0;       // strongholds that can be played
        int passed = 0;     // places that lie behind him
        bool last = false;  // no later chapter is open
    };
    void starNumShow();
    void chestsShow();
    void addStronghold(int place);
    void showLook(Node& cell, int place);
    void showStars(Node& cell, int place);
    void showMarks(Node& cell, int place);
    void flashStars(std::vector<Node*> stars, int first);
    void adjustPath(Vec2 from, Vec2 to, const char* dots);
    void onCellBtnTouch(int place);

    const int chapter_;
    const Ref<Node> cell_;
    bool guided_;
    Ref<Node> arrow_;
    Reach reach_;
    int drawn_ = 0;  // strongholds so far
};
