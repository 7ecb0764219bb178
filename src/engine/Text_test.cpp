#include "base/Text.h"

#include "engine/Atlas.h"
#include "engine/Label.h"
#include "engine/LineBreaks.h"
#include "engine/OnStage.h"
#include "engine/RichText.h"

namespace {

/// The lines of a text whose characters are all 1 wide, with bars between them.
std::string broken(std::string_view text, float width, bool even = false) {
    std::vector<Unit> units;
    for (std::size_t at = 0; at < text.size();) units.push_back({nextCharacter(text, at), 1});
    std::vector<std::size_t> starts = even ? evenLineStarts(units, width) : lineStarts(units, width);
    std::string lines;
    for (std::size_t i = 0; i < units.size(); ++i) {
        for (std::size_t k = 1; k < starts.size(); ++k)
            if (starts[k] == i) lines += '|';
        lines += toUtf8(units[i].character);
    }
    return lines;
}

class Texts : public OnStage {
protected:
    Label& label(std::string text, TextStyle style = {}) {
        Label& made = scene().add<Label>(std::move(text), std::move(style));
        made.setAnchor(0, 0);
        return made;
    }
};

}  // namespace

TEST(LineBreaks, StandWherePeopleBreak) {
    struct Case {
        const char* text;
        float width;
        const char* lines;
    } cases[] = {
        {"one two three", 0, "one two three"},
        {"one two three", 7, "one two |three"},
        {"one two three", 4, "one |two |thre|e"},
        {"one  two", 3, "one  |two"},
        {"well-known", 7, "well-|known"},
        {"领取今天的奖励", 3, "领取今|天的|奖励"},
        {"领取奖励。\n走吧，英雄！", 4, "领取|奖励。\n|走吧，|英雄！"},
        {"领取奖励，走吧", 4, "领取奖|励，走吧"},
        {"他说：“走吧”！", 4, "他说：|“走|吧”！"},
        {"得到宝石（100个）", 5, "得到宝石|（100|个）"},
        {"英雄Level升级", 5, "英雄|Level|升级"},
        {"a\n\nb", 5, "a\n|\n|b"},
        {"，，，", 1, "，|，|，"},
    };
    for (auto& [text, width, lines] : cases) EXPECT_EQ(broken(text, width), lines) << "at " << width;

    const Case even[] = {
        {"the door is open now", 17, "the door is |open now"},
        {"the door is open now", 20, "the door is open now"},
        {"领取今天的奖励吧", 7, "领取今天|的奖励吧"},
        {"all is well\nthe door is open now", 17, "all is well\n|the door is |open now"},
        {"incomprehensible it is", 16, "incomprehensible |it is"},
        {"incomprehensible it is", 9, "incompreh|ensible |it is"},
    };
    for (auto& [text, width, lines] : even) EXPECT_EQ(broken(text, width, true), lines) << "at " << width;
}

TEST_F(Texts, KnowTheirSizeAtOnce) {
    Label& one = label("选择服务器");
    EXPECT_NEAR(one.size().width, 100, 0.01) << "a Han character is as wide as the font is large";
    const float line = one.size().height;
    EXPECT_NEAR(Label::measure("选择", {.size = 15}), 30, 0.01);
    EXPECT_NEAR(Label::measure("\uFEFF选\u200B择\u200E\r", {.size = 15}), 30, 0.01) << "some characters have no look";

    one.setWrap(60);
    EXPECT_EQ(one.lines(), 2);
    EXPECT_NEAR(one.size().width, 60, 0.01);
    one.setLineSpacing(5);
    EXPECT_NEAR(one.size().height, 2 * line + 5, 0.01);
    one.setText("");
    EXPECT_NEAR(one.size().height, line, 0.01) << "an empty text keeps its line";

    one.setText("选择服务器");
    one.setLineSpacing(0);
    one.setBox({50, line}, true);
    EXPECT_EQ(one.size(), (Size{50, line}));
    EXPECT_EQ(one.lines(), 1) << "shrunk instead of broken, as the box is one line high";
}

