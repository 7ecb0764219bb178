#include "base/Text.h"

#include "base/Value.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace {

std::string_view withoutSpaceAround(std::string_view text) {
    constexpr std::string_view kSpace = " \t\r\n\f\v";
    const std::size_t first = text.find_first_not_of(kSpace);
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(kSpace) - first + 1);
}

std::string changed(std::string_view text, char from, char to, int by) {
    std::string result(text);
    for (char& c : result)
        if (c >= from && c <= to) c = static_cast<char>(c + by);
    return result;
}

/// True for a character that leaves nothing on the screen, or changes how the characters round it are drawn.
bool isUnseen(char32_t character) {
    constexpr std::pair<char32_t, char32_t> kUnseen[] = {
        {0, 0x1F},        {0x7F, 0xA0},     {0xAD, 0xAD},     {0x34F, 0x34F},   {0x61C, 0x61C},
        {0x115F, 0x1160}, {0x1680, 0x1680}, {0x17B4, 0x17B5}, {0x180B, 0x180F}, {0x2000, 0x200F},
        {0x2028, 0x202F}, {0x205F, 0x206F}, {0x2800, 0x2800}, {0x3164, 0x3164}, {0xE000, 0xF8FF},
        {0xFE00, 0xFE0F}, {0xFEFF, 0xFEFF}, {0xFFA0, 0xFFA0}, {0xFFF0, 0xFFFF}, {0xE0000, 0x10FFFF}};
    return std::ranges::any_of(
        kUnseen, [character](const auto& range) { return range.first <= character && character <= range.second; });
}

/// A placeholder in a text, such as "%05.2f".
struct Placeholder {
    bool left = false, zeros = false, plus = false;
    int width = 0, precision = -1;
    char kind = 0;
    std::size_t length = 0;
};

Placeholder readPlaceholder(std::string_view text) {
    Placeholder found;
    std::size_t at = 1;
    auto number = [&] {
        int value = 0;
        while (at < text.size() && text[at] >= '0' && text[at] <= '9')
            value = std::min(value * 10 + text[at++] - '0', 99);
        return value;
    };
    for (; at < text.size() && std::string_view("-0+ #").find(text[at]) != std::string_view::npos; ++at) {
        found.left |= text[at] == '-';
        found.zeros |= text[at] == '0';
        found.plus |= text[at] == '+';
    }
    found.width = number();
    if (at < text.size() && text[at] == '.') {
        ++at;
        found.precision = number();
    }
    if (at < text.size()) found.kind = text[at++];
    found.length = at;
    return found;
}

std::optional<std::string> filled(const Placeholder& placeholder, const Value& argument) {
    std::string text;
    switch (placeholder.kind) {
        case 's':
            if (!argument.isText() && !argument.isNumber()) return {};
            text = argument.text();
            break;
        case 'd':
        case 'i':
        case 'u':
        case 'f':
        case 'g': {
            std::optional<double> number =
                argument.isNumber() ? argument.number() : readNumber(argument.isText() ? argument.text() : "");
            if (!number || !std::isfinite(*number)) return {};
            if (placeholder.kind == 'f') {
                char buffer[400];
                const int precision = placeholder.precision < 0 ? 6 : placeholder.precision;
                auto end = std::to_chars(buffer, buffer + sizeof buffer, *number, std::chars_format::fixed, precision);
                text.assign(buffer, end.ptr);
            } else {
                text = numberText(placeholder.kind == 'g' ? *number : std::trunc(*number));
            }
            if (placeholder.plus && *number >= 0) text.insert(text.begin(), '+');
            break;
        }
        default:
            return {};
    }
    const std::size_t width = static_cast<std::size_t>(placeholder.width), length = utf8len(text);
    if (length >= width) return text;
    if (placeholder.left) return text.append(width - length, ' ');
    const bool zeros = placeholder.zeros && placeholder.kind != 's';
    const bool sign = zeros && !text.empty() && (text[0] == '-' || text[0] == '+');
    return text.insert(sign ? 1 : 0, width - length, zeros ? '0' : ' ');
}

}  // namespace

std::optional<double> readNumber(std::string_view text) {
    text = withoutSpaceAround(text);
    if (text.starts_with('+')) text.remove_prefix(1);
    double number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(number)) return {};
    return number;
}

double roundHalfUp(double number) {
    return std::floor(number + 0.5);
}

