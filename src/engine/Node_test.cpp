#include "engine/Node.h"

#include "engine/OnStage.h"
#include "engine/Sprite.h"
#include "engine/Timers.h"

namespace {

std::string story;
int alive = 0;

/// Writes down what happens to it, and can do something of its own in the middle of that.
class Witness : public Node {
public:
    explicit Witness(std::string name = "") {
        setName(std::move(name));
        ++alive;
    }
    ~Witness() override { --alive; }

    std::function<void()> onEnterDo, onExitStartedDo, onExitDo;

protected:
    void onEnter() override {
        story += "+" + name();
        if (onEnterDo) onEnterDo();
    }
    void onEnterFinished() override { story += "!" + name(); }
    void onExitStarted() override {
        story += "~" + name();
        if (onExitStartedDo) onExitStartedDo();
    }
    void onExit() override {
        story += "-" + name();
        if (onExitDo) onExitDo();
    }
    std::unique_ptr<Node> blank() const override { return std::make_unique<Witness>(); }
};

class Nodes : public OnStage {
protected:
    void SetUp() override {
        OnStage::SetUp();
        story.clear();
    }
};

std::string told() {
    return std::exchange(story, "");
}

void expectNear(Vec2 a, Vec2 b) {
    EXPECT_NEAR(a.x, b.x, 1e-3);
    EXPECT_NEAR(a.y, b.y, 1e-3);
}

}  // namespace

TEST_F(Nodes, AScreenClosesItselfInItsOwnCallback) {
    auto& window = scene().add<Witness>("w");
    window.add<Witness>("c");
    Ref<Node> ref(window);
    EXPECT_EQ(told(), "+w!w+c!c");
    timers::after(window, 0, [&] {
        window.remove();
        EXPECT_EQ(told(), "~w~c-c-w");
        EXPECT_FALSE(window.onStage());
        EXPECT_FALSE(ref);
        EXPECT_EQ(alive, 2) << "what is still running must be able to finish";
        window.setName("closed");
        window.remove();
    });
    timers::after(window, 0, [] { story += "called after its end"; });
    frame();
    EXPECT_EQ(alive, 0);
    EXPECT_EQ(told(), "");
}

TEST_F(Nodes, HooksMayChangeTheTreeThatIsBeingWalked) {
    auto parent = std::make_unique<Witness>("p");
    auto& first = parent->add<Witness>("1");
    auto& second = parent->add<Witness>("2");
    parent->add<Witness>("3");
    Witness& known = *parent;
    first.onEnterDo = [&] {
        second.remove();
        known.add<Witness>("4");
    };
    scene().attach(std::move(parent));
    EXPECT_EQ(told(), "+p+1+4+3!p!1!3!4") << "each one that stayed enters once, and all finish together";

    first.onExitStartedDo = [&] { known.remove(); };
    first.onExitDo = [&] {
        known.remove();
        known.add<Witness>("late");
    };
    known.remove();
    EXPECT_EQ(told(), "~p~1~3~4-1-3-4-p") << "nobody leaves twice, nobody enters what is leaving";
    frame();
    EXPECT_EQ(alive, 0);
}

TEST_F(Nodes, MovingOnStageTellsNobody) {
    auto& left = scene().add<Node>();
    auto& right = scene().add<Node>();
    right.setScale(2);
    auto& coin = left.add<Witness>("c");
    coin.setPosition(3, 4);
    told();
    coin.moveInto(right);
    EXPECT_EQ(told(), "");
    EXPECT_EQ(coin.position(), (Vec2{3, 4}));
    EXPECT_EQ(coin.parent(), &right);

    Node offStage;
    coin.moveInto(offStage);
    EXPECT_EQ(told(), "~c-c");
    coin.moveInto(left);
    EXPECT_EQ(told(), "+c!c");
    left.moveInto(coin);
    EXPECT_EQ(newErrors(), 1) << "into itself";
}

