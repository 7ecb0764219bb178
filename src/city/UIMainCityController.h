#pragma once

#include "framework/Behavior.h"

class CityBuilding;
class CityCaptain;
class CityPlanet;

/// The main city: a planet that turns under the finger, with the buildings that lead to the game's features.
class UIMainCityController : public Behavior {
public:
    void onAwake() override;
    void onEnter() override;
    void onUpdate(double seconds) override;

    /// Turns the planet to the building that holds a feature, and puts the captain there. The finger turns the planet
    /// only if `mayDrag` says so.
    void jumpToCullPos(int funcId, bool mayDrag);
    /// The captain walks to the top of the planet. That is how he answers each touch that ends.
    void heroMove();
    /// The building of that id, or nothing when it doesn't stand on the planet.
    CityBuilding* find(int buildId) const;
    /// The round ground of the planet, on which figures stand.
    Node& ground() const;

private:
    void follow(const Touch& touch);
    void release(const Touch& touch);
    void open(const CityBuilding& building);
    /// Tells when a closed building opens, in a bubble that stays until the player has read it.
    void tellOpeningTime(const CityBuilding& building);
    /// The captain goes to the building that the player entered last, and the planet turns there. Without one, both
    /// stand as they stood when the city was left.
    void setPos();
    void unlockBuiding(int buildId);
    void showMarker();

    CityPlanet* planet_ = nullptr;
    CityCaptain* captain_ = nullptr;
    bool held_ = false;                // a finger is down
    CityBuilding* touched_ = nullptr;  // where it went down
    Node* marker_ = nullptr;           // at the edge of the screen, when the captain isn't on it
    Ref<Node> bubble_;
};
