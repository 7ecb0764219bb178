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
    void setSink(float points) { sink_ = points; }
    /// Grows to this when pressed, for round buttons without a pressed picture.
    void setPressedScale(float scale) { pressedScale_ = scale; }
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

    std::string pictures_[3];
    Ref<Sprite> face_;
    Ref<Label> caption_;
    float sink_ = 3, pressedScale_ = 1;
    bool pressed_ = false, bright_ = true, sized_ = false;
};

/// A box that is on or off.
class CheckBox : public Node {
public:
    CheckBox();
    CheckBox(std::string_view box, std::string_view mark);

    /// The mark lies on the middle of the box while it is on.
    void setPictures(std::string_view box, std::string_view mark);
    bool selected() const { return selected_; }
    /// Tells nobody; only a tap does.
    void setSelected(bool selected);
    Handle onChange(Owner& owner, std::function<void(bool selected)> function);

    void setSize(Size size) override;
    using Node::setSize;

protected:
    void touched(const Touch& touch) override;
    std::unique_ptr<Node> blank() const override;
    void copy(const Node& from) override;

private:
    friend class RadioGroup;
    void arrange();

    Ref<Sprite> box_, mark_;
    bool selected_ = false, inGroup_ = false, sized_ = false;
    Listeners<bool> changed_;
};

/// Check boxes of which one is on. Tabs are such a group too.
class RadioGroup : public Owner {
public:
    void add(CheckBox& box);
    /// Tells nobody; only a tap does.
    void select(CheckBox& box);
    void select(std::size_t index);
    /// -1 when none is on.
    int selected() const;
    Handle onChange(Owner& owner, std::function<void(int index)> function);

private:
    std::vector<Ref<CheckBox>> boxes_;
    Listeners<int> changed_;
};

/// A knob on a bar, 0 to 100. A drag that begins on it stays with it, also inside a scroll view.
class Slider : public Node {
public:
    Slider();
    Slider(std::string_view bar, std::string_view filling, std::string_view knob);

    void setPictures(std::string_view bar, std::string_view filling, std::string_view knob);
    float percent() const { return percent_; }
    /// Tells nobody; only a finger does.
    void setPercent(float percent);
    Handle onChange(Owner& owner, std::function<void(float percent)> function);

    void setSize(Size size) override;
    using Node::setSize;

protected:
    void touched(const Touch& touch) override;
    bool takesOver(const Touch&) override { return true; }
    std::unique_ptr<Node> blank() const override;
    void copy(const Node& from) override;

private:
    void arrange();

    Ref<Sprite> bar_, knob_;
    Ref<class Progress> filling_;
    float percent_ = 0;
    bool sized_ = false;
    Listeners<float> changed_;
};
