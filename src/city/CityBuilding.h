#pragma once

#include "engine/Sprite.h"

/// A building on the planet: its figure, the plate with its name, and a lock as long as it is closed. Its place is its
/// middle, and its head points away from the planet's.
class CityBuilding : public Node {
public:
    /// The id of the table `buildopenprop`, the place on the planet, and that of the plate above it.
    CityBuilding(int buildId, Vec2 place, float plate);

    int buildId() const { return buildId_; }
    /// The angle at which it stands on the planet, clockwise from the top.
    float angle() const { return rotation(); }

    /// Shows that the finger is on it: an open building grows.
    void setPressed(bool pressed);
    /// Tells when a closed building opens.
    std::string openingTime() const;
    /// Takes off the lock.
    void unlock();
    /// Shows or hides the red dot beside the name.
    void setMark(bool shown);

private:
    void addPlate(float above);
    void addLock();

    const int buildId_;
    Node* figure_ = nullptr;
    Sprite* plate_ = nullptr;
    Ref<Node> closed_, lock_;
};
