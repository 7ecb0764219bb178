#pragma once

#include "engine/Geometry.h"

#include <array>
#include <functional>
#include <string>

/// Where the middle and the edges of the visible screen are, in the points in which screens are laid out. `setUpScreen`
/// fills this in once, after the settings were read. The edges with `c_` count from the middle.
struct ScreenMetrics {
    Size size{960, 640}, sizeInPixels{960, 640};
    float width = 960, height = 640;
    float cx = 480, cy = 320;
    float left = 0, right = 960, top = 640, bottom = 0;
    float c_left = -480, c_right = 480, c_top = 320, c_bottom = -320;
    float contentScaleFactor = 1;
};
extern ScreenMetrics Screen;

enum class AnchorPoint {
    CENTER = 1,
    LEFT_TOP,
    CENTER_TOP,
    RIGHT_TOP,
    CENTER_LEFT,
    CENTER_RIGHT,
    BOTTOM_LEFT,
    BOTTOM_RIGHT,
    BOTTOM_CENTER
};
/// The anchors that belong to the names of AnchorPoint, in the same order.
inline constexpr std::array<Vec2, 9> ANCHOR_POINTS{
    {{.5f, .5f}, {0, 1}, {.5f, 1}, {1, 1}, {0, .5f}, {1, .5f}, {0, 0}, {1, 0}, {.5f, 0}}};

/// Fits the design to the window, as the settings say. With a function, the design takes the size that the function
/// leaves in the settings; it is told the window's size in pixels.
void setUpScreen(const std::function<void(Size pixels)>& fitting = {});
