#include "messages/CliPrompt.h"

#include "base/Files.h"
#include "base/Text.h"
#include "base/Value.h"

#include <unordered_map>

namespace {

Value readTable(const char* path) {
    return files::readObject(path).value_or(Value());
}

const Value& prompts() {
    static const Value table = readTable("res/texts/prompts.json");
    return table;
}

/// Characters and phrases that are written otherwise.
const std::unordered_map<std::string, std::string>& phrases() {
    static const auto all = [] {
        std::unordered_map<std::string, std::string> read;
        for (const auto& [phrase, other] : readTable("res/texts/traditional.json").entries())
            read.emplace(phrase, other.text());
        return read;
    }();
    return all;
}

const Value& codes() {
    static const Value table = readTable("res/texts/prompt-codes.json");
    return table;
}

}  // namespace

std::optional<std::string> CliPrompt::text(std::string_view key, std::string_view language) {
    const Value& prompt = prompts()[key];
    if (prompt[language].isText()) return prompt[language].text();
    if (language == "TW" && prompt["CN"].isText()) return traditional(prompt["CN"].text());
    return std::nullopt;
}

std::string CliPrompt::traditional(std::string_view chinese) {
    constexpr std::size_t kCharacter = 3, kLongest = 5 * kCharacter;  // bytes
    std::string text;
    for (std::size_t at = 0; at < chinese.size();) {
        std::size_t size = kLongest;
        auto known = phrases().end();
        for (; size > 0 && known == phrases().end(); size -= kCharacter)
            known = phrases().find(std::string(chinese.substr(at, size)));
        const std::size_t from = at;
        if (known == phrases().end()) {
            nextCharacter(chinese, at);
            text += chinese.substr(from, at - from);
        } else {
            at += known->first.size();
            text += known->second;
        }
    }
    return text;
}

std::string CliPrompt::keyOf(int code) {
    return codes()[std::to_string(code)].text();
}

std::optional<std::string> CliPrompt::tipsString(const Value& keyOrCode, std::string_view language) {
    if (keyOrCode.isText()) return text(keyOrCode.text(), language);
    if (!keyOrCode.isNumber()) return std::nullopt;
    const int code = keyOrCode.integer();
    const std::string key = keyOf(code);
    if (!key.empty()) return text(key, language);
    return text("error_code", language).value_or("error_code") + "：" + std::to_string(code);
}
