#pragma once

#include "effects/cae.h"
#include "framework/Behavior.h"
#include "tutorial/StateParam.h"

#include <functional>
#include <optional>
#include <string>

/// Points at a control: everything else is dark and takes no touches. It follows the control, waits while the control
/// is still on its way, and makes room when another window lies over it. It is a component of the running scene, which
/// has one at most.
class UIGGArrow : public Behavior {
public:
    struct Pointer {
        StateParam param;
        cae::Side direction = cae::Side::Above;
        int shape = 1;                 // of the bright place: a circle, a square or a rectangle
        bool hand = false;             // a hand that shows a drag, instead of an arrow
        std::string strText = {};      // stands beside the arrow
        std::function<void()> func{};  // called at any touch, of which then none reaches the control
        std::function<void()> lost{};  // called when the control doesn't come
    };

    /// Gives the component of the running scene, and adds it if the scene has none.
    static UIGGArrow& onScene();
    /// The path of the picture that gives a bright place its shape.
    static std::string maskOf(int shape);
    /// Whether a finger would reach the control now.
    static bool canBeTouched(const StateParam& param);

    void point(Pointer pointer);
    void clearArrowChild();
    /// The place that lets touches through, while an arrow or a hand is shown.
    std::optional<Rect> window() const { return window_; }

    void onUpdate(double seconds) override;
    void onExit() override { clearArrowChild(); }

private:
    struct Place {
        Vec2 at, to;
        Size size;
        bool operator==(const Place&) const = default;
    };
    enum class Sight { Free, Covered, Missing };

    Sight look(Place& place) const;
    void draw(const Place& place);
    void hide();
    void holdTouches(bool hold);

    std::optional<Pointer> pointer_;
    Place last_;  // where the control stood in the frame before
    std::optional<Rect> window_;
    Ref<Node> plane_;
    Handle held_;
    double missing_ = 0, covered_ = 0;  // seconds
};
