#include "effects/CADrawHero.h"
#include "effects/CAFadeScale.h"
#include "effects/CAFlashingStars.h"
#include "effects/CALoadingBar.h"
#include "effects/CAObFlash.h"
#include "effects/CAObFlip.h"
#include "effects/CAObMovePos.h"
#include "effects/CAProgressUp.h"
#include "effects/EffectsTest.h"
#include "engine/Hand.h"

TEST_F(EffectsTest, ThingsPopInOneAfterAnother) {
    auto& first = scene().add<Node>();
    auto& second = scene().add<Node>();
    first.setVisible(false);
    second.setVisible(false);
    bool called = false;
    addComponent<CAFadeScale>(scene(), CAFadeScale::Param{.obList = {&first, [&] { called = true; }, &second},
                                                          .realSize = 2,
                                                          .unitBigScale = 3,
                                                          .scaleTime = 1,
                                                          .unitFadeTime = 0.5,
                                                          .unitReturnTime = 0.5});
    EXPECT_TRUE(first.visible());
    EXPECT_EQ(first.scale().x, 6);
    pass(0.5);
    frame();
    EXPECT_NEAR(first.scale().x, 1.6f, 0.1f) << "a little too small, before it comes back";
    EXPECT_TRUE(called);
    EXPECT_FALSE(second.visible()) << "a function takes a turn like a thing";
    pass(0.6);
    EXPECT_EQ(first.scale().x, 2);
    EXPECT_TRUE(second.visible());
    addComponentAs<CAFadeScale>(scene(), "Nothing", CAFadeScale::Param{});
}

TEST_F(EffectsTest, CardsChangeTheirFaceOnEdge) {
    auto& card = scene().add<Node>();
    float width = 0;
    addComponent<CAObFlip>(scene(), CAObFlip::Param{{&card}, 0.5, [&](Node& turning) { width = turning.scale().x; }});
    pass(0.6);
    EXPECT_FLOAT_EQ(width, 0.05f);
    EXPECT_EQ(card.scale().x, 1);
}

TEST_F(EffectsTest, FlashesAndStarsLeaveNothingBehind) {
    const std::size_t before = scene().children().size();
    for (const char* name : {"one", "two"})
        addComponentAs<CAObFlash>(scene(), name, CAObFlash::Param{.pos = {100, 100}, .unitNextTime = 0.1});
    addComponent<CAObMovePos>(scene(), std::vector<CAObMovePos::Flight>{{{0, 0}, {400, 300}}, {{9, 9}, {400, 300}}},
                              0.5);
    EXPECT_EQ(scene().children().size(), before + 4);
    pass(0.7);
    EXPECT_EQ(scene().children().size(), before);

    auto* flash = addComponentAs<CAObFlash>(scene(), "three", CAObFlash::Param{});
    flash->remove();
    EXPECT_EQ(scene().children().size(), before) << "a flash goes with its component";
}

TEST_F(EffectsTest, NewStarsLightUpFromTheLeft) {
    auto add = [&](float x) -> Node& {
        auto& star = scene().add<Node>();
        star.setX(x);
        return star;
    };
    Node &right = add(300), &left = add(100), &middle = add(200), &lights = scene().add<Node>();
    auto* row = addComponent<CAFlashingStars>(
        scene(), CAFlashingStars::Param{.obList = {&right, &left, &middle}, .starIdx = 2, .parent = lights});
    auto lit = [&] { return std::vector{left.visible(), middle.visible(), right.visible()}; };
    EXPECT_EQ(lit(), (std::vector{true, false, false}));
    pass(0.6);
    EXPECT_EQ(lit(), (std::vector{true, true, false}));
    row->remove();
    pass(1);
    EXPECT_EQ(lit(), (std::vector{true, true, false}));
    EXPECT_TRUE(lights.children().empty());
}

class ProgressTest : public EffectsTest {
protected:
    using Level = CAProgressUp::Level;

    CAProgressUp* fill(std::vector<Level> levels, std::optional<double> gain = {}, double skip = 0.1) {
        heard_.clear();
        ticks_ = 0;
        scene().removeChildren();
        bar_ = scene().add<Progress>();
        bar_->add<Label>().setName("NumValue");
        return addComponentAs<CAProgressUp>(
            scene(), std::to_string(++fills_),
            CAProgressUp::Param{*bar_, std::move(levels), gain, skip, [this](CAProgressUp::Event event) {
                                    constexpr const char* kNames[] = {"start ", "", "up ", "end "};
                                    heard_ += kNames[static_cast<int>(event)];
                                    ticks_ += event == CAProgressUp::Event::Loading;
                                }});
    }
    std::string text() const { return bar_->get<Label>("NumValue").text(); }

    Ref<Progress> bar_;
    std::string heard_;
    int ticks_ = 0, fills_ = 0;
};

TEST_F(ProgressTest, FillsLevelAfterLevel) {
    const std::vector<Level> three{{40, 100}, {0, 120}, {0, 140, 90, 12}};
    fill(three, 270);
    EXPECT_EQ(heard_, "start ");
    EXPECT_EQ(bar_->percent(), 40);
    pass(2);
    EXPECT_EQ(heard_, "start up up end ");
    EXPECT_EQ(text(), "90/140");
    EXPECT_EQ(scene().children().size(), 1U) << "only the bar is left";

    fill(three, 270)->stopProgress();
    pass(0.2);
    EXPECT_EQ(heard_, "start up up end ") << "what is skipped ends at once";
    EXPECT_EQ(text(), "90/140");

    fill({});
    EXPECT_EQ(heard_, "end ");

    fill({{0, 0, 0, 60}});
    EXPECT_EQ(bar_->percent(), 100) << "the highest level needs nothing more";

    fill(three, 270)->remove();
    pass(2);
    EXPECT_EQ(heard_, "start ");
}

TEST_F(ProgressTest, AHigherLevelFillsFaster) {
    struct Case {
        int level;
        std::optional<double> gain;
        int ticks;
    };
    for (auto [level, gain, ticks] : {Case{9, {}, 41}, {10, {}, 21}, {10, 19, 21}, {10, 25, 33}, {49, {}, 1}}) {
        fill({{0, 100, 40, level}}, gain);
        pass(2);
        EXPECT_EQ(ticks_, ticks) << "level " << level;
        EXPECT_EQ(text(), "40/100");
    }
}

TEST_F(EffectsTest, AChestOpensOnceUnlessItsScreenGoes) {
    int opened = 0;
    auto& place = scene().add<Node>();
    CADrawHero::openBox(place, [&] { ++opened; });
    pass(0.75);
    EXPECT_EQ(opened, 0);
    pass(0.2);
    EXPECT_EQ(opened, 1);
    CADrawHero::openBox(place, [&] { ++opened; });
    pass(0.4);
    place.remove();
    pass(1);
    EXPECT_EQ(opened, 1);
}

TEST_F(EffectsTest, ABarThatBeginsAnewShowsNoOldDigits) {
    auto& bar = *addComponent<CALoadingBar>(scene());
    const auto digits = [] {
        return std::ranges::count_if(hand::see("LoadingBar")->parent()->children(), &Node::visible) - 2;
    };
    const struct {
        int done, total, digits;
    } cases[] = {{0, 4, 1}, {4, 4, 3}, {1, 4, 2}, {0, 0, 1}, {1, 4, 2}, {1, 20, 1}};
    for (const auto& one : cases) {
        bar.nextResLoaded(one.done, one.total);
        EXPECT_EQ(digits(), one.digits) << one.done << " of " << one.total;
    }
}
