#pragma once

#include "engine/Label.h"
#include "engine/Sprite.h"

/// A picture for each state, and a caption that sinks with it. Presses that leave it and come back still
/// count.
class Button : public Node {
public:
    Button() = default;
    explicit Button(std::string_view normal, std::string_view pressed = {}, std::string_view disabled = {});

    /// Without a pressed picture it darkens a little; without a disabled one it turns grey.
    void setPictures(std::string_view normal, std::string_view pressed = {}, std::string_view disabled = {});
    void setCaption(std::string text);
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

    /// Heard before any button's own listeners: the game plays its click there.
    static void onAnyTap(std::function<void(Button&)> function);

protected:
    void touched(const Touch& touch) override;
    std::unique_ptr<Node> blank() const override;
    void copy(const Node& from) override;

private:
    void showState();

    std::string pictures_[3];
    Sprite* face_ = nullptr;
    Label* caption_ = nullptr;
    float sink_ = 3, pressedScale_ = 1;
    bool pressed_ = false, bright_ = true;
};

/// A box that is on or off.
class CheckBox : public Node {
public:
    CheckBox() = default;
    CheckBox(std::string_view box, std::string_view mark);

    void setPictures(std::string_view box, std::string_view mark);
    bool selected() const { return selected_; }
    /// Tells nobody; only a tap does.
    void setSelected(bool selected);
    Handle onChange(Owner& owner, std::function<void(bool selected)> function);

protected:
    void touched(const Touch& touch) override;
    std::unique_ptr<Node> blank() const override;
    void copy(const Node& from) override;

private:
    void showState();

    std::string pictures_[2];
    Sprite* box_ = nullptr;
    Sprite* mark_ = nullptr;
    bool selected_ = false;
    Listeners<bool> changed_;
};

/// Check boxes of which one is on. Tabs are such a group too.
class RadioGroup : public Owner {
public:
    void add(CheckBox& box);
    void select(CheckBox& box);
    void select(std::size_t index);
    /// -1 when none is on.
    int selected() const;
    Handle onChange(Owner& owner, std::function<void(int index)> function);

private:
    std::vector<Ref<CheckBox>> boxes_;
    Listeners<int> changed_;
};

/// A knob on a bar, 0 to 100.
class Slider : public Node {
public:
    Slider() = default;
    Slider(std::string_view bar, std::string_view filling, std::string_view knob);

    void setPictures(std::string_view bar, std::string_view filling, std::string_view knob);
    float percent() const { return percent_; }
    void setPercent(float percent);
    Handle onChange(Owner& owner, std::function<void(float percent)> function);

    void setSize(Size size) override;
    using Node::setSize;

protected:
    void touched(const Touch& touch) override;
    std::unique_ptr<Node> blank() const override;
    void copy(const Node& from) override;

private:
    void showState();

    std::string pictures_[3];
    Sprite* bar_ = nullptr;
    class Progress* filling_ = nullptr;
    Sprite* knob_ = nullptr;
    float percent_ = 0;
    Listeners<float> changed_;
};
