#include "framework/SceneM.h"

#include "config/GlobalConfig.h"
#include "engine/Hand.h"
#include "engine/OnStage.h"
#include "engine/Skeleton.h"
#include "engine/Textures.h"
#include "engine/Timers.h"
#include "framework/ModelLayer.h"
#include "framework/ResM.h"
#include "framework/TestFiles.h"

#include <malloc.h>

#if defined(__SANITIZE_ADDRESS__)
extern "C" std::size_t __sanitizer_get_current_allocated_bytes();
#endif

namespace {

std::size_t memoryInUse() {
#if defined(__SANITIZE_ADDRESS__)
    return __sanitizer_get_current_allocated_bytes();
#else
    return mallinfo2().uordblks;
#endif
}

constexpr const char* kLayout = "screen.json";

/// Closes at a tap, and writes down what happens to it.
struct Popup : Behavior {
    static constexpr UIScreen kScreen{"UIScreen", kLayout, {.touch = true}};

    explicit Popup(std::string& text) : told(text) {}
    void onEnter() override {
        onTap("Btn", [this] {
            close();
            told += SceneM::isOpen<Popup>() ? "open" : "closed";
        });
    }
    void onExit() override { told += "left "; }
    std::string& told;
};

/// Two scenes, a layout with a button, and the pictures of the loading screen.
class SceneMTest : public OnStage {
protected:
    void SetUp() override {
        files_.write(kLayout, R"({"size": [960, 640], "children": [
                                  {"button": "", "name": "Btn", "size": [100, 60], "at": [480, 320]}]})");
        res::load();
        logs::setQuiet(true);
        OnStage::SetUp();
        hand::begin();
        SceneM::createGlobalNode();
        registerScene("one", {});
        registerScene("two", {});
    }
    void TearDown() override {
        SceneM::removeSceneParams("one");
        SceneM::removeSceneParams("two");
        SceneM::giveTouchesBack();
        OnStage::TearDown();
    }

    /// Registers a scene whose controller calls the function in its onAwake.
    void registerScene(std::string_view name, std::function<void(Behavior&)> awake) {
        struct Controller : Behavior {
            explicit Controller(std::function<void(Behavior&)> function) : awake(std::move(function)) {}
            void onAwake() override {
                if (awake) awake(*this);
            }
            std::function<void(Behavior&)> awake;
        };
        SceneM::setSceneParams(name, [awake] { return std::make_unique<Controller>(awake); });
    }
    bool go(std::string_view name) {
        SceneM::run(name);
        return hand::waitFor([&] { return stage::current()->name() == name; });
    }

private:
    TestFiles files_;
};

}  // namespace

TEST_F(SceneMTest, HandsOverInOrder) {
    ASSERT_TRUE(go("one"));
    timers::setTimeScale(2);
    bool awake = false;
    registerScene("two", [&](Behavior& controller) {
        awake = true;
        EXPECT_EQ(&SceneM::curScene(), &controller.root()) << "it may open screens already";
        EXPECT_EQ(SceneM::getCurSceneName(), "one");
        EXPECT_FALSE(touches::enabled());
        SceneM::addCCSUI(kLayout, "UIMainMenu");
        EXPECT_TRUE(SceneM::isOpen("UIMainMenu"));
    });
    SceneM::run("two");
    EXPECT_EQ(stage::current()->name(), "one") << "the caller may still use its screen";
    EXPECT_EQ(timers::timeScale(), 1);
    EXPECT_FALSE(touches::enabled());
    frame();
    EXPECT_EQ(stage::current()->name(), "loadingScene");
    EXPECT_FALSE(SceneM::hasScene()) << "screens can't be opened over a scene that has gone";
    ASSERT_TRUE(hand::waitFor([&] { return awake; }));
    EXPECT_EQ(stage::current()->name(), "two");
    EXPECT_EQ(SceneM::getCurSceneName(), "two");
    EXPECT_TRUE(touches::enabled());
    EXPECT_TRUE(hand::tap("Btn"));

    SceneM::run("arena");
    EXPECT_EQ(newErrors(), 1);
    EXPECT_EQ(stage::current()->name(), "two");
}

