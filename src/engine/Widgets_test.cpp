/*
 * Plays with buttons, check boxes, sliders, scroll views and panels as a finger would, and checks
 * what they report and where they end up. The fixture puts named widgets into the current scene,
 * and simulated taps and drags then reach them by name or by point. Several tests are about
 * widgets working together: a slider inside a scroll view, a slider tied to one, and check boxes
 * in a group.
 */
#include "engine/Button.h"
#include "engine/CheckBox.h"
#include "engine/Panel.h"
#include "engine/RadioGroup.h"
#include "engine/ScrollView.h"
#include "engine/Slider.h"
#include "engine/StageTest.h"

namespace {

class WidgetTest : public StageTest {
protected:
    // The listener for all buttons is shared by the class and captures a test's local variables,
    // so it mustn't outlive the test.
    ~WidgetTest() override { Button::onAnyTap(nullptr); }

    // The scene owns the widget, so the reference holds until the widget or its scene is removed.
    template <class Widget>
    Widget& place(const char* name, Vec2 at, Size size) {
        Widget& made = scene().add<Widget>();
        made.setName(name);
        made.setPosition(at);
        made.setSize(size);
        return made;
    }
};

}  // namespace

TEST_F(WidgetTest, AButtonClicksFirstAndOnlyWhenItIsOn) {
    auto& button = place<Button>("button", {100, 100}, {100, 50});
    std::string heard;
    Button::onAnyTap([&](Button& one) { heard += "click " + one.name() + "; "; });
    button.onTap(owner, [&] { heard += "tap; "; });
    hand::tap("button");
    // A button that isn't bright still takes taps, unlike one that isn't enabled.
    button.setBright(false);
    hand::tap("button");
    EXPECT_EQ(heard, "click button; tap; click button; tap; ");
    button.setEnabled(false);
    hand::tap(Vec2{100, 100});
    EXPECT_EQ(heard, "click button; tap; click button; tap; ");
}

TEST_F(WidgetTest, AButtonMayCloseItsScreenInsideItsOwnTap) {
    auto& window = place<Panel>("window", {200, 200}, {200, 200});
    auto& button = window.add<Button>();
    button.setSize(100, 50);
    button.setPosition(100, 100);
    button.setCaption("Close");
    int later = 0;
    // The first listener removes the panel and with it the button whose listeners are just being
    // called. The second one must then be skipped, not called on something that is gone.
    button.onTap(owner, [&] { window.remove(); });
    button.onTap(owner, [&] { ++later; });
    hand::tap(Vec2{200, 200});
    EXPECT_EQ(hand::see("window"), nullptr);
    EXPECT_EQ(later, 0) << "what was removed isn't called any more";
}

TEST_F(WidgetTest, OneOfAGroupIsAlwaysOn) {
    RadioGroup tabs;
    for (int i = 0; i < 3; ++i)
        tabs.add(place<CheckBox>(std::to_string(i).c_str(), {100 + 100.0f * static_cast<float>(i), 100}, {80, 40}));
    std::vector<int> chosen;
    tabs.onChange(owner, [&](int index) { chosen.push_back(index); });
    EXPECT_EQ(tabs.selected(), -1);
    tabs.select(1);
    // Number 1 is on already. The tap neither turns it off nor reports a change, and select()
    // didn't report one either, so the list below holds only the 2.
    hand::tap("1");
    EXPECT_EQ(tabs.selected(), 1);
    hand::tap("2");
    EXPECT_EQ(tabs.selected(), 2);
    EXPECT_FALSE(dynamic_cast<CheckBox*>(hand::see("1"))->selected());
    EXPECT_EQ(chosen, std::vector{2});
}

TEST_F(WidgetTest, ASliderKeepsItsFingerInsideAScrollView) {
    auto& view = place<ScrollView>("view", {200, 200}, {400, 400});
    view.setDirection(ScrollView::Direction::Both);
    view.setInnerSize({800, 800});
    auto& slider = view.inner().add<Slider>();
    slider.setSize(200, 40);
    slider.setPosition(200, 600);
    int changes = 0;
    slider.onChange(owner, [&](float) { ++changes; });
    // A value set by code isn't reported; only the finger's changes are.
    slider.setPercent(10);
    EXPECT_EQ(changes, 0);
    const Vec2 left = slider.toWorld({0, 20});
    // The finger goes 150 units along a slider of 200, which is 75 percent. It also goes 60 up,
    // and the view, which could scroll both ways, must stay where it is.
    hand::drag(left, left + Vec2{150, 60});
    EXPECT_NEAR(slider.percent(), 75, 0.01);
    EXPECT_GT(changes, 3);
    EXPECT_EQ(view.offset(), Vec2());
}

TEST_F(WidgetTest, AScrollViewAndItsSliderGoTogether) {
    auto& view = place<ScrollView>("view", {200, 200}, {400, 400});
    view.setInnerSize({400, 1400});
    auto& slider = place<Slider>("slider", {420, 200}, {400, 40});
    slider.setRotation(90);
    view.setSlider(slider);
    // The content is 1400 high and the view 400, so there are 1000 units to scroll, and 250 of
    // them are 25 percent.
    view.setOffset({0, 250});
    EXPECT_FLOAT_EQ(slider.percent(), 25);

    // 300 of the slider's 400 units are 75 percent, or an offset of 750. The slider jumps there at
    // once, while the content needs some time. toWorld takes care of the slider's rotation.
    const Vec2 at = slider.toWorld({300, 20});
    touches::begin(at);
    hand::wait(0.05);
    EXPECT_FLOAT_EQ(slider.percent(), 75) << "it stays at the finger while the content comes";
    EXPECT_LT(view.offset().y, 700);
    hand::wait(0.1);
    EXPECT_FLOAT_EQ(view.offset().y, 750);
    touches::end(at);

    hand::drag({200, 200}, {200, 100}, 0.5);
    EXPECT_LT(slider.percent(), 70);
    EXPECT_TRUE(slider.visible());
    view.setInnerSize({400, 300});
    EXPECT_EQ(slider.percent(), 0);
    EXPECT_FALSE(slider.visible()) << "everything fits";
}

TEST_F(WidgetTest, PanelsKeepTheirInnerOrder) {
    auto& panel = place<Panel>("panel", {200, 200}, {200, 100});
    auto& first = panel.add<Panel>(Size{40, 20});
    auto& hidden = panel.add<Panel>(Size{500, 20});
    auto& last = panel.add<Panel>(Size{30, 30});
    hidden.setVisible(false);
    // The last panel begins at 10 + 40 + 5 = 55, since the hidden one takes neither room nor a
    // gap. Across the row it is centred: (100 - 30) / 2 = 35.
    panel.setOrder(Panel::Order::Row, 5, {10, 0, 0, 0});
    EXPECT_EQ(last.box(), (Rect{55, 35, 30, 30}));
    // A column is filled from the top: 100 - 10 - 20 - 5 - 30 = 35. With the first panel 40 high,
    // it is 15.
    panel.setOrder(Panel::Order::Column, 5, {10, 10, 0, 0});
    EXPECT_EQ(last.box(), (Rect{10, 35, 30, 30}));
    first.setSize(40, 40);
    hand::wait();
    EXPECT_EQ(last.box(), (Rect{10, 15, 30, 30}));
    panel.setOrder(Panel::Order::Relative);
    // The middle is put at the lower right corner, moved by the offset: (200 - 15, 0 + 15) = (185,
    // 15). So the box begins at (170, 0).
    panel.setRelative(last, {1, 0}, {-15, 15});
    EXPECT_EQ(last.box(), (Rect{170, 0, 30, 30}));
}
