#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Value;

// Numbers as texts, texts in parts, UTF-8, and texts with gaps to fill.

/// The number that a text denotes, white space around it allowed; nothing when it denotes none.
std::optional<double> readNumber(std::string_view text);
/// Halves go up: 2.5 gives 3, -2.5 gives -2.
double roundHalfUp(double number);
/// Whole numbers without a fraction, others as short as they read back.
std::string numberText(double number);

/// Empty parts stay: "a,,b" has three, the empty text has one.
std::vector<std::string> split(std::string_view text, std::string_view delimiter);
std::string trim(std::string_view text);
std::string upper(std::string_view text);
std::string lower(std::string_view text);
std::string replaced(std::string_view text, std::string_view what, std::string_view with);

/// The next whole character of UTF-8 text, moving `at` behind it. Broken bytes read as U+FFFD, one at a time.
char32_t nextCharacter(std::string_view text, std::size_t& at);
std::size_t utf8len(std::string_view text);
std::string toUtf8(char32_t character);

/// Fills the placeholders of a text that comes from data: "%d", "%s", "%.2f", "%02d" and the like, "%%" is
/// "%". A placeholder whose argument is missing or of the wrong kind stays standing.
std::string formatText(std::string_view text, const std::vector<Value>& arguments);
