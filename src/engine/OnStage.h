#pragma once

#include "base/Log.h"
#include "engine/Core.h"
#include "engine/Png.h"
#include "engine/Stage.h"

#include <gtest/gtest.h>

/// For tests that count frames, look at pixels or expect error lines. Each runs on a hidden stage with an empty scene,
/// and fails when error lines are left that it didn't ask for. Use StageTest for tests that only tap and wait.
class OnStage : public testing::Test {
protected:
    void SetUp() override {
        ASSERT_TRUE(stage::open({.hidden = true}));
        stage::replace(std::make_unique<Scene>());
        frame();
        errors_ = logs::errorCount();
    }
    void TearDown() override {
        EXPECT_EQ(newErrors(), 0) << "error lines that the test doesn't know of";
        stage::close();
        stage::onError(nullptr);
    }

    Scene& scene() { return *stage::current(); }
    void frame(double seconds = 1 / 64.0) { stage::frame(seconds); }
    /// Runs frames of 1/64 s, which add up without rounding.
    void pass(double seconds) {
        for (int i = 0; i < seconds * 64; ++i) frame();
    }
    /// The number of new error lines since the last call.
    int newErrors() {
        const int before = std::exchange(errors_, logs::errorCount());
        return errors_ - before;
    }
    /// The colour on the screen at a point of the world.
    static Color seen(float x, float y) { return at(core::screen(), x, y); }
    static Color at(const Png& screen, float x, float y) {
        const Size size = stage::size();
        auto column = static_cast<std::size_t>(x / size.width * static_cast<float>(screen.width));
        auto row = static_cast<std::size_t>((size.height - y) / size.height * static_cast<float>(screen.height));
        const std::uint8_t* pixel = &screen.pixels[(row * std::size_t(screen.width) + column) * 4];
        return {pixel[0], pixel[1], pixel[2], 255};
    }

private:
    int errors_ = 0;
};

inline void PrintTo(const Color& color, std::ostream* out) {
    *out << fmt::format("#{:02x}{:02x}{:02x}{:02x}", color.r, color.g, color.b, color.a);
}
