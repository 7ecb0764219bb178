#pragma once

#include "engine/Sprite.h"
#include "framework/Behavior.h"

#include <functional>

/// Shows a part of a wide scene, and glides, follows or shakes. What lies on its HUD keeps its place on the screen. It
/// is added to the node that holds the scene, which has to stand at the screen's lower left corner. No screen uses it
/// today.
class Camera : public Behavior {
public:
    void onAwake() override;
    void onExit() override;

    void setBackground(std::string_view picture, int z);
    void setHUD(std::unique_ptr<Node> widget);
    void removeHUD(Node& widget);

    /// Gives the point of the scene that is seen at the screen's lower left corner.
    Vec2 getCenterPos() const { return view_; }
    void setPos(Vec2 view);

    /// Glides to the right until it reaches the target's x. A target to the left counts as reached at once.
    void moveTo(Vec2 target, float speed, std::function<void()> done = {});
    void stopMoveTo(const std::function<void()>& done = {});
    void setDistanceWithTarget(Vec2 distance) { distance_ = distance; }
    void follow(Node& target);
    void stopFollow() { following_.end(); }

    /// Shakes the scene sideways until `stopShake`.
    void shake(float amplitude, double seconds);
    void stopShake() { shaking_.end(); }
    /// Rocks the scene up and down so many times. Does nothing while it is rocking already.
    void featureShake(int times);
    void stopFeatureShake();
    /// Pushes the scene to one side and nearer to the player, and back after a second.
    void zoom(bool toTheRight);

private:
    void rock(double seconds);

    Vec2 view_, distance_;
    Ref<Sprite> background_;
    Ref<Node> hud_;
    Handle moving_, following_, shaking_, rocking_, zooming_, nearing_;
    Vec2 rockedFrom_;
    int rocksLeft_ = 0;
    bool rising_ = true;
};