TEST_F(Texts, StandWhereTheyAreAligned) {
    struct Case {
        AlignX x;
        AlignY y;
        float seenX, seenY;
    } cases[] = {{AlignX::Left, AlignY::Top, 10, 90},
                 {AlignX::Center, AlignY::Center, 100, 50},
                 {AlignX::Right, AlignY::Bottom, 190, 10}};
    Label& one = label("田", {.size = 20, .bold = 4});  // bold enough to have no hole
    one.setBox({200, 100});
    for (auto& [x, y, seenX, seenY] : cases) {
        one.setAlign(x, y);
        const Png screen = core::screen();
        for (auto& other : cases) {
            const bool here = other.seenX == seenX;
            EXPECT_EQ(at(screen, other.seenX, other.seenY).r > 200, here) << seenX << " looked at " << other.seenX;
        }
    }
}

TEST_F(Texts, HaveAnOutlineThatKeepsItsColour) {
    Label& one = label("一", {.size = 100, .outline = 8, .outlineColor = {255, 0, 0, 255}});
    one.setColor({0, 0, 255, 255});
    const float middle = one.size().height / 2;
    float top = middle;
    const Png screen = core::screen();
    while (at(screen, 50, top).b > 128) ++top;
    EXPECT_EQ(at(screen, 50, top + 4), (Color{255, 0, 0, 255}));
    EXPECT_EQ(at(screen, 50, top + 12), (Color{0, 0, 0, 255}));
}

// More letters than the atlas keeps. What is on screen all the time must look as before.
TEST_F(Texts, StayWholeWhileTheAtlasIsFilledAnew) {
    Label& kept = label("永远在这里 always here", {.size = 30, .outline = 2});
    kept.setPosition(10, 10);
    frame();
    const Png before = core::screen();
    Label& passing = label("");
    passing.setPosition(10, 300);
    const int age = atlas::age();
    char32_t next = 0x4E00;
    while (atlas::age() < age + 2) {
        std::string text;
        for (int i = 0; i < 20; ++i) text += toUtf8(next++);
        passing.setStyle({.size = 140});
        passing.setText(text);
        frame();
    }
    passing.remove();
    frame();
    EXPECT_EQ(core::screen().pixels, before.pixels);
    EXPECT_LE(atlas::pages(), 3);
}

TEST_F(Texts, OfAWholeScreenAreOneDrawCall) {
    for (int i = 0; i < 200; ++i) {
        Label& one = label("英雄 Hero " + std::to_string(i), {.size = 12.0f + i % 5, .outline = i % 2 ? 1.5f : 0});
        one.setPosition(static_cast<float>(i % 8) * 115, static_cast<float>(i / 8) * 25);
    }
    frame();
    EXPECT_EQ(stage::drawCalls(), 1);
}

TEST_F(Texts, FlowWithPicturesAndNodes) {
    const std::vector<std::uint8_t> red(40 * 40 * 4, 255);
    RichText& rich = scene().add<RichText>(120.0f, 0.0f);
    auto button = std::make_unique<Node>();
    button->setSize(40, 40);
    Node& known = *button;
    rich.text("获得", {.size = 20}).text("宝石", {.size = 20}).node(std::move(button)).text("一个", {.size = 20});
    EXPECT_EQ(rich.lines(), 2);
    EXPECT_EQ(rich.plainText(), "获得宝石一个");
    const float line = TextStyle{}.size * 1.25f;
    EXPECT_NEAR(rich.size().height, 40 + line, 0.5);
    EXPECT_NEAR(known.box().x, 80, 0.01) << "after four characters";
    EXPECT_NEAR(known.box().top(), rich.size().height, 0.01);

    rich.setAlign(AlignX::Right);
    known.setSize(20, 20);
    rich.setWidth(0);
    EXPECT_EQ(rich.lines(), 1);
    EXPECT_NEAR(rich.size().width, 140, 0.01);

    std::unique_ptr<Node> copy = rich.clone();
    EXPECT_EQ(copy->size(), rich.size());
    ASSERT_EQ(copy->children().size(), 1u);
    EXPECT_EQ(copy->children()[0]->position(), known.position());
    rich.clear();
    EXPECT_TRUE(rich.children().empty());
}