std::string numberText(double number) {
    char buffer[32];
    const bool whole = number == std::trunc(number) && std::abs(number) <= kLargestWhole;
    auto end = whole ? std::to_chars(buffer, buffer + sizeof buffer, static_cast<std::int64_t>(number))
                     : std::to_chars(buffer, buffer + sizeof buffer, number);
    return std::string(buffer, end.ptr);
}

std::vector<std::string> split(std::string_view text, std::string_view delimiter) {
    std::vector<std::string> parts;
    if (delimiter.empty()) return parts;
    for (std::size_t next; (next = text.find(delimiter)) != std::string_view::npos;
         text.remove_prefix(next + delimiter.size()))
        parts.emplace_back(text.substr(0, next));
    parts.emplace_back(text);
    return parts;
}

std::string trim(std::string_view text) {
    return std::string(withoutSpaceAround(text));
}

std::string upper(std::string_view text) {
    return changed(text, 'a', 'z', 'A' - 'a');
}
std::string lower(std::string_view text) {
    return changed(text, 'A', 'Z', 'a' - 'A');
}

std::string replaced(std::string_view text, std::string_view what, std::string_view with) {
    std::string result;
    if (what.empty()) return std::string(text);
    for (std::size_t next; (next = text.find(what)) != std::string_view::npos; text.remove_prefix(next + what.size()))
        result.append(text.substr(0, next)).append(with);
    return result.append(text);
}

char32_t nextCharacter(std::string_view text, std::size_t& at) {
    auto first = static_cast<unsigned char>(text[at++]);
    if (first < 0x80) return first;
    const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC2 ? 1 : 0;
    if (more == 0 || first > 0xF4 || at + static_cast<std::size_t>(more) > text.size()) return kNoCharacter;
    char32_t character = first & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        auto next = static_cast<unsigned char>(text[at + static_cast<std::size_t>(i)]);
        if ((next & 0xC0) != 0x80) return kNoCharacter;
        character = character << 6 | (next & 0x3F);
    }
    constexpr char32_t kSmallest[] = {0, 0x80, 0x800, 0x10000};
    if (character < kSmallest[more] || character > 0x10FFFF || (character >= 0xD800 && character < 0xE000))
        return kNoCharacter;
    at += static_cast<std::size_t>(more);
    return character;
}

std::string oneLine(std::string text) {
    std::ranges::replace_if(
        text, [](unsigned char one) { return one < ' '; }, ' ');
    return text;
}

bool isReadable(std::string_view text) {
    constexpr char32_t kWideBlank = 0x3000;
    bool seen = false;
    for (std::size_t at = 0; at < text.size();) {
        const char32_t character = nextCharacter(text, at);
        if (isUnseen(character)) return false;
        seen |= character != ' ' && character != kWideBlank;
    }
    return seen;
}

std::size_t utf8len(std::string_view text) {
    std::size_t count = 0;
    for (std::size_t at = 0; at < text.size(); ++count) nextCharacter(text, at);
    return count;
}
int textUnits(std::string_view text) {
    int units = 0;
    for (const char byte : text) {
        const auto value = static_cast<unsigned char>(byte);
        const bool begins = value < 0x80 || (value >= 0xc2 && value <= 0xf4);
        units += begins + (value >= 0xe0 && value < 0xf0);
    }
    return units;
}

std::string toUtf8(char32_t character) {
    if (character < 0x80) return {static_cast<char>(character)};
    std::string text;
    int more = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    constexpr int kLead[] = {0, 0xC0, 0xE0, 0xF0};
    text += static_cast<char>(kLead[more] | static_cast<int>(character >> (6 * more)));
    while (more-- > 0) text += static_cast<char>(0x80 | (character >> (6 * more) & 0x3F));
    return text;
}

std::string formatText(std::string_view text, const std::vector<Value>& arguments) {
    std::string result;
    std::size_t next = 0;
    while (!text.empty()) {
        const std::size_t percent = text.find('%');
        result.append(text.substr(0, percent));
        if (percent == std::string_view::npos) break;
        text.remove_prefix(percent);
        if (text.substr(0, 2) == "%%") {
            result += '%';
            text.remove_prefix(2);
            continue;
        }
        const Placeholder placeholder = readPlaceholder(text);
        const bool takes =
            placeholder.kind != 0 && std::string_view("sdiufg").find(placeholder.kind) != std::string_view::npos;
        std::optional<std::string> value;
        if (takes && next < arguments.size()) value = filled(placeholder, arguments[next]);
        if (takes) ++next;
        result.append(value ? *value : std::string(text.substr(0, takes ? placeholder.length : 1)));
        text.remove_prefix(takes ? placeholder.length : 1);
    }
    return result;
}