TEST_F(Nodes, HooksMayMoveWhatComesOrLeaves) {
    auto& shelf = scene().add<Node>();
    auto& window = scene().add<Witness>("w");
    auto& coin = window.add<Witness>("c");
    coin.add<Witness>("d");
    told();
    coin.onExitStartedDo = [&] { coin.moveInto(shelf); };
    window.remove();
    EXPECT_EQ(told(), "~w~c~d-d-c+c+d!c!d-w") << "saved from the window, it comes anew";
    coin.onExitStartedDo = [&] { coin.moveInto(scene()); };
    coin.remove();
    EXPECT_EQ(told(), "~c~d-d-c+c+d!c!d") << "the last call holds";

    coin.onExitStartedDo = nullptr;
    coin.onEnterDo = [&] { coin.moveInto(shelf); };
    scene().attach(coin.detach());
    EXPECT_EQ(told(), "~c~d-d-c+c~c-c+c+d!c!d");

    coin.onEnterDo = nullptr;
    coin.onExitDo = [&] { shelf.remove(); };
    EXPECT_EQ(coin.detach(), nullptr) << "it went with its shelf";
    Node cellar;
    auto& box = cellar.add<Node>();
    auto& ball = scene().add<Witness>("b");
    ball.onExitDo = [&] { box.moveInto(ball); };
    ball.moveInto(box);
    EXPECT_EQ(newErrors(), 1) << "each in the other";
    frame();
    EXPECT_EQ(alive, 0);
}

TEST_F(Nodes, DetachedOnesComeBack) {
    auto& window = scene().add<Witness>("w");
    int ticks = 0;
    timers::everyFrame(window, [&](double) { ++ticks; });
    std::unique_ptr<Node> kept = window.detach();
    EXPECT_EQ(told(), "+w!w~w-w");
    frame();
    EXPECT_EQ(alive, 1);
    scene().attach(std::move(kept));
    frame();
    EXPECT_EQ(told(), "+w!w");
    EXPECT_EQ(ticks, 2);
}

TEST_F(Nodes, WhatStandsAboveAllScenesStays) {
    auto& notice = stage::overlay().add<Witness>("n");
    stage::replace(std::make_unique<Scene>());
    frame();
    EXPECT_TRUE(notice.onStage());
    EXPECT_EQ(told(), "+n!n");
    EXPECT_GT(stage::overlay().z(), scene().z());
}

TEST_F(Nodes, ScenesWaitUnderThePushedOne) {
    scene().add<Witness>("1");
    Scene* first = &scene();
    stage::push(std::make_unique<Scene>());
    scene().add<Witness>("2");
    EXPECT_EQ(told(), "+1!1~1-1+2!2");
    stage::pop();
    EXPECT_EQ(told(), "~2-2+1!1");
    EXPECT_EQ(&scene(), first);
}

TEST_F(Nodes, OfScenesTheOneCalledForLastStays) {
    scene().add<Witness>("1").onExitDo = [] {
        auto third = std::make_unique<Scene>();
        third->add<Witness>("3");
        stage::replace(std::move(third));
    };
    auto second = std::make_unique<Scene>();
    second->add<Witness>("2");
    stage::replace(std::move(second));
    EXPECT_EQ(told(), "+1!1~1-1+3!3");
    scene().remove();
    frame();
    EXPECT_EQ(stage::current(), nullptr);
    EXPECT_EQ(alive, 0);

    stage::replace(std::make_unique<Scene>());
    auto& running = scene().add<Witness>("r");
    timers::after(running, 0, [&] {
        auto above = std::make_unique<Scene>();
        above->add<Witness>("a").onExitDo = [] { stage::replace(std::make_unique<Scene>()); };
        stage::push(std::move(above));
        stage::pop();
        EXPECT_EQ(alive, 2) << "what isn't wanted any more may still be running";
    });
    frame();
    EXPECT_EQ(alive, 0);
}

TEST_F(Nodes, AFailingHookLeavesAWholeTree) {
    std::vector<std::string> reported;
    stage::onError([&](const std::string& message) { reported.push_back(message); });
    auto& window = scene().add<Witness>("w");
    auto& inner = window.add<Witness>("i");
    window.add<Witness>("j");
    told();
    inner.onExitDo = [] { throw std::runtime_error("broken exit"); };
    bool wentOn = false;
    timers::after(scene(), 0, [&] {
        window.remove();
        wentOn = true;
    });
    frame();
    EXPECT_FALSE(wentOn) << "the exception ends what the timer was doing";
    EXPECT_EQ(told(), "~w~i~j-i-j-w");
    EXPECT_EQ(alive, 0);
    EXPECT_EQ(reported, std::vector<std::string>{"broken exit"});
    EXPECT_EQ(newErrors(), 1);

    scene().add<Witness>("s").onExitDo = [] { throw std::runtime_error("broken scene"); };
    const Ref<Node> waiting(scene());
    stage::push(std::make_unique<Scene>());
    EXPECT_TRUE(waiting) << "its scene still waits";
    EXPECT_EQ(newErrors(), 1);
}

