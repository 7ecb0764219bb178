#include "engine/LayoutEntry.h"

#include "base/Files.h"
#include "engine/Layout.h"
#include "engine/Textures.h"

#include <fmt/ranges.h>

#include <algorithm>

namespace {

constexpr int kMostNodes = 20000;
constexpr std::size_t kMostFaults = 5;  // that one error line tells
constexpr double kLargest = 1e6;
constexpr float kWidestStroke = 30;  // of a letter's outline, in points

std::string currentLanguage = "CN";
std::function<std::string(const std::string&)> textSource, pictureSource;
std::function<std::string(std::string_view)> traditional;

bool isColor(const std::string& text) {
    return (text.size() == 7 || text.size() == 9) && text[0] == '#' &&
           text.find_first_not_of("0123456789abcdefABCDEF", 1) == std::string::npos;
}

bool isPath(const std::string& name) {
    return name.empty() || name[0] == '#' || name.find_first_of("/.") != std::string::npos;
}

float limited(const Value& value) {
    return static_cast<float>(std::clamp(value.number(), -kLargest, kLargest));
}

}  // namespace

void layout::setLanguage(std::string language) {
    currentLanguage = std::move(language);
}
const std::string& layout::language() {
    return currentLanguage;
}
void layout::setTextSource(std::function<std::string(const std::string&)> source) {
    textSource = std::move(source);
}
void layout::setTraditional(std::function<std::string(std::string_view)> writer) {
    traditional = std::move(writer);
}
void layout::setPictureSource(std::function<std::string(const std::string&)> source) {
    pictureSource = std::move(source);
}

LayoutReading::LayoutReading(std::string path, const Value& from)
    : file(std::move(path)),
      root(from),
      sheet(root["styles"].text().empty() ? nullptr : LayoutFile::open(root["styles"].text())) {}

LayoutReading::~LayoutReading() {
    if (faults_.empty()) return;
    const std::size_t told = std::min(faults_.size(), kMostFaults);
    const std::string more = faults_.size() > told ? fmt::format(" (and {} more)", faults_.size() - told) : "";
    echoError("layout {}: {}{}", file, fmt::join(faults_.begin(), faults_.begin() + static_cast<long>(told), "; "),
              more);
}

void LayoutReading::fault(std::string_view key, const std::string& what) {
    std::string place;
    for (const Place& step : way_) {
        place += step.key;
        if (step.index >= 0) place += fmt::format("[{}]", step.index);
        place += '.';
    }
    place += key;
    if (place.ends_with('.')) place.pop_back();
    faults_.push_back(place.empty() ? what : place + " " + what);
}

bool LayoutReading::countNode() {
    if (++nodes_ == kMostNodes + 1) fault("", fmt::format("has more than {} nodes", kMostNodes));
    return nodes_ <= kMostNodes;
}

const Value& LayoutEntry::operator[](std::string_view key) const {
    const Value& said = own_[key];
    return said.isNothing() ? style_[key] : said;
}

float LayoutEntry::number(std::string_view key, float otherwise) const {
    const Value& value = (*this)[key];
    if (value.isNumber()) return limited(value);
    if (!value.isNothing()) reading.fault(key, "is no number");
    return otherwise;
}

bool LayoutEntry::truth(std::string_view key, bool otherwise) const {
    const Value& value = (*this)[key];
    if (!value.isNothing() && !value.isBool()) reading.fault(key, "is neither true nor false");
    return value.isBool() ? value.truth() : otherwise;
}

std::optional<Vec2> LayoutEntry::pair(std::string_view key) const {
    const Value& value = (*this)[key];
    if (value.isNothing()) return {};
    if (value.isNumber()) return Vec2{limited(value), limited(value)};
    if (value.size() == 2 && value[0].isNumber() && value[1].isNumber())
        return Vec2{limited(value[0]), limited(value[1])};
    reading.fault(key, "is no pair of numbers");
    return {};
}

