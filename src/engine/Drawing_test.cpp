#include "engine/Clip.h"
#include "engine/Label.h"
#include "engine/OnStage.h"
#include "engine/Progress.h"
#include "engine/Shape.h"

namespace {

constexpr Color Black{0, 0, 0, 255}, White{255, 255, 255, 255}, Red{255, 0, 0, 255}, Green{0, 255, 0, 255},
    Blue{0, 0, 255, 255};

class Drawing : public OnStage {
protected:
    /// A square of one colour around a point.
    Sprite& square(Node& parent, Vec2 middle, float side, Color color) {
        std::uint8_t pixel[] = {color.r, color.g, color.b, color.a};
        auto& made = parent.add<Sprite>(pictures::make(1, 1, pixel));
        made.setPosition(middle);
        made.setSize(side, side);
        return made;
    }
    void expectSeen(std::initializer_list<std::pair<Vec2, Color>> points) {
        const Png screen = core::screen();
        for (auto& [point, color] : points) {
            const Color is = at(screen, point.x, point.y);
            const int off = std::max({std::abs(is.r - color.r), std::abs(is.g - color.g), std::abs(is.b - color.b)});
            EXPECT_LE(off, 2) << "at " << point.x << ", " << point.y << " stands " << testing::PrintToString(is)
                              << " instead of " << testing::PrintToString(color);
        }
    }
};

}  // namespace

TEST_F(Drawing, OpacityTintGreynessAndLightReachDescendants) {
    auto& layer = scene().add<ColorLayer>(Color{0, 0, 100, 255});
    auto column = [&](float x) -> Node& {
        Node& parent = layer.add<Node>();
        parent.setPosition(x, 100);
        square(parent.add<Node>(), {0, 0}, 40, {200, 100, 50, 255});
        return parent;
    };
    column(100).setOpacity(128);
    column(200).setColor({128, 255, 255, 255});
    column(300).setGrey(true);
    column(400).setAdditive(true);
    Node& all = column(500);
    all.setAdditive(true);
    all.setOpacity(128);
    column(600).setVisible(false);
    expectSeen({{{100, 100}, {100, 50, 75, 255}},
                {{200, 100}, {100, 100, 50, 255}},
                {{300, 100}, {124, 124, 124, 255}},
                {{400, 100}, {200, 100, 150, 255}},
                {{500, 100}, {100, 50, 125, 255}},
                {{600, 100}, {0, 0, 100, 255}}});
    frame();
    EXPECT_EQ(stage::drawCalls(), 2) << "the large ground, and one batch for all that stands on it";
}

TEST_F(Drawing, PicturesThatAreShownSmallSkipNoPixels) {
    // Of four columns, one is white. At a tenth of its size the picture is as dark as all of them together.
    constexpr int kSide = 256;
    std::vector<std::uint8_t> pixels;
    for (int i = 0; i < kSide * kSide; ++i)
        for (int part = 0; part < 4; ++part) pixels.push_back(i % 4 == 0 || part == 3 ? 255 : 0);
    auto& sprite = scene().add<Sprite>(pictures::make(kSide, kSide, pixels.data()));
    sprite.setPosition(100, 100);
    sprite.setScale(0.1f);
    expectSeen({{{100, 100}, {64, 64, 64, 255}}, {{97, 103}, {64, 64, 64, 255}}});
}

TEST_F(Drawing, LettersThatAreNewTakeNoPicturesPlace) {
    // As many pictures as go into one batch with letters
    square(scene(), {100, 100}, 40, Red);
    square(scene(), {200, 100}, 40, Green);
    square(scene(), {300, 100}, 40, Blue);
    scene().add<Label>("new", TextStyle{.size = 20}).setPosition(500, 100);
    expectSeen({{{100, 100}, Red}, {{200, 100}, Green}, {{300, 100}, Blue}});
}