TEST_F(SceneMTest, LoadsWordsInThePlayersLanguageOnly) {
    const std::string before = std::exchange(config::LANGUAGE, "EN");
    for (const char* picture : {"words_cn.png", "words_en.png", "words_tw.png"})
        res::addPathToGroup("two", "textures", picture);
    EXPECT_TRUE(go("two"));
    EXPECT_EQ(newErrors(), 1) << "each picture that is looked for is missing";
    config::LANGUAGE = before;
}

TEST_F(SceneMTest, AnotherSceneMayBeAskedForOnTheWay) {
    SceneM::run("one");
    EXPECT_TRUE(go("two"));
    hand::wait(1);
    EXPECT_EQ(stage::current()->name(), "two");

    registerScene("one", [](Behavior&) { SceneM::run("two"); });
    SceneM::run("one");
    hand::wait(1);
    EXPECT_EQ(stage::current()->name(), "two");
    EXPECT_TRUE(touches::enabled());

    struct Leaving : Behavior {
        void onExit() override { SceneM::run("two"); }
    };
    addComponent<Leaving>(SceneM::curScene());
    SceneM::run("one");
    frame();
    EXPECT_EQ(stage::overlay().parent()->children().size(), 2u) << "one scene, and the node above it";
    hand::wait(1);
    EXPECT_EQ(stage::current()->name(), "two");

    registerScene("one", [](Behavior&) { throw std::runtime_error("a scene that can't be made"); });
    EXPECT_TRUE(go("one"));
    EXPECT_TRUE(touches::enabled()) << "the player isn't locked out";
    EXPECT_EQ(newErrors(), 1);
}

TEST_F(SceneMTest, AWrappedSceneComesOverTheOldOne) {
    scene().add<ColorLayer>(Color{255, 0, 0, 255});
    for (const char* name : {"fade", "RANDOM", "sideways"}) {
        auto next = std::make_unique<Scene>();
        next->add<ColorLayer>(Color{0, 0, 255, 255});
        SceneM::replaceScene(SceneM::wrapSceneWithTransition(std::move(next), name));
        const bool atOnce = name == std::string("sideways");
        EXPECT_EQ(seen(480, 320), (atOnce ? Color{0, 0, 255, 255} : Color{255, 0, 0, 255})) << name;
        EXPECT_EQ(newErrors(), atOnce ? 1 : 0) << name;
        pass(0.25);
        EXPECT_EQ(seen(480, 320), (Color{0, 0, 255, 255})) << name;
        scene().removeChildren();
        scene().add<ColorLayer>(Color{255, 0, 0, 255});
    }
}

TEST_F(SceneMTest, TheGlobalNodeOutlivesScenes) {
    Node& global = SceneM::createGlobalNode();
    EXPECT_EQ(&SceneM::createGlobalNode(), &global);
    int updates = 0;
    struct Counter : Behavior {
        explicit Counter(int& number) : count(number) {}
        void onUpdate(double) override { ++count; }
        int& count;
    };
    addComponent<Counter>(global.add<Node>(), updates);
    ASSERT_TRUE(go("one"));
    ASSERT_TRUE(go("two"));
    EXPECT_GE(updates, 2);
    EXPECT_EQ(&SceneM::globalNode(), &global);
}

TEST_F(SceneMTest, ALockHoldsThroughAChangeOfScene) {
    Owner owner;
    const Handle lock = SceneM::lockTouches(owner);
    ASSERT_TRUE(go("one"));
    EXPECT_FALSE(touches::enabled());
    lock.end();
    EXPECT_TRUE(touches::enabled());
}

TEST_F(SceneMTest, TouchesComeBackWhateverWasWaitedFor) {
    Owner screen;
    const Handle first = SceneM::lockTouches(screen);
    SceneM::lockTouches(screen);
    SceneM::setDispatchEvents(false);
    SceneM::giveTouchesBack();
    EXPECT_TRUE(touches::enabled());

    const Handle next = SceneM::lockTouches(screen);
    first.end();
    EXPECT_FALSE(touches::enabled()) << "the late answer to the first wait doesn't end the second";
    next.end();
    EXPECT_TRUE(touches::enabled());
}

