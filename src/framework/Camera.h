#pragma once

#include "engine/Sprite.h"
#include "framework/Behavior.h"

#include <functional>

/// Looks at a part of a wide scene: glides, follows, shakes. What is put on its HUD stays where it is on screen.
/// Belongs on a node that stands at the screen's lower left corner.
class Camera : public Behavior {
public:
    void onAwake() override;
    void onExit() override;

    void setBackground(std::string_view picture, int z);
    void setHUD(std::unique_ptr<Node> widget);
    void removeHUD(Node& widget);

    /// The point of the scene that stands at the screen's lower left corner.
    Vec2 getCenterPos() const { return view_; }
    void setPos(Vec2 view);

    /// Glides to the right until the target's x is reached; what lies to the left counts as reached.
    void moveTo(Vec2 target, float speed, std::function<void()> done = {});
    void stopMoveTo(const std::function<void()>& done = {});
    void setDistanceWithTarget(Vec2 distance) { distance_ = distance; }
    void follow(Node& target);
    void stopFollow() { following_.end(); }

    /// Sideways, until it is stopped.
    void shake(float amplitude, double seconds);
    void stopShake() { shaking_.end(); }
    /// Up and down, so many times. A second one has to wait for the end of the first.
    void featureShake(int times);
    void stopFeatureShake();
    /// Pushes the scene towards one side and the player, and back after a second.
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
