#pragma once

#include "effects/Rise.h"
#include "effects/cae.h"
#include "framework/Behavior.h"

#include <array>
#include <functional>
#include <string>
#include <vector>

/// What the celebrations of a hero's advance and of a new star share: the screen darkens, the hero steps to the middle
/// before a circle of light, something gathers in him, and then a title and his new values appear. A tap ends it.
class HeroGrowth : public Behavior {
public:
    struct Hero {
        std::string rolename;
        std::array<Rise, 5> props;
        int gradeBefore, gradeAfter;
        std::function<void()> func;
    };

    explicit HeroGrowth(Hero hero) : hero_(std::move(hero)) {}
    void onAwake() override;

    /// Reads the pictures of both celebrations in the background, so that they begin at once. The hero screen calls it.
    static void readAhead(Owner& screen);

protected:
    /// Lets something gather in the hero until the flash, and shows the title. What it gives fades out at the end. All
    /// places are counted from the middle of the screen.
    virtual std::vector<Ref<Node>> celebrate(Node& middle, Skeleton& hero) = 0;
    virtual float topRow() const = 0;
    /// Takes the circle away at the end.
    virtual Action leaveCircle() const = 0;

private:
    void showRows();
    void leave();

    Hero hero_;
    bool leaving_ = false;
    Ref<Node> middle_, circle_, figure_;
    std::vector<Ref<Node>> fading_, rows_;
};

/// The name of whatever covers a screen to celebrate.
inline constexpr const char* kCelebration = "Celebration";

/// Covers a screen with a celebration, above everything on it.
template <class Celebration, class Told>
void coverWith(Node& screen, const Told& told) {
    constexpr int kAbove = 9999;
    Node& panel = screen.add<Node>();
    panel.setName(kCelebration);
    panel.setSize(screen.size());
    panel.setAnchor(0, 0);
    panel.setZ(kAbove);
    panel.setTouchable(true);
    addComponentAs<Celebration>(panel, "HeroGrowth", told);
}
