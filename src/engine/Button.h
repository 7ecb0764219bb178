#pragma once

#include "engine/Label.h"
#include "engine/Sprite.h"

/// A button with a picture for each state and a caption. When it is pressed, everything on it sinks; when it is off,
/// everything turns grey. A press that leaves the button and comes back still counts as a tap.
class Button : public Node {
public:
    Button();
    explicit Button(std::string_view normal, std::string_view pressed = {}, std::string_view disabled = {});

    /// Without a pressed picture the button gets a little darker when pressed. Without a disabled picture it turns grey
    /// when it is off. The first picture gives the button its size, unless one was set.
    void setPictures(std::string_view normal, std::string_view pressed = {}, std::string_view disabled = {});
    void setCaption(std::string text);
    /// The label in the middle of the button.
    Label& caption();
    /// Sets how many points the caption sinks when the button is pressed.
    void setSink(float points) { state_.sink = points; }
    /// Sets the size when pressed, such as 1.1 for a little larger. Use it for round buttons without a pressed picture.
    void setPressedScale(float scale) { state_.pressedScale = scale; }
    /// Makes the button grey, although it can still be tapped. Use it for features that aren't open yet, when a tap
    /// tells why.
    void setBright(bool bright);
    bool bright() const { return state_.bright; }

    void setEnabled(bool enabled) override;
    void setSize(Size size) override;
    using Node::setSize;

    /// Sets a function that is called at every tap on any button, before the button's own listeners. It plays the
    /// click.
    static void onAnyTap(std::function<void(Button&)> function);

protected:
    void touched(const Touch& touch) override;
    void visit(Renderer& renderer, const Paint& parent) override;
    std::unique_ptr<Node> blank() const override { return std::make_unique<Button>(); }
    void copy(const Node& from) override;

private:
    void showState();
    void arrange();

    /// All that a copy takes along.
    struct State {
        std::string pictures[3];
        float sink = 3, pressedScale = 1;
        bool bright = true, sized = false;
    } state_;
    Ref<Sprite> face_;
    Ref<Label> caption_;
    bool pressed_ = false;
};
