#include "engine/EditBox.h"

#include "engine/Device.h"
#include "engine/OnStage.h"
#include "engine/Touch.h"

namespace {

using Key = EditBox::Key;

class Typing : public OnStage {
protected:
    EditBox& box(float y = 100) {
        EditBox& made = scene().add<EditBox>(Size{200, 40});
        made.setAnchor(0, 0);
        made.setPosition(100, y);
        return made;
    }
    void tap(Vec2 at) {
        touches::begin(at);
        touches::end(at);
    }
};

}  // namespace

TEST_F(Typing, TakesWhatTheBoxAllows) {
    struct Case {
        const char* what;
        int longest;
        bool numeric;
        const char* typed;
        const char* text;
    } cases[] = {
        {"anything", 0, false, "青龙 Dragon\n\x01", "青龙 Dragon"},
        {"characters count, not bytes", 4, false, "青龙白虎朱雀", "青龙白虎"},
        {"only digits", 3, true, "1a2,345", "123"},
        {"nothing that has no look", 0, false, "青\u200B龙\u202E\uFEFF", "青龙"},
        {"nothing that the font lacks", 0, false, "青\U0001F600龙", "青龙"},
    };
    for (auto& [what, longest, numeric, typed, text] : cases) {
        SCOPED_TRACE(what);
        EditBox& one = box();
        one.setLongest(longest);
        one.setNumeric(numeric);
        one.setFocus(true);
        EditBox::type(typed);
        EXPECT_EQ(one.text(), text);
        one.remove();
        EditBox::type("nobody listens");
    }
}

TEST_F(Typing, EditsWithKeysMarksAndClipboard) {
    EditBox& one = box();
    std::string heard;
    one.onChange(one, [&](const std::string& text) { heard = text; });
    one.setText("青龙白虎");
    EXPECT_EQ(heard, "") << "only typing is told";
    one.setFocus(true);
    EditBox::press(Key::Home);
    EditBox::press(Key::Right);
    EditBox::press(Key::Right, true);
    EditBox::type("凤");
    EXPECT_EQ(one.text(), "青凤白虎");
    EditBox::press(Key::Delete);
    EditBox::press(Key::Backspace);
    EXPECT_EQ(heard, "青虎");
    EditBox::press(Key::SelectAll);
    EditBox::press(Key::Cut);
    EXPECT_EQ(one.text(), "");
    EditBox::press(Key::Paste);
    EditBox::press(Key::Paste);
    EXPECT_EQ(one.text(), "青虎青虎");
    device::copy("");
    EditBox::press(Key::SelectAll);
    EditBox::press(Key::Paste);
    EXPECT_EQ(one.text(), "青虎青虎") << "pasting nothing takes nothing away";

    one.setPassword(true);
    device::copy("before");
    EditBox::press(Key::SelectAll);
    EditBox::press(Key::Copy);
    EXPECT_EQ(device::clipboard(), "before") << "a password stays in its box";
}

TEST_F(Typing, WaitsForTheInputMethod) {
    EditBox& one = box();
    one.setFocus(true);
    EditBox::type("青");
    EditBox::compose("long");
    EditBox::press(Key::Backspace);
    EXPECT_EQ(one.text(), "青") << "the key was meant for what is being composed";
    EditBox::type("龙");
    EditBox::press(Key::Backspace);
    EXPECT_EQ(one.text(), "青");

    one.setText("青龙白虎");
    one.setLongest(3);
    EditBox::press(Key::Home);
    for (int i = 0; i < 2; ++i) EditBox::press(Key::Right, true);
    EditBox::compose("feng");
    tap({200, 120});
    EditBox::type("凤凰");
    EXPECT_EQ(one.text(), "凤白虎") << "it takes the place of what was marked, as far as there is room";
}

TEST_F(Typing, GoesWhereOneTaps) {
    EditBox &first = box(300), &second = box(100);
    std::string heard;
    for (auto* one : {&first, &second}) {
        one->onFocus(*one, [&heard, name = one == &first ? 1 : 2](bool focused) {
            heard += fmt::format("{}{} ", focused ? "in " : "out ", name);
        });
    }
    first.setText("青龙白虎");
    tap({132, 320});  // between the first two characters
    EditBox::type("小");
    EXPECT_EQ(first.text(), "青小龙白虎");
    tap({150, 120});
    EditBox::type("x");
    EXPECT_EQ(second.text(), "x");
    EditBox::press(Key::Tab);
    EXPECT_TRUE(first.focused());
    tap({700, 500});
    EXPECT_EQ(heard, "in 1 out 1 in 2 out 2 in 1 out 1 ");
    first.setFocus(true);
    first.remove();
    frame();
    EditBox::type("gone");
}

TEST_F(Typing, KeepsWhatIsMarkedWithTheFocusUntilTheNextTap) {
    EditBox& one = box();
    one.onFocus(one, [](bool focused) {
        if (focused) EditBox::press(Key::SelectAll);
    });
    one.setText("青龙白虎");
    const Vec2 behindFirst{132, 120};
    tap(behindFirst);
    EditBox::press(Key::Copy);
    EXPECT_EQ(device::clipboard(), "青龙白虎");
    tap(behindFirst);
    EditBox::type("小");
    EXPECT_EQ(one.text(), "青小龙白虎");
}

TEST_F(Typing, KeepsTheCursorInSightOfALongText) {
    EditBox& one = box();
    one.setFocus(true);
    auto cursor = [&] {
        frame();
        const Png screen = core::screen();
        float x = 0;
        while (x < 960 && at(screen, x, 120).r < 200) ++x;
        return x;
    };
    for (int i = 0; i < 30; ++i) EditBox::type("　");  // as wide as a Han character, and not to be seen
    EXPECT_NEAR(cursor(), 290, 2);
    EditBox::press(Key::Home);
    EXPECT_NEAR(cursor(), 110, 2);

    one.setText(std::string(200, '-'));
    frame();
    const Png screen = core::screen();
    for (float y = 100; y < 140; ++y) EXPECT_EQ(at(screen, 305, y), (Color{0, 0, 0, 255})) << "it runs out of the box";
}
