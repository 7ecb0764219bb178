#pragma once

#include <optional>
#include <string>
#include <string_view>

class Value;

/// The texts of prompts, dialogs and most captions, by key and language, and the keys that belong to the server's error
/// codes. The texts ship with the game under `res/texts`, and are read when the first one is asked for.
/// Screens use `getTips` of `framework/functions.h`, which knows the player's language.
namespace CliPrompt {

/// The text of a key in "CN", "EN" or "TW". Gives nothing when no such text exists. "TW" takes the Chinese text in
/// traditional characters unless it has one of its own.
std::optional<std::string> text(std::string_view key, std::string_view language);
/// The key of the prompt for an error code, or an empty text when the code has none.
std::string keyOf(int code);
/// The text of a key or of an error code. For a code without a prompt the text tells the number.
std::optional<std::string> tipsString(const Value& keyOrCode, std::string_view language);

/// Writes a Chinese text in traditional characters, with the words that are used with them.
std::string traditional(std::string_view chinese);

}  // namespace CliPrompt
