#include "uikit/SkillText.h"

#include "framework/ResM.h"
#include "framework/ccs.h"

#include <cctype>

namespace {

struct Marker {
    std::size_t begin = std::string::npos, end = 0;  // `end` lies behind it
};

bool isDigit(char letter) {
    return std::isdigit(static_cast<unsigned char>(letter)) != 0;
}

/// A marker is "$", a small letter, digits, "$".
Marker findMarker(const std::string& text, std::size_t from) {
    for (std::size_t at = text.find('$', from); at != std::string::npos; at = text.find('$', at + 1)) {
        std::size_t end = at + 2;
        if (end >= text.size() || !std::islower(static_cast<unsigned char>(text[at + 1]))) continue;
        while (end < text.size() && isDigit(text[end])) ++end;
        if (end > at + 2 && end < text.size() && text[end] == '$') return {at, end + 1};
    }
    return {};
}

std::string pictureOf(const std::string& marker) {
    const std::string digits = marker.substr(2, marker.size() - 3);
    if (digits.size() == 2 && (marker[1] == 'u' || marker[1] == 'd')) {
        const std::string key = (marker[1] == 'u' ? "buff_UP" : "buff_down") + digits;
        if (res::has("textures", key)) return res::texture(key);
    }
    return res::common("cellBack3");
}

}  // namespace

std::unique_ptr<RichText> skillText(const std::string& text, float width, float size, Color color) {
    auto rich = std::make_unique<RichText>(width);
    const TextStyle style = ccs::outlined(size, color, size * 0.1f);
    std::size_t from = 0;
    for (Marker marker = findMarker(text, 0); marker.begin != std::string::npos; marker = findMarker(text, from)) {
        if (marker.begin > from) rich->text(text.substr(from, marker.begin - from), style);
        rich->picture(pictureOf(text.substr(marker.begin, marker.end - marker.begin)));
        from = marker.end;
    }
    if (from < text.size()) rich->text(text.substr(from), style);
    return rich;
}
