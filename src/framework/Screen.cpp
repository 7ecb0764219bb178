#include "framework/Screen.h"

#include "base/Log.h"
#include "base/Text.h"
#include "engine/Stage.h"
#include "startup/GlobalConfig.h"

ScreenMetrics Screen;

void setUpScreen() {
    Size design{static_cast<float>(config::CONFIG_SCREEN_WIDTH), static_cast<float>(config::CONFIG_SCREEN_HEIGHT)};
    Size pixels = stage::sizeInPixels();
    if (design.width <= 0 || design.height <= 0) design = pixels;

    const std::string mode = upper(config::CONFIG_SCREEN_AUTOSCALE);
    stage::Fit fit = mode == "EXACT_FIT"                  ? stage::Fit::Exact
                     : mode == "SHOW_ALL" || mode.empty() ? stage::Fit::ShowAll
                                                          : stage::Fit::NoBorder;
    // In these one side keeps its design length, the other shows more or less of the world.
    float wide = pixels.width / design.width, high = pixels.height / design.height, scale = 1;
    const std::map<std::string, float> scales = {{"FIXED_WIDTH", wide},
                                                 {"FIXED_HEIGHT", high},
                                                 {"FIXED_WIDTH_PRIOR", std::max(wide, high)},
                                                 {"FIXED_HEIGHT_PRIOR", std::min(wide, high)}};
    if (auto known = scales.find(mode); known != scales.end()) {
        scale = known->second;
        design = {pixels.width / scale, pixels.height / scale};
    } else if (fit == stage::Fit::NoBorder && mode != "NO_BORDER") {
        echoError("display - invalid CONFIG_SCREEN_AUTOSCALE \"{}\"", mode);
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
