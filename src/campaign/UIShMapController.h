#pragma once

#include "campaign/Strongholds.h"
#include "framework/Behavior.h"

#include <vector>

class MapLayout;

/// The campaign's map: a page for each open chapter, and a tab for each type.
class UIShMapController : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UIStrongholdMap", "res/asset/journeyScene/json/StrongholdMap.json", {.touch = true}};
    void onAwake() override;
    void onEnter() override;
    void onUpdate(double seconds) override;

    /// In which order the pages of so many chapters are filled: the shown one first, then its neighbours outward, the
    /// earlier one of each pair first.
    static std::vector<int> countTextureLst(int shown, int chapters);

private:
    void showLocks();
    /// Breaks the lock of a type that the team's new level opens.
    void showLock(const char* badge, int building, bool newLevel);
    void breakLock(Node& badge);
    void reportToGuides();
    /// Draws all open chapters, and turns to one of them.
    void showPages(int shown);
    void hideFarPages();
    void showType();
    void showChapter();
    void turn(int way);
    void tellNextChapter();

    std::vector<Ref<MapLayout>> pages_;  // by chapter
    std::vector<int> waiting_;           // chapters whose strongholds are still to be drawn
    int chapter_ = 0;                    // 0 while none is open
    int presses_ = 0;                    // of the arrows, in the running moment
    bool guided_ = false;                // a guide marks the map itself
};
