#pragma once

#include "engine/Sprite.h"

/// A picture that shows as far as something has come: a loading bar, a life bar, a cool-down dial. A bar whose picture
/// has unstretched borders ends with them, other pictures are cut off.
class Progress : public Sprite {
public:
    enum class Way { Right, Left, Up, Down, Clockwise, Counterclockwise };

    Progress() = default;
    explicit Progress(std::string_view picture, Way way = Way::Right);

    float percent() const { return percent_; }
    /// 0 to 100.
    void setPercent(float percent);
    void setWay(Way way) { way_ = way; }

protected:
    void draw(Renderer& renderer, const Paint& paint) override;
    std::unique_ptr<Node> blank() const override;
    void copy(const Node& from) override;

private:
    float percent_ = 100;
    Way way_ = Way::Right;
};

/// Runs the percentage of a Progress to another one.
Action progressTo(double seconds, float percent);