TEST_F(Drawing, ChildrenBelowZeroStandBehindTheirParent) {
    auto& parent = square(scene(), {100, 100}, 40, Red);
    square(parent, {20, 20}, 60, Blue).setZ(-1);
    expectSeen({{{100, 100}, Red}, {{75, 100}, Blue}});
}

TEST_F(Drawing, ClipsShowWhatTheyShould) {
    auto& window = scene().add<Clip>(Size{100, 100});
    window.setPosition(100, 100);
    window.setRotation(45);
    square(window, {50, 50}, 300, Red);
    auto& inner = window.add<Clip>(Size{100, 100});
    inner.setPosition(100, 100);
    square(inner, {50, 50}, 300, Green);

    auto& hole = scene().add<Clip>();
    hole.setPosition(400, 100);
    hole.setInverted(true);
    hole.mask<Shape>().polygon({{-50, -50}, {50, -50}, {0, 50}}, White);
    square(hole, {0, 0}, 160, Blue);
    auto& nested = hole.add<Clip>();
    nested.mask<Shape>().dot({-60, 0}, 15, White);
    square(nested, {0, 0}, 160, Green);

    std::uint8_t halves[] = {255, 255, 255, 255, 255, 255, 255, 60};
    auto& shaped = scene().add<Clip>();
    shaped.setPosition(700, 100);
    shaped.setOpacity(128);
    shaped.setAlphaThreshold(0.5f);
    shaped.mask<Sprite>(pictures::make(2, 1, halves)).setSize(100, 100);
    square(shaped, {0, 0}, 200, Red);

    expectSeen({{{100, 135}, Red},
                {{135, 100}, Green},  // the right corner, which both share
                {{60, 60}, Black},    // outside the turned box, inside the straight one
                {{400, 90}, Black},
                {{400, 170}, Blue},
                {{340, 100}, Green},
                {{360, 160}, Blue},
                {{670, 100}, {128, 0, 0, 255}},
                {{730, 100}, Black}});
    EXPECT_TRUE(hole.mask()) << "masks are children like others";
}

TEST_F(Drawing, PolygonsAreCutOutWithSmoothEdges) {
    scene().add<ColorLayer>(White);
    constexpr int kShade = 127;
    for (const bool inverted : {false, true}) {
        SCOPED_TRACE(inverted);
        auto& clip = scene().add<Clip>();
        clip.setPosition(200, 200);
        clip.setInverted(inverted);
        clip.mask<Shape>().polygon({{-50, -50}, {45, -50}, {55, 50}, {-50, 50}}, White);
        square(clip, {0, 0}, 200, Black).setOpacity(128);
        const Png screen = core::screen();
        int between = 0, before = inverted ? kShade : 255;
        for (float x = 299; x > 201; x -= 0.5f) {
            const int now = at(screen, x, 203).r;
            if (now > kShade + 5 && now < 250) ++between;
            EXPECT_GE(now, kShade - 1) << "drawn twice at " << x;
            EXPECT_TRUE(inverted ? now >= before : now <= before) << x;
            before = now;
        }
        EXPECT_GT(between, 0) << "a hard edge";
        EXPECT_NEAR(before, inverted ? 255 : kShade, 1);
        clip.remove();
    }
}

