#include "base/Log.h"
#include "engine/Button.h"
#include "engine/CheckBox.h"
#include "engine/Panel.h"
#include "engine/StageTest.h"

#include <SDL.h>

namespace {

/// A stage on which everything writes down what it hears.
class TouchTest : public StageTest {
protected:
    ~TouchTest() override { touches::setEnabled(true); }

    /// 100 x 100 around the point.
    Node& square(Node& parent, const std::string& name, Vec2 at = {200, 200}) {
        Panel& made = parent.add<Panel>(Size{100, 100});
        made.setName(name);
        made.setPosition(at);
        made.onTouch(owner, [this, name](const Touch& touch) {
            const char* words[] = {"began", "moved", "ended", "cancelled"};
            heard += name + ' ' + words[static_cast<int>(touch.phase)] + (touch.inside ? "; " : " outside; ");
        });
        made.onTap(owner, [this, name] { heard += name + " tapped; "; });
        return made;
    }

    std::string take() { return std::exchange(heard, {}); }
    /// Who gets a tap there.
    std::string tapped(Vec2 at = {200, 200}) {
        hand::tap(at);
        const std::string all = take();
        return all.substr(0, all.find(' '));
    }

    std::string heard;
};

}  // namespace

TEST_F(TouchTest, LowerPrioritiesComeFirstAndAmongEqualsTheLayerOpenedLast) {
    square(stage::overlay(), "overlay");
    square(scene(), "scene");
    square(scene().add<TouchLayer>(0), "early");
    square(scene().add<TouchLayer>(0), "late");
    square(scene().add<TouchLayer>(-201), "dialog");
    square(scene().add<TouchLayer>(5), "background");
    for (const std::string next : {"dialog", "overlay", "late", "early", "scene", "background"}) {
        EXPECT_EQ(tapped(), next);
        hand::see(next)->remove();
        hand::wait(0.5);
    }
    EXPECT_EQ(tapped(), "");
}

TEST_F(TouchTest, OnlyASwallowingLayerThatIsSeenStopsWhatItsWidgetsDidNotTake) {
    square(scene(), "below");
    auto& layer = scene().add<TouchLayer>(-1, false);
    square(layer, "button", {500, 500});
    EXPECT_EQ(tapped(), "below");
    layer.setSwallow(true);
    EXPECT_EQ(tapped(), "");
    EXPECT_EQ(tapped({500, 500}), "button");
    layer.setVisible(false);
    EXPECT_EQ(tapped(), "below");
    layer.setVisible(true);
    layer.setPriority(1);
    EXPECT_EQ(tapped(), "below");
}

TEST_F(TouchTest, WhoeverClaimsTheBeginningHearsTheWholeGesture) {
    square(scene(), "left", {200, 200});
    square(scene(), "right", {400, 200});
    hand::drag({200, 200}, {400, 200}, 0.01);
    EXPECT_EQ(take(), "left began; left moved outside; left ended outside; ");
    hand::tap({200, 200});
    EXPECT_EQ(take(), "left began; left ended; left tapped; ");
}

TEST_F(TouchTest, AGestureSurvivesANewParentAndEndsWithItsNode) {
    Node& moved = square(scene(), "moved");
    Node& shelf = scene().add<Node>();
    shelf.setPosition(100, 0);
    touches::begin({200, 200});
    moved.moveInto(shelf);
    touches::move({300, 200});
    EXPECT_EQ(take(), "moved began; moved moved; ");
    moved.remove();
    touches::end({300, 200});
    EXPECT_EQ(take(), "");
}

TEST_F(TouchTest, TheSecondOfTwoFastTapsOnlyFindsWhatTheFirstWasMeantFor) {
    const Vec2 near{215, 190};
    square(scene(), "buy");
    Node& window = scene().add<TouchLayer>(-1);
    square(window, "close").onTap(owner, [&] { window.remove(); });
    EXPECT_EQ(tapped(), "close");
    EXPECT_EQ(tapped(near), "");
    hand::wait(0.5);
    EXPECT_EQ(tapped(near), "buy");

    Node& list = scene().add<TouchLayer>(-1);
    const auto fill = [&] {
        list.removeChildren();
        square(list, "row");
    };
    fill();
    list.get("row").onTap(owner, fill);
    EXPECT_EQ(tapped(), "") << "nobody has read yet what has opened under the finger";
    hand::wait(0.5);
    EXPECT_EQ(tapped(), "row");
    EXPECT_EQ(tapped(near), "row") << "a row that was made anew is the same to the player";
    touches::dropSecondTap();
    EXPECT_EQ(tapped(near), "") << "the row means something else";
    hand::wait(0.5);
    EXPECT_EQ(tapped(), "row");
    list.setVisible(false);
    EXPECT_EQ(tapped(), "");
    EXPECT_EQ(tapped({200, 245}), "buy") << "a finger that goes elsewhere means something else";
    hand::drag({200, 200}, {400, 200}, 0.01);
    take();
    list.setVisible(true);
    EXPECT_EQ(tapped(), "row") << "a drag is no tap";
}

