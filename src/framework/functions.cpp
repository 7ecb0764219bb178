#include "framework/functions.h"

#include "base/Files.h"
#include "base/Log.h"
#include "base/Text.h"
#include "config/GlobalConfig.h"
#include "engine/Timers.h"
#include "messages/CliPrompt.h"

void performWithDelay(std::function<void()> function, double delay) {
    static Owner everybody;
    timers::after(everybody, delay, std::move(function));
}

std::string getTips(const Value& keyOrCode, const std::vector<Value>& arguments) {
    const std::string text = CliPrompt::tipsString(keyOrCode, config::LANGUAGE).value_or(keyOrCode.text());
    return arguments.empty() || arguments.front().isNothing() ? text : formatText(text, arguments);
}

std::string getDispText(const Value& row, std::string_view column) {
    const std::string start = std::string(column) + "_";
    const Value& text = row[start + config::LANGUAGE];
    if (!text.isNothing()) return text.text();
    const std::string chinese = row[start + "CN"].text();
    return config::LANGUAGE == "TW" ? CliPrompt::traditional(chinese) : chinese;
}

std::string punctuated(std::string text, char mark) {
    if (config::LANGUAGE == "EN") return text + mark;
    switch (mark) {
        case '!':
            return text + "！";
        case '?':
            return text + "？";
        case '.':
            return text + "。";
        case ',':
            return text + "，";
        case ';':
            return text + "；";
        default:
            return text + "：";
    }
}

std::string joined(const std::string& start, char mark, const std::string& rest) {
    return punctuated(start, mark) + (config::LANGUAGE == "EN" ? " " : "") + rest;
}

std::string captioned(const std::string& caption, const Value& value) {
    return joined(caption, ':', value.text());
}

std::string bracketed(const std::string& text) {
    return config::LANGUAGE == "EN" ? "(" + text + ")" : "（" + text + "）";
}

std::string translatedPath(std::string_view path) {
    if (config::LANGUAGE == "CN") return std::string(path);
    if (split(path, "_cn.png").size() != 2 || (config::LANGUAGE != "TW" && config::LANGUAGE != "EN"))
        throw std::invalid_argument("invalid params str, nNum!=1");
    return replaced(path, "_cn.png", "_" + lower(config::LANGUAGE) + ".png");
}

std::string getLanguagePath(std::string_view path) {
    std::string translated = translatedPath(path);
    if (config::LANGUAGE == "CN" || files::exists(translated)) return translated;
    echoError("no picture {}", translated);
    return "res/asset/common/textures/comm_chipicon.png";
}

std::string formatTime_M_S(double seconds) {
    const std::int64_t whole = Value(seconds).whole();
    return fmt::format("{:02}:{:02}", whole / 60, whole % 60);
}

std::string formatTime_H_M_S(double seconds) {
    const std::int64_t whole = Value(seconds).whole();
    return fmt::format("{:02}:{:02}:{:02}", whole / 3600, whole / 60 % 60, whole % 60);
}

std::string stripExtension(std::string_view fileName) {
    const std::size_t dot = fileName.rfind('.');
    const bool extension =
        dot != std::string_view::npos && dot > 0 && dot + 1 < fileName.size() &&
        std::ranges::all_of(fileName.substr(dot + 1), [](unsigned char c) { return std::isalnum(c); });
    return std::string(extension ? fileName.substr(0, dot) : fileName);
}
