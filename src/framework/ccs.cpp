#include "framework/ccs.h"

#include "framework/functions.h"

Color ccs::qualityColor(int grade) {
    constexpr Color kGrades[] = {COLOR_G_WHITE, COLOR_G_GREEN, COLOR_G_BLUE, COLOR_G_PURPLE, COLOR_G_ORANGE};
    return grade >= 1 && grade <= 5 ? kGrades[grade - 1] : COLOR_G_WHITE;
}

Color ccs::legible(Color color) {
    constexpr float kLightEnough = 160, kWhite = 255;
    const float light = 0.3f * color.r + 0.59f * color.g + 0.11f * color.b;
    const float share = std::clamp((kLightEnough - light) / (kWhite - light), 0.0f, 1.0f);
    const auto lighter = [share](std::uint8_t part) {
        return static_cast<std::uint8_t>(part + (kWhite - part) * share);
    };
    return {lighter(color.r), lighter(color.g), lighter(color.b), color.a};
}

std::unique_ptr<Sprite> ccs::imageText(std::string_view path) {
    return std::make_unique<Sprite>(translatedPath(path));
}

TextStyle ccs::plain(float size, Color color) {
    TextStyle style;
    style.size = size;
    style.color = color;
    return style;
}

TextStyle ccs::outlined(float size, Color color, float width) {
    TextStyle style = plain(size, color);
    style.outline = width;
    return style;
}

void ccs::enlargeTouch(Node& button) {
    constexpr float kSmallest = 80;
    button.setTouchMargin(std::max(0.0f, (kSmallest - button.size().width) / 2),
                          std::max(0.0f, (kSmallest - button.size().height) / 2));
}
