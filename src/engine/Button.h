#pragma once

#include "engine/Label.h"
#include "engine/Sprite.h"

/// A picture for each state, and a caption that sinks and turns grey with all else that lies on it. Presses that
/// leave it and come back still count.
class Button : public Node {
public:
    Button();
    explicit Button(std::string_view normal, std::string_view pressed = {}, std::string_view disabled = {});

    /// Without a pressed picture it darkens a little; without a disabled one it turns grey. It is as large as
    /// the first one until a size is set.
    void setPictures(std::string_view normal, std::string_view pressed = {}, std::string_view disabled = {});
    void setCaption(std::string text);
    /// In the middle of the button.
    Label& caption();
    /// Points that the caption sinks by when pressed.
    void setSink(float points) { state_.sink = points; }
    /// Grows to this when pressed, for round buttons without a pressed picture.
    void setPressedScale(float scale) { state_.pressedScale = scale; }
    /// Grey, but it still takes touches: for what isn't open yet and says so.
    void setBright(bool bright);

    void setEnabled(bool enabled) override;
    void setSize(Size size) override;
    using Node::setSize;

    /// Heard before any button's own listeners.
    static void onAnyTap(std::function<void(Button&)> function);

protected:
    void touched(const Touch& touch) override;
    void visit(Renderer& renderer, const Paint& parent) override;
    std::unique_ptr<Node> blank() const override;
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
