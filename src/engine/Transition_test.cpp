/*
 * Plays scene changes in a small hidden window and compares colours on the screen with what each
 * way of changing should show. The fixture lays a red scene under a green one, so red means that
 * the old scene is seen and green that the new one is. A change lasts 0.5 seconds, and the tests
 * stop halfway, at 0.25, or run past the end. They also cover the snapshot that stands for the old
 * scene, taps during a change and a change that is cut short.
 */
#include "engine/Transition.h"

#include "engine/Hand.h"
#include "engine/OnStage.h"
#include "engine/Shape.h"
#include "engine/Snapshot.h"
#include "engine/Sprite.h"

namespace {

constexpr Color Black{0, 0, 0, 255}, Red{255, 0, 0, 255}, Green{0, 255, 0, 255}, Blue{0, 0, 255, 255};

class TransitionTest : public OnStage {
protected:
    /// In a small window, since whole screens are compared.
    void SetUp() override {
        // The base class opens its own stage first, so that one has to be closed before the small
        // one can take its place.
        OnStage::SetUp();
        stage::close();
        ASSERT_TRUE(stage::open({.width = 240, .height = 160, .hidden = true}));
        stage::replace(std::make_unique<Scene>());
    }
    /// Puts a green scene over a red one.
    void change(std::string_view name, TransitionOptions options = {}) {
        // The red scene must be the current one before the snapshot below is taken, since scene()
        // gives whichever scene is on stage at that moment.
        auto red = std::make_unique<Scene>();
        red->add<ColorLayer>(Red);
        stage::replace(std::move(red));
        auto green = std::make_unique<Scene>();
        green->add<ColorLayer>(Green).onTap(owner, [this] { ++taps; });
        // The transition is handed over before the scene goes on stage, so that even the first
        // picture is drawn through it.
        green->setTransition(
            Transition::make(name, 0.5, snapshot(scene(), {0, 0, stage::size().width, stage::size().height}), options));
        stage::replace(std::move(green));
    }
    // Looks at the middle of each square of 40 by 40 units, 24 columns by 16 rows, which makes 384
    // points. A single point of another colour is enough for false.
    static bool isAll(Color color) {
        const Png screen = core::screen();
        for (float x = 20; x < 960; x += 40)
            for (float y = 20; y < 640; y += 40)
                if (at(screen, x, y) != color) return false;
        return true;
    }
    Owner owner;
    int taps = 0;
};

}  // namespace

TEST_F(TransitionTest, ASnapshotShowsTheNodeAsItIs) {
    auto& turned = scene().add<Node>();
    turned.setPosition(-500, 70);
    // The place off the screen and the rotation mustn't show in the picture: a snapshot is taken
    // in the node's own coordinates.
    turned.setRotation(30);
    turned.setSize(100, 100);
    // The blue rectangle reaches from 50 to 150, but the snapshot ends at 100. So (125, 75) would
    // be blue if nothing were cut off.
    turned.add<Shape>().rectangle({0, 0, 50, 50}, Red).rectangle({50, 50, 100, 50}, Blue).setAnchor(0, 0);
    const Picture seen = snapshot(turned, {0, 0, 100, 100});
    EXPECT_EQ(seen.size, (Size{100, 100}));

    scene().add<ColorLayer>(Green);
    auto& sprite = scene().add<Sprite>(seen);
    sprite.setAnchor(0, 0);
    EXPECT_EQ(OnStage::seen(25, 25), Red);
    EXPECT_EQ(OnStage::seen(75, 75), Blue);
    EXPECT_EQ(OnStage::seen(25, 75), Green) << "what is empty stays so";
    EXPECT_EQ(OnStage::seen(125, 75), Green) << "the rest is cut off";
    EXPECT_FALSE(snapshot(turned, {0, 0, 0, 100}));
}

TEST_F(TransitionTest, EveryWayBeginsWithTheOldSceneAndEndsWithTheNewOne) {
    const auto names = Transition::names();
    EXPECT_EQ(names.size(), 27u);
    for (const std::string_view name : names) {
        SCOPED_TRACE(name);
        change(name);
        EXPECT_TRUE(isAll(Red));
        frame(0.25);
        EXPECT_FALSE(isAll(Red));
        // A tap halfway through mustn't reach the green layer. The count is checked after the
        // loop, for all ways together.
        hand::tap({300, 200});
        actions::stopAll();
        // A new layer in another colour tells the live scene from a picture of it: blue at the end
        // can come only from the scene itself.
        scene().removeChildren();
        scene().add<ColorLayer>(Blue).onTap(owner, [this] { ++taps; });
        frame(0.25);
        EXPECT_TRUE(isAll(Blue));
    }
    EXPECT_EQ(taps, 0) << "nothing can be touched before it is there";
    hand::wait(0.5);
    // The scene of the last way is still on stage and has arrived, so its blue layer now takes the
    // tap and the count goes from 0 to 1.
    hand::tap({300, 200});
    EXPECT_EQ(taps, 1);
    EXPECT_FALSE(Transition::make("SIDEWAYS", 1, {}));
}

TEST_F(TransitionTest, ScenesComeFromWhereTheirWaySays) {
    struct Case {
        const char* name;
        Vec2 stillOld, new_;
    };
    for (const Case& one : std::initializer_list<Case>{{"MOVEINL", {700, 300}, {200, 300}},
                                                       {"SLIDEINR", {200, 300}, {700, 300}},
                                                       {"SLIDEINT", {500, 100}, {500, 500}},
                                                       {"FADETR", {940, 620}, {20, 20}},
                                                       {"FADEDOWN", {500, 20}, {500, 620}},
                                                       {"PAGETURN", {100, 300}, {900, 300}}}) {
        SCOPED_TRACE(one.name);
        change(one.name);
        pass(0.25);
        EXPECT_EQ(seen(one.stillOld.x, one.stillOld.y), Red);
        EXPECT_EQ(seen(one.new_.x, one.new_.y), Green);
    }
    // Halfway through, the colour between the scenes covers both of them, so neither red nor green
    // may be left.
    change("FADE", {.through = Blue});
    pass(0.25);
    EXPECT_EQ(seen(500, 300), Blue);
}

TEST_F(TransitionTest, TheEntranceIsFinishedWhenTheSceneIsThere) {
    struct Guest : Node {
        explicit Guest(int& count) : finished(count) {}
        void onEnterFinished() override { ++finished; }
        int& finished;
    };
    int finished = 0;
    change("SLIDEINL");
    scene().add<Guest>(finished);
    pass(0.25);
    EXPECT_EQ(finished, 0);
    // This goes to 0.75 seconds, past the end at 0.5, and the call must still have come exactly
    // once.
    pass(0.5);
    EXPECT_EQ(finished, 1);
}

TEST_F(TransitionTest, ASceneThatGoesEarlyTakesItsTransitionAlong) {
    change("SLIDEINL");
    pass(0.25);
    // The empty scene has no transition of its own. Black at once, and still black after the old
    // one's time is up, shows that nothing of it is left.
    stage::replace(std::make_unique<Scene>());
    EXPECT_EQ(seen(500, 300), Black);
    pass(0.5);
    EXPECT_EQ(seen(500, 300), Black);
}
