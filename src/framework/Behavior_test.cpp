#include "framework/Behavior.h"

#include "engine/OnStage.h"

namespace {

/// Writes down what it is told, a letter each: Awake, Enter, Start, Update, end (N), eXit.
struct Diary : Behavior {
    explicit Diary(std::string& text) : diary(text) {}
    void onAwake() override { diary += 'A'; }
    void onEnter() override { diary += 'E'; }
    void onStart() override { diary += 'S'; }
    void onUpdate(double) override { diary += 'U'; }
    void onEnd() override { diary += 'N'; }
    void onExit() override { diary += 'X'; }
    std::string& diary;
};

struct Pressed {
    int times = 0;
};

class BehaviorTest : public OnStage {
protected:
    std::string take() { return std::exchange(diary_, {}); }
    std::string diary_;
};

}  // namespace

TEST_F(BehaviorTest, LivesWithItsNode) {
    auto node = std::make_unique<Node>();
    addComponent<Diary>(*node, diary_);
    EXPECT_EQ(take(), "A");
    Node& known = scene().attach(std::move(node));
    EXPECT_EQ(take(), "ES");
    frame();
    EXPECT_EQ(take(), "U");

    node = known.detach();
    frame();
    EXPECT_EQ(take(), "NX");
    scene().attach(std::move(node));
    frame();
    EXPECT_EQ(take(), "SU") << "it enters once in its life";

    Diary* late = addComponentAs<Diary>(known, "late", diary_);
    EXPECT_EQ(take(), "AE") << "the scene's entrance is over";
    const Ref<Diary> kept(late);
    GameObject::of(known).removeComponent("LATE");
    EXPECT_EQ(take(), "X");
    EXPECT_FALSE(kept) << "it is gone for others at once";
    known.remove();
    frame();
    EXPECT_EQ(take(), "NX");
}

TEST_F(BehaviorTest, IsFoundByNameOrClass) {
    Node& inner = scene().add<Node>().add<Node>();
    Diary* first = addComponentAs<Diary>(*inner.parent(), "Transform", diary_);
    EXPECT_EQ(addComponentAs<Diary>(*inner.parent(), "transform", diary_), nullptr);
    EXPECT_EQ(GameObject::of(inner).getComponentFromParent("TRANSFORM"), first);
    EXPECT_EQ(GameObject::of(inner).getComponentFromParent("other"), nullptr);
    EXPECT_EQ(GameObject::of(scene()).getComponentInChild("transform"), first);
    Diary* nameless = addComponent<Diary>(inner, diary_);
    EXPECT_EQ(nameless->getName(), "Diary");
    EXPECT_EQ(getComponent<Diary>(inner), nameless);
    nameless->remove();
    EXPECT_EQ(getComponent<Diary>(inner), nullptr);
}

TEST_F(BehaviorTest, MayTakeItsNodeAwayWhenItComesOnStage) {
    struct Shy : Diary {
        using Diary::Diary;
        void onEnter() override {
            Diary::onEnter();
            root().remove();
        }
    };
    addComponent<Shy>(scene().add<Node>(), diary_);
    frame();
    frame();
    EXPECT_EQ(take(), "AENX");

    auto node = std::make_unique<Node>();
    addComponent<Shy>(*node, diary_);
    addComponent<Diary>(*node, diary_);
    scene().attach(std::move(node));
    EXPECT_EQ(take(), "AAENNXX") << "the other has no stage to enter";
}

TEST_F(BehaviorTest, MayTakeItsNodeAwayWhileThatIsLeaving) {
    struct Hasty : Diary {
        using Diary::Diary;
        void onEnd() override {
            Diary::onEnd();
            root().remove();
        }
    };
    Node& panel = scene().add<Node>();
    addComponent<Hasty>(panel.add<Node>(), diary_);
    panel.remove();
    EXPECT_EQ(take(), "AENX");
    Node& node = scene().add<Node>();
    addComponent<Hasty>(node, diary_);
    node.remove();
    EXPECT_EQ(take(), "AENX");
}

TEST_F(BehaviorTest, OneThatFailsDoesNotKeepTheOthersFromTheirs) {
    struct Broken : Behavior {
        void onEnter() override { throw std::runtime_error("broken"); }
        void onUpdate(double) override { onEnter(); }
        void onExit() override { onEnter(); }
    };
    auto node = std::make_unique<Node>();
    addComponent<Broken>(*node);
    addComponent<Diary>(*node, diary_);
    Node& known = *node;
    stage::guard([&] { scene().attach(std::move(node)); });
    frame();
    stage::guard([&] { known.remove(); });
    EXPECT_EQ(take(), "AESUNX");
    EXPECT_EQ(newErrors(), 3);
}

