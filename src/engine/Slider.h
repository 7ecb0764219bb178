#pragma once

#include "engine/Sprite.h"

class Progress;

/// A knob that a finger moves along a bar, from 0 to 100. When the finger catches the knob at its edge, that stays
/// under the finger. A touch beside the knob brings its middle there. Inside a scroll view the slider keeps a drag that
/// begins on it.
class Slider : public Node {
public:
    Slider();
    Slider(std::string_view bar, std::string_view filling, std::string_view knob);

    void setPictures(std::string_view bar, std::string_view filling, std::string_view knob);
    float percent() const { return state_.percent; }
    /// Moves the knob without calling `onChange`, which hears fingers only.
    void setPercent(float percent);
    Handle onChange(Owner& owner, std::function<void(float percent)> function);

    void setSize(Size size) override;
    using Node::setSize;
    /// At the ends of the bar half of the knob stands out, and can be touched there, too.
    bool hit(Vec2 world) const override;

protected:
    void touched(const Touch& touch) override;
    bool takesOver(const Touch&) override { return true; }
    std::unique_ptr<Node> blank() const override { return std::make_unique<Slider>(); }
    void copy(const Node& from) override;

private:
    void arrange();

    /// All that a copy takes along.
    struct State {
        float percent = 0;
        bool sized = false;
    } state_;
    Ref<Sprite> bar_, knob_;
    Ref<Progress> filling_;
    float grip_ = 0;  // from the finger to the middle of the knob
    Listeners<float> changed_;
};
