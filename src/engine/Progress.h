#pragma once

#include "engine/Sprite.h"

/// A picture that shows as far as something has come: a loading bar, a life bar, a cool-down dial. A bar whose picture
/// has unstretched borders ends with them, other pictures are cut off.
class Progress : public Sprite {
public:
    enum class Way { Right, Left, Up, Down, Clockwise, Counterclockwise };

    Progress() = default;
    explicit Progress(std::string_view picture, Way way = Way::Right);

    float percent() const { return state_.percent; }
    /// 0 to 100.
    void setPercent(float percent);
    void setWay(Way way) { state_.way = way; }

protected:
    void draw(Renderer& renderer, const Paint& paint) override;
    std::unique_ptr<Node> blank() const override { return std::make_unique<Progress>(); }
    void copy(const Node& from) override;

private:
    /// All that a copy takes along.
    struct State {
        float percent = 100;
        Way way = Way::Right;
    } state_;
};

/// Lets a Progress go to another percentage.
Action progressTo(double seconds, float percent);