TEST_F(BehaviorTest, OneThatClosesTheScreenInItsUpdateEndsTheOthersToo) {
    struct Closing : Diary {
        using Diary::Diary;
        void onUpdate(double) override { root().remove(); }
    };
    Node& node = scene().add<Node>();
    addComponent<Closing>(node, diary_);
    addComponent<Diary>(node, diary_);
    frame();
    EXPECT_EQ(take(), "AEAENNXX");
}

TEST_F(BehaviorTest, EndsAllThatItStarted) {
    std::function<void(const Reply&)> handler;
    setMessageSource([&](Owner& owner, int, ReplyHandler given, ReplyHandler) {
        handler = std::move(given);
        return owner.own([&] { handler = nullptr; });
    });
    int calls = 0;
    const int listenersBefore = NotificationCenter::board().listenerCount();
    Node& outlives = scene().add<Node>();
    outlives.setSize(100, 100);
    outlives.setPosition(200, 200);
    Behavior* screen = addComponent<Behavior>(scene().add<Node>());
    auto called = [&] { ++calls; };
    screen->listen<Pressed>(called);
    screen->on(5, [&](const Reply&) { ++calls; });
    screen->every(0.1, called);
    screen->performWithDelay(called, 0.2);
    screen->onTap(outlives, called);
    screen->lockTouches();
    EXPECT_FALSE(touches::enabled());

    screen->root().remove();
    EXPECT_TRUE(touches::enabled());
    EXPECT_EQ(NotificationCenter::board().listenerCount(), listenersBefore);
    EXPECT_FALSE(handler);
    NotificationCenter::postEvent(Pressed{});
    touches::begin({200, 200});
    touches::end({200, 200});
    pass(0.5);
    EXPECT_EQ(calls, 0);
    setMessageSource(nullptr);
}

TEST_F(BehaviorTest, WiringTwiceDoesNotActTwice) {
    std::string heard;
    Node& button = scene().add<Node>();
    button.setSize(100, 100);
    button.setPosition(200, 200);
    Behavior* screen = addComponent<Behavior>(scene().add<Node>());
    Behavior* other = addComponent<Behavior>(scene().add<Node>());
    other->onTap(button, [&] { heard += "other "; });
    for (const char* turn : {"first ", "second "}) {
        screen->onTap(button, [&, turn] { heard += turn; });
        screen->listen<Pressed>([&, turn] { heard += turn; });
        screen->listen(524, [&, turn] { heard += turn; });
        screen->listen(525, [&, turn] { heard += turn; });
    }
    touches::begin({200, 200});
    touches::end({200, 200});
    EXPECT_EQ(std::exchange(heard, ""), "other second ");
    NotificationCenter::postEvent(Pressed{});
    EXPECT_EQ(std::exchange(heard, ""), "second ");
    NotificationCenter::postEvent(524);
    EXPECT_EQ(heard, "second ");
}

TEST_F(BehaviorTest, DelayedCallsBelongToTheNodesTime) {
    Behavior loose;
    EXPECT_FALSE(loose.performWithDelay([] {}, 0).running());
    EXPECT_EQ(newErrors(), 1);

    std::string heard;
    Behavior* screen = addComponent<Behavior>(scene().add<Node>());
    const Handle first = screen->performWithDelay([&] { heard += 'a'; }, 0);
    screen->performWithDelay([&] { heard += 'b'; }, 0.25);
    screen->performWithDelay([&] { heard += 'c'; }, 1);
    EXPECT_EQ(heard, "");
    frame();
    EXPECT_EQ(heard, "a");
    EXPECT_FALSE(first.running());
    pass(0.5);
    screen->root().stopActions();
    pass(1);
    EXPECT_EQ(heard, "ab");
}

TEST_F(BehaviorTest, ComponentsOfAnInertNodeNeverLive) {
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(addComponent<Diary>(inert<Node>(), diary_)) << "its opener may use it";
    frame();
    EXPECT_EQ(take(), "");
}

TEST_F(BehaviorTest, NodesHaveEventsOfTheirOwn) {
    Owner owner;
    std::string heard;
    GameObject& host = GameObject::of(scene().add<Node>());
    GameObject& other = GameObject::of(scene().add<Node>());
    host.listen<Pressed>(owner, [&](const Pressed& pressed) { heard += std::to_string(pressed.times); });
    host.dispatchEvent(Pressed{1});
    other.dispatchEvent(Pressed{2});
    NotificationCenter::postEvent(Pressed{3});
    EXPECT_EQ(heard, "1");
}
