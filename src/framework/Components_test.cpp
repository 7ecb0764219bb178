#include "engine/OnStage.h"
#include "framework/Camera.h"
#include "framework/Easing.h"
#include "framework/Touchable.h"

class ComponentsTest : public OnStage {
protected:
    Node& addBox(Node& parent, Vec2 at) {
        Node& box = parent.add<Node>();
        box.setSize(100, 100);
        box.setPosition(at);
        return box;
    }
};

TEST_F(ComponentsTest, AFingerWandersFromNodeToNode) {
    auto* layer = addComponent<Touchable>(scene());
    std::string heard;
    auto add = [&](const std::string& name, Vec2 at) {
        layer->addTouchableNode(addBox(scene(), at), {.began = [&, name](Node&, Vec2) { heard += name + "+ "; },
                                                      .ended = [&, name](Node&, Vec2) { heard += name + "- "; },
                                                      .movedIn = [&, name](Node&, Vec2) { heard += name + "in "; },
                                                      .movedOut =
                                                          [&, name](Node&, Vec2) {
                                                              heard += name + "out ";
                                                              return false;
                                                          },
                                                      .moving = [&, name](Node&, Vec2) { heard += name + "~ "; }});
    };
    add("a", {100, 100});
    add("b", {300, 100});
    add("under", {600, 100});
    add("over", {600, 100});
    touches::begin({100, 100});
    touches::move({110, 100});
    touches::move({200, 100});
    touches::move({300, 100});
    touches::end({300, 100});
    EXPECT_EQ(heard, "a+ a~ aout aout bin b- ");

    heard.clear();
    touches::begin({600, 100});
    touches::end({600, 100});
    EXPECT_EQ(heard, "") << "neither lies on top";
}

TEST_F(ComponentsTest, ADraggedNodeFollowsUntilTheFingerLeavesIt) {
    addComponent<Touchable>(scene());
    Node& dragged = addBox(scene(), {100, 100});
    addComponent<Dragable>(dragged);
    touches::begin({100, 100});
    touches::move({130, 120});
    EXPECT_EQ(dragged.position(), (Vec2{130, 120}));
    touches::move({400, 400});
    touches::move({130, 121});
    touches::end({130, 121});
    EXPECT_EQ(dragged.position(), (Vec2{130, 120}));

    stage::push(std::make_unique<Scene>());
    touches::begin({130, 120});
    touches::move({140, 120});
    touches::end({140, 120});
    stage::pop();
    EXPECT_EQ(dragged.position(), (Vec2{130, 120})) << "its scene was away";
    touches::begin({130, 120});
    touches::move({150, 120});
    touches::end({150, 120});
    EXPECT_EQ(dragged.position(), (Vec2{150, 120})) << "its scene is back";
}

TEST_F(ComponentsTest, ACameraMovesTheWorldUnderItsHUD) {
    Node& world = scene().add<Node>();
    auto* camera = addComponent<Camera>(world);
    Node& hero = world.add<Node>();
    hero.setPosition(500, 30);
    auto sign = std::make_unique<Node>();
    const Node& onHUD = *sign;
    camera->setHUD(std::move(sign));

    camera->setDistanceWithTarget({100, 0});
    camera->follow(hero);
    frame();
    EXPECT_EQ(hero.worldPosition(), (Vec2{100, 0}));
    EXPECT_EQ(onHUD.worldPosition(), (Vec2{}));
    camera->stopFollow();

    int arrived = 0;
    camera->moveTo({1000, 0}, 600, [&] { ++arrived; });
    pass(2);
    EXPECT_EQ(arrived, 1);
    EXPECT_NEAR(camera->getCenterPos().x, 1000, 120);
    camera->moveTo({0, 0}, 600, [&] { ++arrived; });
    frame();
    EXPECT_EQ(arrived, 2) << "what lies to the left counts as reached";

    const Vec2 before = camera->getCenterPos();
    camera->featureShake(2);
    frame();
    EXPECT_GT(camera->getCenterPos().y, before.y);
    camera->featureShake(50);
    pass(0.3);
    EXPECT_EQ(camera->getCenterPos(), before);
}

TEST_F(ComponentsTest, CurvesHaveNames) {
    Node& node = scene().add<Node>();
    auto halfWay = [&](std::string_view name, float parameter) {
        node.setPosition(0, 0);
        node.run(newEasing(moveTo(2, {100, 0}), name, parameter));
        pass(1);
        node.stopActions();
        return node.position().x;
    };
    EXPECT_EQ(halfWay("in", 2), 25);
    EXPECT_EQ(halfWay("no such curve", 0), 50);
}