TEST_F(TouchTest, TheSecondOfTwoFastTapsPressesNoButtonOfAWindowThatTheFirstHasOpened) {
    const Vec2 ware{200, 200}, pay{400, 200};
    int paid = 0;
    square(scene(), "ware", ware).onTap(owner, [&] {
        auto& button = scene().add<TouchLayer>(-1, true).add<Button>();
        button.setSize(100, 100);
        button.setPosition(pay);
        button.onTap(owner, [&paid] { ++paid; });
    });
    hand::tap(ware);
    hand::tap(pay);
    EXPECT_EQ(paid, 0);
    hand::wait(0.3);
    hand::tap(pay);
    EXPECT_EQ(paid, 1);
}

TEST_F(TouchTest, WhoTapsOnDoesNotMeanWhatHasJustAppeared) {
    const Vec2 place{200, 200}, beside{400, 200};
    EXPECT_EQ(tapped(place), "");
    Node& shop = scene().add<Node>();
    square(shop, "buy", place);
    square(shop, "look", beside);
    touches::letLook(shop);
    for (int taps = 0; taps < 3; ++taps) {
        EXPECT_EQ(tapped(place), "");
        hand::wait(0.55);
    }
    EXPECT_EQ(tapped(place), "buy") << "he has seen it by now, though he never stopped tapping";
    touches::letLook(shop);
    for (int taps = 0; taps < 3; ++taps) EXPECT_EQ(tapped(beside), "look") << "his finger has moved on";
    hand::wait(1.6);
    touches::letLook(shop, true);
    EXPECT_EQ(tapped(beside), "look") << "he has waited for it";
    square(shop, "leave", place).setExit(true);
    EXPECT_EQ(tapped(place), "leave");
    EXPECT_EQ(tapped(place), "leave");
}

TEST_F(TouchTest, SeveralScreensAreLeftByFastTapsButNothingElseIsTouchedThen) {
    square(scene(), "player");
    for (const char* name : {"map", "shop", "sale"}) {
        Node& screen = scene().add<TouchLayer>();
        Node& exit = square(screen, name);
        exit.setExit(true);
        exit.onTap(owner, [&screen] { screen.remove(); });
    }
    for (const char* next : {"sale", "shop", "map", ""}) EXPECT_EQ(tapped(), next);
}

TEST_F(TouchTest, AnotherFingerThatIsLiftedLeavesTheSecondOfTwoFastTapsWithoutEffect) {
    square(scene(), "buy");
    Node& window = scene().add<TouchLayer>();
    square(window, "close").onTap(owner, [&] { window.remove(); });
    touches::begin({500, 500}, 1);
    touches::move({600, 500}, 1);
    EXPECT_EQ(tapped(), "close");
    touches::end({600, 500}, 1);
    EXPECT_EQ(tapped(), "");
}

TEST_F(TouchTest, TheSwitchAboveAllCancelsWhatHadBegun) {
    square(scene(), "one");
    touches::begin({200, 200});
    touches::setEnabled(false);
    touches::move({210, 200});
    hand::tap(Vec2{200, 200});
    EXPECT_EQ(take(), "one began; one cancelled; ");
    touches::setEnabled(true);
    touches::end({210, 200});
    EXPECT_EQ(take(), "");
    EXPECT_EQ(tapped(), "one");
}

TEST_F(TouchTest, WhoeverCancelsAGestureIsNotAheadOfTheOthers) {
    Node& node = square(scene(), "first");
    node.onTouch(owner, [](const Touch& touch) { touches::setEnabled(!touch.began()); });
    node.onTouch(owner,
                 [this](const Touch& touch) { heard += touch.began() ? "second began; " : "second cancelled; "; });
    touches::begin({200, 200});
    EXPECT_EQ(take(), "first began; second began; first cancelled; second cancelled; ");
}

TEST_F(TouchTest, AFingerLiftedOverAWaitingSceneDoesNothingThere) {
    auto& box = scene().add<CheckBox>();
    box.setSize(100, 100);
    box.setPosition(200, 200);
    touches::begin({200, 200});
    stage::push(std::make_unique<Scene>());
    touches::end({200, 200});
    EXPECT_FALSE(box.selected());
}

TEST_F(TouchTest, FingersAreToldApartAndANodeFollowsOne) {
    square(scene(), "left", {200, 200});
    square(scene(), "right", {400, 200});
    touches::begin({200, 200}, 1);
    touches::begin({400, 200}, 2);
    touches::begin({210, 200}, 3);
    touches::end({210, 200}, 3);
    touches::end({200, 200}, 1);
    touches::end({400, 200}, 2);
    EXPECT_EQ(take(), "left began; right began; left ended; left tapped; right ended; right tapped; ");
}

TEST_F(TouchTest, AFingerDoesNothingToWhatALayerHasCovered) {
    square(scene(), "left", {200, 200});
    square(scene(), "right", {400, 200});
    const auto liftAfter = [this](std::unique_ptr<TouchLayer> layer) {
        touches::begin({200, 200}, 1);
        touches::begin({400, 200}, 2);
        take();
        TouchLayer& opened = scene().attach(std::move(layer));
        touches::end({200, 200}, 1);
        touches::end({400, 200}, 2);
        opened.remove();
        return take();
    };
    auto window = std::make_unique<TouchLayer>();
    square(*window, "window", {200, 200});
    EXPECT_EQ(liftAfter(std::move(window)), "left cancelled; right ended; right tapped; ");
    EXPECT_EQ(liftAfter(std::make_unique<TouchLayer>(-1, true)), "left cancelled; right cancelled; ");
}

