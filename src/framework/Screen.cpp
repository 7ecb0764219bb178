#include "framework/Screen.h"

#include "engine/Stage.h"
#include "startup/GlobalConfig.h"

ScreenMetrics Screen;

void setUpScreen() {
    Size design{static_cast<float>(config::CONFIG_SCREEN_WIDTH), static_cast<float>(config::CONFIG_SCREEN_HEIGHT)};
    Size pixels = stage::sizeInPixels();
    if (design.width <= 0 || design.height <= 0) design = pixels;
    const std::string& mode = config::CONFIG_SCREEN_AUTOSCALE;
    stage::Fit fit = stage::Fit::Exact;
    float scale = 1;
    if (mode == "SHOW_ALL") {
        fit = stage::Fit::ShowAll;
    } else if (mode == "NO_BORDER") {
        fit = stage::Fit::NoBorder;
    } else if (mode != "EXACT_FIT" && !mode.empty()) {
        // One side keeps its design length, the other shows more or less of the world.
        float wide = pixels.width / design.width, high = pixels.height / design.height;
        if (mode == "FIXED_WIDTH") scale = wide;
        if (mode == "FIXED_WIDTH_PRIOR") scale = std::max(wide, high);
        if (mode == "FIXED_HEIGHT") scale = high;
        if (mode == "FIXED_HEIGHT_PRIOR") scale = std::min(wide, high);
        design = {pixels.width / scale, pixels.height / scale};
    }
    stage::setDesign(design, fit);
    config::CONFIG_SCREEN_WIDTH = static_cast<int>(design.width);
    config::CONFIG_SCREEN_HEIGHT = static_cast<int>(design.height);

    Screen = {};
    Screen.size = design;
    Screen.sizeInPixels = pixels;
    Screen.width = Screen.right = design.width;
    Screen.height = Screen.top = design.height;
    Screen.cx = Screen.c_right = design.width / 2;
    Screen.cy = Screen.c_top = design.height / 2;
    Screen.c_left = -Screen.cx;
    Screen.c_bottom = -Screen.cy;
    Screen.contentScaleFactor = scale;
}
