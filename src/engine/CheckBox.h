#pragma once

#include "engine/Sprite.h"

/// A box that a tap switches on or off.
class CheckBox : public Node {
public:
    CheckBox();
    CheckBox(std::string_view box, std::string_view mark);

    /// Sets the picture of the box, and the picture that lies on it while the box is on.
    void setPictures(std::string_view box, std::string_view mark);
    bool selected() const { return state_.selected; }
    /// Switches the box without calling `onChange`, which hears taps only.
    void setSelected(bool selected);
    Handle onChange(Owner& owner, std::function<void(bool selected)> function);

    void setSize(Size size) override;
    using Node::setSize;

protected:
    void touched(const Touch& touch) override;
    std::unique_ptr<Node> blank() const override { return std::make_unique<CheckBox>(); }
    void copy(const Node& from) override;

private:
    friend class RadioGroup;
    void arrange();

    /// All that a copy takes along.
    struct State {
        bool selected = false, sized = false;
    } state_;
    Ref<Sprite> box_, mark_;
    bool inGroup_ = false;
    Listeners<bool> changed_;
};
