#pragma once

#include <optional>
#include <string>
#include <string_view>

class Value;

/// Every text that prompts, dialogs and most captions show, by its key and language, and the key that stands for each
/// error code of the server. The texts ship with the game under `res/texts`, and are read when the first is asked for.
namespace CliPrompt {

/// The language is "CN", "EN" or "TW". Nothing when no such text exists.
std::optional<std::string> text(std::string_view key, std::string_view language);
/// Empty when no prompt stands for the code.
std::string keyOf(int code);
/// The text of a key or of an error code. A code that no prompt stands for is told by its number.
std::optional<std::string> tipsString(const Value& keyOrCode, std::string_view language);

}  // namespace CliPrompt
