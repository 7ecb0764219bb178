#pragma once

#include "engine/Node.h"

/// The captain of the player's heroes, who walks along the planet's road. The node is a layer over the planet's ground
/// that turns with it; its own angle is the captain's place on the planet, clockwise from the top.
class CityCaptain : public Node {
public:
    explicit CityCaptain(Size ground);

    int hero() const { return hero_; }
    /// Puts another hero in the captain's place. He looks where the last one looked.
    void setHero(int heroId);

    void standAt(float angle);
    /// Walks to the place that is on top of the planet when it stands at that angle. Gives the angle of that place.
    float walkToTop(float planetTurn);

    /// The middle of the figure on the screen.
    Vec2 onScreen() const;

private:
    void play(const char* movement);
    void endWalk();

    int hero_ = 0;
    Ref<Node> figure_;
    bool looksLeft_ = false;
    Owner walking_;
};