TEST_F(Drawing, BordersKeepTheirSizeAndPicturesRepeat) {
    // Three by three points, each its own brightness of red.
    std::uint8_t pixels[36];
    for (std::uint8_t i = 0; i < 9; ++i) {
        std::uint8_t pixel[] = {static_cast<std::uint8_t>(25 * (i + 1)), 0, 0, 255};
        std::copy_n(pixel, 4, pixels + i * 4);
    }
    const Picture picture = pictures::make(3, 3, pixels, 0.1f);  // 30 x 30 points
    auto& frame = scene().add<Sprite>(picture);
    frame.setAnchor(0, 0);
    frame.setSize(200, 100);
    frame.setSlice({10, 10, 10, 10});
    auto& tiles = scene().add<Sprite>(picture);
    tiles.setAnchor(0, 0);
    tiles.setPosition(300, 0);
    tiles.setSize(75, 30);
    tiles.setRepeat(true, {10, 0});
    auto& bar = scene().add<Progress>();
    bar.setPicture(picture);
    bar.setAnchor(0, 0);
    bar.setPosition(500, 0);
    bar.setSize(200, 30);
    bar.setSlice({10, 10, 10, 10});
    bar.setPercent(50);
    auto& part = scene().add<Sprite>(picture);
    part.setAnchor(0, 0);
    part.setPosition(400, 0);
    part.setPart({20, 0, 10, 20});
    EXPECT_EQ(part.size(), (Size{10, 20}));
    auto red = [](int i) { return Color{static_cast<std::uint8_t>(25 * i), 0, 0, 255}; };
    expectSeen({{{5, 5}, red(7)},
                {{195, 95}, red(3)},
                {{5, 95}, red(1)},
                {{305, 5}, red(9)},  // moved one to the right
                {{315, 5}, red(7)},
                {{345, 5}, red(7)},
                {{373, 25}, red(1)},
                {{380, 25}, Black},
                {{405, 5}, red(9)},
                {{405, 15}, red(6)},
                {{505, 15}, red(4)},
                {{595, 15}, red(6)},  // a bar ends with its border however far it has come
                {{605, 15}, Black}});
}

TEST_F(Drawing, ProgressFillsItsWay) {
    struct Case {
        Progress::Way way;
        float percent;
        Vec2 shown, hidden;
    } cases[] = {
        {Progress::Way::Right, 30, {-25, 0}, {-5, 0}},       {Progress::Way::Left, 30, {25, 0}, {5, 0}},
        {Progress::Way::Up, 30, {0, -25}, {0, -5}},          {Progress::Way::Down, 30, {0, 25}, {0, 5}},
        {Progress::Way::Clockwise, 30, {28, 0}, {5, -28}},   {Progress::Way::Counterclockwise, 30, {-28, 0}, {-5, -28}},
        {Progress::Way::Clockwise, 80, {-28, -3}, {-5, 28}}, {Progress::Way::Right, 100, {28, 0}, {60, 0}},
    };
    float x = 50;
    for (auto& one : cases) {
        std::uint8_t white[] = {255, 255, 255, 255};
        auto& bar = scene().add<Progress>();
        bar.setPicture(pictures::make(1, 1, white));
        bar.setSize(60, 60);
        bar.setPosition(x, 100);
        bar.setWay(one.way);
        bar.setPercent(one.percent);
        SCOPED_TRACE(x);
        expectSeen({{Vec2{x, 100} + one.shown, White}, {Vec2{x, 100} + one.hidden, Black}});
        x += 100;
    }
}

TEST_F(Drawing, HollowOutlinesStayHollow) {
    auto& shape = scene().add<Shape>();
    shape.polygon({{0, 0}, {100, 0}, {100, 100}, {50, 20}, {0, 100}}, Red, 6, Blue);
    shape.setPosition(200, 200);
    shape.setAnchor(0, 0);
    expectSeen({{{210, 230}, Red}, {{290, 230}, Red}, {{250, 260}, Black}, {{250, 200}, Blue}, {{250, 196}, Black}});
    EXPECT_TRUE(shape.covers({10, 30}));
    EXPECT_FALSE(shape.covers({50, 60}));
}

TEST_F(Drawing, ManyPicturesShareFewBatches) {
    for (int i = 0; i < 100; ++i) {
        static std::uint8_t pixel[] = {255, 255, 255, 255};
        static Picture pictures[] = {pictures::make(1, 1, pixel), pictures::make(1, 1, pixel),
                                     pictures::make(1, 1, pixel)};
        auto& row = scene().add<Clip>(Size{50, 50});
        row.setPosition(static_cast<float>(i * 9), 300);
        row.add<Sprite>(pictures[i % 3]).setSize(60, 60);
        row.add<Shape>().dot({5, 5}, 4, Red);
    }
    frame();
    EXPECT_EQ(stage::drawCalls(), 1);
}
