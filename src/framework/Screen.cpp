#include "framework/Screen.h"

#include "base/Files.h"
#include "base/Log.h"
#include "base/Text.h"
#include "config/GlobalConfig.h"
#include "engine/Stage.h"

#include <algorithm>

ScreenMetrics Screen;

namespace {

/// Chooses the folder that the settings name for pictures of this scale. Gives the scale that its pictures are made
/// for.
float takePicturesFor(float scale) {
    const Value::List& sizes = config::CONFIG_RESOURCE_SIZE.items();
    if (sizes.empty()) return scale;
    auto serves = [&](const Value& size) { return size["scale"].number(99999) >= scale; };
    auto found = std::ranges::find_if(sizes, serves);
    const Value& taken = found == sizes.end() ? sizes.back() : *found;
    files::addSearchFolder(taken["path"].text());
    return static_cast<float>(taken["scale"].number(scale));
}

struct Fitted {
    Size design;
    stage::Fit fit = stage::Fit::NoBorder;
    float pictureScale = 1;
};

/// Keeps one side of the design, and makes the other one longer or shorter until the design has the window's shape.
Fitted fitOneSide(Size design, Size pixels, const std::string& mode) {
    const float wide = pixels.width / design.width, high = pixels.height / design.height;
    const std::map<std::string, float> scales = {{"FIXED_WIDTH", wide},
                                                 {"FIXED_HEIGHT", high},
                                                 {"FIXED_WIDTH_PRIOR", std::max(wide, high)},
                                                 {"FIXED_HEIGHT_PRIOR", std::min(wide, high)}};
    const auto known = scales.find(mode);
    if (known == scales.end()) {
        echoError("display - invalid CONFIG_SCREEN_AUTOSCALE \"{}\"", mode);
        takePicturesFor(1);
        return {design};
    }
    const float scale = known->second;
    return {{pixels.width / scale, pixels.height / scale}, stage::Fit::NoBorder, takePicturesFor(scale)};
}

Fitted fitAsConfigured(Size design, Size pixels, const std::string& mode) {
    static const std::map<std::string, stage::Fit> kWholeDesign = {{"", stage::Fit::ShowAll},
                                                                   {"SHOW_ALL", stage::Fit::ShowAll},
                                                                   {"NO_BORDER", stage::Fit::NoBorder},
                                                                   {"EXACT_FIT", stage::Fit::Exact}};
    const auto known = kWholeDesign.find(mode);
    return known == kWholeDesign.end() ? fitOneSide(design, pixels, mode) : Fitted{design, known->second};
}

ScreenMetrics metricsOf(Size visible, Size pixels, float pictureScale) {
    ScreenMetrics found;
    found.size = visible;
    found.sizeInPixels = pixels;
    found.width = found.right = visible.width;
    found.height = found.top = visible.height;
    found.cx = found.c_right = found.width / 2;
    found.cy = found.c_top = found.height / 2;
    found.c_left = -found.cx;
    found.c_bottom = -found.cy;
    found.contentScaleFactor = pictureScale;
    return found;
}

void tellLog() {
    echoInfo("CONFIG_SCREEN_AUTOSCALE = {}", config::CONFIG_SCREEN_AUTOSCALE);
    const std::pair<const char*, float> numbers[] = {{"CONFIG_SCREEN_WIDTH", config::CONFIG_SCREEN_WIDTH},
                                                     {"CONFIG_SCREEN_HEIGHT", config::CONFIG_SCREEN_HEIGHT},
                                                     {"widthInPixels", Screen.sizeInPixels.width},
                                                     {"heightInPixels", Screen.sizeInPixels.height},
                                                     {"contentScaleFactor", Screen.contentScaleFactor},
                                                     {"width", Screen.width},
                                                     {"height", Screen.height},
                                                     {"cx", Screen.cx},
                                                     {"cy", Screen.cy},
                                                     {"left", Screen.left},
                                                     {"right", Screen.right},
                                                     {"top", Screen.top},
                                                     {"bottom", Screen.bottom},
                                                     {"c_left", Screen.c_left},
                                                     {"c_right", Screen.c_right},
                                                     {"c_top", Screen.c_top},
                                                     {"c_bottom", Screen.c_bottom}};
    for (auto& [name, number] : numbers) echoInfo("{} = {:.2f}", name, number);
}

}  // namespace

void setUpScreen(const std::function<void(Size pixels)>& fitting) {
    const Size pixels = stage::sizeInPixels();
    float &width = config::CONFIG_SCREEN_WIDTH, &height = config::CONFIG_SCREEN_HEIGHT;
    if (width <= 0 || height <= 0) {
        width = pixels.width;
        height = pixels.height;
    }
    if (fitting) fitting(pixels);

    std::string& mode = config::CONFIG_SCREEN_AUTOSCALE;
    mode = upper(mode);
    const Size design{width, height};
    const Fitted fitted = fitting ? Fitted{design} : fitAsConfigured(design, pixels, mode);
    stage::setDesign(fitted.design, fitted.fit);
    width = fitted.design.width;
    height = fitted.design.height;
    const Rect visible = stage::visibleArea();
    Screen = metricsOf({visible.width, visible.height}, pixels, fitted.pictureScale);
    tellLog();
}
