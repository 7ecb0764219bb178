#pragma once

#include "engine/Skeleton.h"
#include "framework/Behavior.h"

/// The chosen hero, alive on his stage, with his name, stars and career.
class HeroShow : public Behavior {
public:
    void onEnter() override;

    /// Hides the figure while a celebration shows him, or brings him back.
    void setFigureVisible(bool visible);
    /// Lets the hero strike once, as one does with a new sword.
    void cheer();

private:
    void showHero();
    void load(const std::string& name);
    void stand();

    std::string strCurHeroName_;  // whose figure stands there, or is being loaded
    Ref<Skeleton> animationHero_;
};