TEST_F(TouchTest, ListenersWithoutANodeClaimAndSwallowOrShare) {
    square(scene(), "widget");
    int claimed = 0, followed = 0;
    touches::Listener lock;
    lock.priority = -500;
    lock.claim = [&](const Touch&) { return ++claimed > 1; };
    lock.follow = [&](const Touch&) { ++followed; };
    lock.swallow = false;
    const Handle shared = touches::listen(owner, lock);
    EXPECT_EQ(tapped(), "widget");
    EXPECT_EQ(followed, 0);
    EXPECT_EQ(tapped(), "widget");
    EXPECT_EQ(followed, 1);
    shared.end();
    lock.swallow = true;
    const Handle whole = touches::listen(owner, lock);
    EXPECT_EQ(tapped(), "");
    whole.end();
    EXPECT_EQ(tapped(), "widget");
}

TEST_F(TouchTest, OnlyWhatIsSeenUnderTheFingerIsTouched) {
    auto& panel = scene().add<Panel>(Size{60, 60});
    panel.setPosition(200, 200);
    Node& child = square(panel, "child", {30, 30});
    struct Case {
        const char* what;
        std::function<void()> change;
        Vec2 at;
        bool touched;
    };
    const Case cases[] = {
        {"beyond an open panel", [] {}, {240, 200}, true},
        {"beyond a clipping panel", [&] { panel.setClip(true); }, {240, 200}, false},
        {"inside it", [] {}, {220, 200}, true},
        {"turned by 45 degrees", [&] { panel.setClip(false), child.setRotation(45); }, {265, 200}, true},
        {"beside its turned corner", [] {}, {245, 245}, false},
        {"mirrored", [&] { child.setRotation(0), child.setScale(-1, 1); }, {240, 200}, true},
        {"scaled to nothing", [&] { child.setScale(0); }, {200, 200}, false},
        {"missed by 5 points", [&] { child.setScale(1); }, {255, 200}, false},
        {"with a wider reach", [&] { child.setTouchMargin(6); }, {255, 200}, true},
        {"in a switched off panel", [&] { panel.setEnabled(false); }, {200, 200}, false},
        {"in a hidden panel", [&] { panel.setEnabled(true), panel.setVisible(false); }, {200, 200}, false},
    };
    for (const Case& one : cases) {
        one.change();
        hand::wait(0.5);
        EXPECT_EQ(tapped(one.at) == "child", one.touched) << one.what;
    }
}

TEST_F(TouchTest, TheMouseIsAFingerOnWhatItSeesOfTheWorld) {
    square(scene(), "button", {240, 480});  // a quarter from the left and from the top
    square(scene(), "hidden", {-100, 320});
    Size window = stage::sizeInPixels();
    auto push = [&](Uint32 type, float x, float y) {
        SDL_Event event{};
        event.type = type;
        event.button.button = SDL_BUTTON_LEFT;
        event.button.x = static_cast<int>(window.width * x);
        event.button.y = static_cast<int>(window.height * y);
        SDL_PushEvent(&event);
    };
    const auto click = [&](float x, float y) {
        push(SDL_MOUSEBUTTONDOWN, x, y);
        push(SDL_MOUSEBUTTONUP, x, y);
        hand::wait();
        return take();
    };
    EXPECT_EQ(click(0.25f, 0.25f), "button began; button ended; button tapped; ");

    stage::setDesign({480, 640}, stage::Fit::ShowAll);  // with a black bar on each side
    EXPECT_EQ(click(0.15f, 0.5f), "");
    push(SDL_MOUSEBUTTONDOWN, 0.1f, 0.25f);
    push(SDL_MOUSEMOTION, 0.5f, 0.25f);
    push(SDL_MOUSEBUTTONUP, 0.5f, 0.25f);
    hand::wait();
    EXPECT_EQ(take(), "") << "it began beside the picture";
    EXPECT_EQ(click(0.5f, 0.25f), "button began; button ended; button tapped; ");
    stage::setDesign({960, 640}, stage::Fit::ShowAll);
}

TEST_F(TouchTest, TheHandRefusesWhatAPersonCouldNotTap) {
    Node& button = square(scene(), "button");
    logs::setQuiet(true);
    EXPECT_FALSE(hand::tap("nothing"));
    Node& lid = square(scene(), "lid");
    EXPECT_FALSE(hand::tap("button"));
    lid.setPosition(240, 200);
    EXPECT_TRUE(hand::tap("button"));
    button.setVisible(false);
    EXPECT_FALSE(hand::tap("button"));
    button.setVisible(true);
    button.setPosition(-100, 200);
    EXPECT_FALSE(hand::tap("button"));
    logs::setQuiet(false);
}
