#include "messages/CliPrompt.h"

#include "base/Files.h"
#include "base/Log.h"
#include "base/Value.h"

namespace {

Value readTable(const char* path) {
    const std::optional<std::string> json = files::read(path);
    const std::optional<Value> table = json ? Value::parse(*json) : std::nullopt;
    if (!table) echoError("No texts for the player: {} is {}", path, json ? "broken" : "missing");
    return table.value_or(Value());
}

const Value& prompts() {
    static const Value table = readTable("res/texts/prompts.json");
    return table;
}

const Value& codes() {
    static const Value table = readTable("res/texts/prompt-codes.json");
    return table;
}

}  // namespace

std::optional<std::string> CliPrompt::text(std::string_view key, std::string_view language) {
    const Value& found = prompts()[key][language];
    if (!found.isText()) return std::nullopt;
    return found.text();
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
