#pragma once

#include "engine/ListView.h"
#include "formation/DMEmbattle.h"
#include "formation/SideTabs.h"

/// All heroes of the player, or those of one career.
class EmbSelectionBar : public Behavior {
public:
    /// The function hears which hero was tapped.
    explicit EmbSelectionBar(std::function<void(int heroId)> tapped = {}) : tapped_(std::move(tapped)) {}
    void onEnter() override;

    /// Shows anew whether a hero stands in the line-up.
    void upDateHero(int heroId);
    /// A guide that points at a hero keeps the list from moving.
    void heroListTouchEnabled(bool enabled);

private:
    void screening(int tab);
    void showHero(Node& cell, const EmbHeroRecord& hero);
    /// The index of the first hero in the list who is like that, or -1.
    int find(const std::function<bool(const EmbHeroRecord&)>& wanted) const;
    /// Where the guide points: the first hero who can join.
    std::optional<Vec2> getHeroPosValue();

    const std::function<void(int)> tapped_;
    SideTabs tabs_;
    std::vector<const EmbHeroRecord*> shown_;
};