std::optional<Size> LayoutEntry::size(std::string_view key) const {
    std::optional<Vec2> both = pair(key);
    if (!both) return {};
    if (both->x >= 0 && both->y >= 0) return Size{both->x, both->y};
    reading.fault(key, "is below zero");
    return {};
}

Insets LayoutEntry::insets(std::string_view key) const {
    const Value& value = (*this)[key];
    if (value.isNothing()) return {};
    if (value.isNumber()) return {limited(value), limited(value), limited(value), limited(value)};
    const bool numbers = std::ranges::all_of(value.items(), &Value::isNumber);
    if (value.size() == 4 && numbers)
        return {limited(value[0]), limited(value[1]), limited(value[2]), limited(value[3])};
    reading.fault(key, "is neither a number nor left, top, right and bottom");
    return {};
}

std::optional<Color> LayoutEntry::color(std::string_view key) const {
    const Value& value = (*this)[key];
    if (value.isNothing()) return {};
    if (value.isText() && isColor(value.text())) return Color::read(value.text());
    reading.fault(key, "is no colour");
    return {};
}

std::string LayoutEntry::word(std::string_view key, std::string_view otherwise) const {
    const Value& value = (*this)[key];
    if (!value.isNothing() && !value.isText()) reading.fault(key, "is no text");
    return value.isText() ? value.text() : std::string(otherwise);
}

std::string LayoutEntry::text(std::string_view key) const {
    const Value& value = (*this)[key];
    if (value.isNothing()) return {};
    if (value.isNumber()) return value.text();
    if (value.isObject()) {
        const Value& said = value.has(currentLanguage) ? value[currentLanguage] : value["CN"];
        if (!said.isText()) reading.fault(key, fmt::format("has no text for {}", currentLanguage));
        if (currentLanguage == "TW" && !value.has("TW") && traditional) return traditional(said.text());
        return said.text();
    }
    std::string text = word(key);
    return text.size() > 1 && text[0] == '@' && textSource ? textSource(text.substr(1)) : text;
}

std::string LayoutEntry::path(std::string_view key) const {
    const std::string name = word(key);
    return isPath(name) || !pictureSource ? name : pictureSource(name);
}

std::string LayoutEntry::existing(std::string_view key, bool (*exists)(std::string_view)) const {
    std::string found = path(key);
    if (!found.empty() && exists(found)) return found;
    if (const std::string named = word(key); !named.empty()) reading.fault(key, fmt::format("is missing: '{}'", named));
    return {};
}

std::string LayoutEntry::picture(std::string_view key) const {
    return existing(key, pictures::has);
}

std::string LayoutEntry::file(std::string_view key) const {
    return existing(key, files::exists);
}

int LayoutEntry::choice(std::string_view key, std::initializer_list<std::string_view> words) const {
    std::string said = word(key);
    if (said.empty()) return 0;
    auto found = std::ranges::find(words, said);
    if (found != words.end()) return static_cast<int>(found - words.begin());
    reading.fault(key, fmt::format("can't be '{}'", said));
    return 0;
}

TextStyle LayoutEntry::textStyle() const {
    TextStyle style;
    style.font = word("face");
    style.size = std::clamp(number("font", style.size), 1.0f, 400.0f);
    style.color = color("color").value_or(style.color);
    style.bold = number("bold");
    const Value& outline = (*this)["outline"];
    if (outline.isList()) {
        style.outline = limited(outline[0]);
        if (isColor(outline[1].text()))
            style.outlineColor = Color::read(outline[1].text());
        else
            reading.fault("outline", "has no colour");
    } else {
        style.outline = number("outline");
    }
    style.outline = std::clamp(style.outline, 0.0f, kWidestStroke);
    style.bold = std::clamp(style.bold, 0.0f, kWidestStroke);
    return style;
}

LayoutEntry LayoutEntry::inside(std::string_view key) const {
    for (const Value* value : {&own_[key], &style_[key]})
        if (!value->isNothing() && !value->isObject()) reading.fault(key, "is no object");
    return {reading, own_[key], style_[key]};
}
