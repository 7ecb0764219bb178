#pragma once

#include "city/CityBuilding.h"

#include <vector>

/// The little planet with its buildings. Only its upper part shows. It turns within bounds, and the sky behind it and
/// the toadstools before it turn along.
class CityPlanet : public Node {
public:
    CityPlanet();

    /// The planet's angle in degrees, clockwise.
    float turned() const;
    void turnTo(float degrees);
    void turnBy(float degrees) { turnTo(turned() + degrees); }
    /// Turns a building as close to the top as the bounds allow.
    void turnTo(const CityBuilding& building) { turnTo(-building.angle()); }

    CityBuilding* find(int buildId) const;
    CityBuilding* find(std::string_view menuId) const;
    /// The building under the finger, or nothing.
    CityBuilding* at(Vec2 world) const;

    /// The round ground, on which figures stand. Its middle is that of the planet.
    Node& ground() const { return *ground_; }

private:
    Node *near_, *ground_, *far_;
    std::vector<CityBuilding*> buildings_;
};