TEST_F(SceneMTest, OpensEachScreenOnce) {
    EXPECT_EQ(&SceneM::addCCSUI(kLayout, "UIBag"), &inert<Node>()) << "there is no scene yet";
    ASSERT_TRUE(go("one"));
    const Node& bag = SceneM::addCCSUI(kLayout, "UIBag");
    EXPECT_EQ(&SceneM::addCCSUI(kLayout, "UIBag"), &inert<Node>());
    EXPECT_EQ(bag.parent(), SceneM::getCCSUI("UIBag"));
    EXPECT_EQ(bag.box(), (Rect{0, 0, 960, 640}));
    EXPECT_EQ(&SceneM::addCCSUI("missing.json", "UINone"), &inert<Node>());
    EXPECT_FALSE(SceneM::isOpen("UINone"));
    EXPECT_EQ(newErrors(), 1);

    for (const char* name : {"UIChat", "UIMainMenu", "UIRoleFrame", "UIRole"}) SceneM::addCCSUI(kLayout, name);
    SceneM::destroyCCSUI("UIBag");
    EXPECT_EQ(SceneM::getCurrCCSUIName(), "UIRole");
    SceneM::returnMainCCSUI();
    EXPECT_FALSE(SceneM::isOpen("UIRole"));
    EXPECT_TRUE(SceneM::isOpen("UIChat") && SceneM::isOpen("UIMainMenu") && SceneM::isOpen("UIRoleFrame"));
    ASSERT_TRUE(go("two"));
    EXPECT_FALSE(SceneM::isOpen("UIChat"));
}

TEST_F(SceneMTest, AScreenClosesItselfFromItsButton) {
    std::string below, told;
    ASSERT_TRUE(go("one"));
    Node& under = SceneM::addCCSUI(kLayout, "UIUnder");
    under.get("Btn").onTap(under, [&] { below += "heard"; });
    ASSERT_TRUE(SceneM::open<Popup>(told));
    EXPECT_FALSE(SceneM::open<Popup>(told)) << "it is open already";
    hand::tap({100, 100});
    hand::tap({-15, 320});
    hand::tap({480, 320});
    EXPECT_EQ(told, "left closed");
    hand::tap({480, 320});
    EXPECT_EQ(below, "") << "the second of two fast taps was meant for what is gone";
    hand::wait(0.5);
    hand::tap({480, 320});
    EXPECT_EQ(below, "heard");

    ASSERT_TRUE(SceneM::openAt<Popup>({}, told));
    hand::wait(0.5);
    hand::tap({480, 320});
    SceneM::close<Popup>();
    EXPECT_EQ(below, "heard") << "the button of the screen above is the one that was hit";
}

TEST_F(SceneMTest, TheSpinnerTakesAllTouchesOfScreens) {
    struct Spinner : Behavior {
        void onAwake() override { addComponent<ModelLayer>(root()); }
    };
    SceneM::setNetLayer([] { return std::make_unique<Spinner>(); });
    ASSERT_TRUE(go("one"));
    int taps = 0;
    Node& screen = SceneM::addCCSUI(kLayout, "UIScreen");
    screen.get("Btn").onTap(screen, [&] { ++taps; });
    SceneM::createNetLayer();
    SceneM::createNetLayer();
    hand::tap({480, 320});
    EXPECT_EQ(taps, 0);
    SceneM::destroyNetLayer();
    hand::wait(0.5);
    hand::tap({480, 320});
    EXPECT_EQ(taps, 1);
    SceneM::setNetLayer({});
}

TEST_F(SceneMTest, AThousandChangesLeaveMemoryWhereItWas) {
    auto fill = [](Behavior& controller) {
        Node& root = SceneM::addCCSUI(kLayout, "UIScreen");
        Behavior* screen = addComponent<Behavior>(root);
        screen->listen<LeavingScene>([screen] { screen->close(); });
        screen->every(0.1, [] {});
        screen->performWithDelay([] {}, 100);
        controller.onTap(root.get("Btn"), [screen] { screen->close(); });
    };
    registerScene("one", fill);
    registerScene("two", fill);
    auto change = [&](int times) {
        for (int i = 0; i < times; ++i) ASSERT_TRUE(go(i % 2 ? "one" : "two"));
        core::screen();  // makes the driver draw and free what it has collected
    };
    change(20);
    const std::size_t pictures = pictures::memory();
    skeletons::load(res::animation("ash_wolf"));  // has to be freed with its scene
    change(20);
    const std::size_t memory = memoryInUse();
    const int listeners = NotificationCenter::board().listenerCount();
    change(1000);
    EXPECT_LE(memoryInUse(), memory + 20'000);
    EXPECT_EQ(pictures::memory(), pictures);
    EXPECT_EQ(NotificationCenter::board().listenerCount(), listeners);
}
