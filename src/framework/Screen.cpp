#include "framework/Screen.h"

#include "base/Files.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/Stage.h"
#include "startup/GlobalConfig.h"

#include <algorithm>

ScreenMetrics Screen;

namespace {

/// Looks for pictures where the configuration has them for such a scale; gives the scale they are made for.
float takePicturesFor(float scale) {
    const Value::List& sizes = config::CONFIG_RESOURCE_SIZE.items();
    if (sizes.empty()) return scale;
    auto serves = [&](const Value& size) { return size["scale"].number(99999) >= scale; };
    auto found = std::find_if(sizes.begin(), sizes.end(), serves);
    const Value& taken = found == sizes.end() ? sizes.back() : *found;
    files::addSearchFolder(taken["path"].text());
    return static_cast<float>(taken["scale"].number(scale));
}

}  // namespace

void setUpScreen(const std::function<void(Size pixels)>& fitting) {
    const Size pixels = stage::sizeInPixels();
    int &width = config::CONFIG_SCREEN_WIDTH, &height = config::CONFIG_SCREEN_HEIGHT;
    if (width <= 0 || height <= 0) {
        width = static_cast<int>(pixels.width);
        height = static_cast<int>(pixels.height);
    }
    if (fitting) fitting(pixels);
    Size design{static_cast<float>(width), static_cast<float>(height)};

    const std::string mode = fitting ? "NO_BORDER" : upper(config::CONFIG_SCREEN_AUTOSCALE);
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
        design = {pixels.width / known->second, pixels.height / known->second};
        scale = takePicturesFor(known->second);
    } else if (fit == stage::Fit::NoBorder && mode != "NO_BORDER") {
        echoError("display - invalid CONFIG_SCREEN_AUTOSCALE \"{}\"", mode);
    }
    stage::setDesign(design, fit);
    width = static_cast<int>(design.width);
    height = static_cast<int>(design.height);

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