TEST_F(Nodes, AreFoundByNameKindAndTag) {
    auto& panel = scene().add<Node>();
    auto& deep = panel.add<Node>().add<Node>();
    deep.setName("Icon");
    auto& near = scene().add<Sprite>();
    near.setName("Icon");
    near.setTag(7);
    EXPECT_EQ(scene().find("Icon"), &near);
    EXPECT_EQ(panel.find("Icon"), &deep);
    EXPECT_EQ(panel.find<Sprite>("Icon"), nullptr);
    EXPECT_EQ(scene().childByTag(7), &near);
    EXPECT_EQ(panel.childByTag(7), nullptr);
    EXPECT_EQ(newErrors(), 0);
    scene().get<Sprite>("Missing").setPosition(1, 1);
    EXPECT_EQ(newErrors(), 1);
}

TEST_F(Nodes, StandWhereTheirNumbersSay) {
    auto& parent = scene().add<Node>();
    parent.setAnchor(0, 0);
    parent.setPosition(100, 100);
    parent.setScale(2);
    auto& child = parent.add<Node>();
    child.setSize(40, 20);
    child.setPosition(10, 10);
    expectNear(child.toWorld({20, 10}), {120, 120});
    child.setRotation(90);  // clockwise: what pointed up points right
    expectNear(child.toWorld({20, 20}), {140, 120});
    child.setScale(1, -1);
    expectNear(child.toWorld({20, 20}), {100, 120});
    expectNear(child.fromWorld({100, 120}), {20, 20});
    const Rect box = child.box();
    expectNear({box.x, box.y}, {0, -10});
    expectNear({box.width, box.height}, {20, 40});

    const Vec2 corner = child.toWorld({0, 0});
    child.setAnchorInPlace({0.2f, 0.9f});
    expectNear(child.toWorld({0, 0}), corner);
    child.setWorldPosition({300, 200});
    expectNear(child.position(), {100, 50});
    parent.setScale(0);
    expectNear(child.fromWorld({1, 1}), {0, 0});
}

TEST_F(Nodes, HigherOnesStandInFront) {
    auto& parent = scene().add<Node>();
    Node *a = &parent.add<Node>(), *b = &parent.add<Node>(), *c = &parent.add<Node>();
    auto order = [&] {
        std::string all;
        for (auto& child : parent.children()) all += child.get() == a ? 'a' : child.get() == b ? 'b' : 'c';
        return all;
    };
    EXPECT_EQ(order(), "abc");
    a->setZ(5);
    EXPECT_EQ(order(), "bca");
    c->setZ(-1);
    EXPECT_EQ(order(), "cba");
    a->setZ(0);
    EXPECT_EQ(order(), "cba") << "later among equals";
    b->setZ(-1);
    EXPECT_EQ(order(), "cba");
    c->setZ(-1);
    EXPECT_EQ(order(), "bca") << "whoever takes another's place in the order comes before it";
}

TEST_F(Nodes, CopiesAreWhole) {
    Witness original("row");
    original.setRotation(30);
    original.setOpacity(100);
    auto& icon = original.add<Sprite>();
    icon.setName("Icon");
    icon.setSize(20, 30);
    icon.setTag(3);
    icon.add<Node>().setName("Dot");
    std::unique_ptr<Node> copy = original.clone();
    EXPECT_NE(dynamic_cast<Witness*>(copy.get()), nullptr);
    EXPECT_EQ(copy->name(), "row");
    EXPECT_EQ(copy->rotation(), 30);
    EXPECT_EQ(copy->opacity(), 100);
    EXPECT_EQ(copy->get<Sprite>("Icon").size(), (Size{20, 30}));
    EXPECT_EQ(copy->get("Icon").tag(), 3);
    EXPECT_NE(copy->find("Dot"), original.find("Dot"));

    class Unready : public Sprite {};
    Unready().clone();
    EXPECT_EQ(newErrors(), 1) << "a class without a blank() would lose what makes it one";
}
