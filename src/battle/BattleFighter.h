#pragma once

#include "battle/BattleFigure.h"
#include "battle/BattleRecord.h"
#include "engine/Progress.h"

class Label;

/// A fighter with the bars over his head.
class BattleFighter : public BattleFigure {
public:
    /// The fighter can't be seen until `settle` has told his place.
    BattleFighter(Node& ground, FighterId id, const std::string& figure, int model);

    FighterId id() const { return id_; }
    int model() const { return model_; }

    /// Gives the fighter the life, anger and immunity with which he begins a wave.
    void begin(const BattleRecord::Fighter& fighter);
    /// Puts him on the place where he stands during the wave, and lets him fade in.
    void settle(Vec2 home, int z, float scale);
    Vec2 home() const { return home_; }
    bool isHome() const { return position() == home_; }
    /// Takes the place where he stands now as his own, when the ground has moved below him.
    void stayHere() { home_ = position(); }
    /// The fighter's own place in the order in which fighters are drawn.
    int ownZ() const { return z_; }
    /// Where numbers and words appear over him, as a point of the ground.
    Vec2 overHead() const;
    /// What his bars, the arrows over them and his head cover, as boxes on the ground.
    Rect bars() const;
    Rect arrows() const;
    Rect head() const;
    /// Says how many arrows stand side by side over his bars.
    void setArrows(int count) { arrows_ = count; }

    void showLife(int life, int fullLife);
    void showAnger(int anger);
    int lifeLeft() const { return life_; }
    void hideBars() { bars_->setVisible(false); }

private:
    void turned() override;
    Rect onGround(const Rect& own) const;

    const FighterId id_;
    const int model_;
    Vec2 home_;
    int z_ = 3, life_ = 0, arrows_ = 0;

    Ref<Node> bars_, angerFrame_, rage_;
    Ref<Progress> lifeBar_, angerBar_;
    Ref<Label> lifeText_;
    WornLight immunity_;
};
