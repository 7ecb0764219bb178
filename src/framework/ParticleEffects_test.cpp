#include "framework/ParticleEffects.h"

#include "engine/OnStage.h"
#include "framework/TestFiles.h"

TEST_F(OnStage, ParticlesKeepAnEvenPaceOnTheirWay) {
    TestFiles files;
    files.write("res/asset/particles/default.plist", R"({"picture": "none.png", "rate": 10, "life": [0.25, 0]})");
    Node& widget = scene().add<Node>();
    widget.setSize(300, 100);
    auto place = [&](int child) { return widget.children()[static_cast<std::size_t>(child)]->position(); };

    ParticleEffects::RoundingWidget(widget, 8, "default");
    ParticleEffects::AlongPath(widget, {{0, 0}, {30, 40}, {30, 100}}, 11, "default");
    EXPECT_EQ(place(0), (Vec2{0, 100}));
    pass(1);
    EXPECT_NEAR(place(0).y, 0, 0.1);
    pass(4);
    EXPECT_NEAR(place(0).x, 300, 0.1);
    EXPECT_NEAR(place(0).y, 100, 0.1);
    EXPECT_NEAR(place(1).x, 30, 0.1);
    EXPECT_NEAR(place(1).y, 40, 0.1);

    auto first = ParticleEffects::Create("default", 2), second = ParticleEffects::Create();
    Particles &early = scene().attach(std::move(first)), &late = scene().attach(std::move(second));
    std::string heard;
    ParticleEffects::Sequence({{early, {call([&] { heard += 'a'; })}}, {late, {call([&] { heard += 'b'; })}}});
    pass(1.9);
    EXPECT_EQ(heard, "a");
    pass(0.2);
    EXPECT_EQ(heard, "ab");
    EXPECT_EQ(newErrors(), 1) << "the picture is missing, but the way doesn't depend on it";
}
