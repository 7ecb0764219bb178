#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Value;

// Helpers for numbers in texts, for splitting texts, for UTF-8, and for texts with placeholders.

/// Reads a number, with white space around it allowed. Gives nothing when the text is no number.
std::optional<double> readNumber(std::string_view text);
/// Rounds to a whole number, halves upward: 2.5 gives 3, and -2.5 gives -2.
double roundHalfUp(double number);
/// Writes whole numbers without a fraction, and others as short as they can be read back exactly.
std::string numberText(double number);

/// Splits a text. Empty parts are kept: "a,,b" has three parts, and the empty text has one.
std::vector<std::string> split(std::string_view text, std::string_view delimiter);
std::string trim(std::string_view text);
std::string upper(std::string_view text);
std::string lower(std::string_view text);
std::string replaced(std::string_view text, std::string_view what, std::string_view with);
/// Puts blanks in the place of line breaks and other control characters. For names and messages of other players, which
/// may not break the lines of a screen.
std::string oneLine(std::string text);

/// Stands for a byte that belongs to no character.
inline constexpr char32_t kNoCharacter = 0xFFFD;
/// Reads the next character of UTF-8 text and moves `at` behind it. Gives kNoCharacter for a broken one.
char32_t nextCharacter(std::string_view text, std::size_t& at);
/// True when somebody who reads the text sees at least one character, and none that nobody can see, such as control
/// characters and blanks without width. Only plain blanks may stand between the others. Names have to be so.
bool isReadable(std::string_view text);
std::size_t utf8len(std::string_view text);
/// The room that a text takes: characters whose UTF-8 form has three bytes, as the Chinese ones, count two, all others
/// one. Bytes that begin no character don't count.
int textUnits(std::string_view text);
std::string toUtf8(char32_t character);

/// Fills the placeholders of a text that comes from data: "%d", "%s", "%.2f", "%02d" and the like; "%%" gives "%". A
/// placeholder whose argument is missing or of the wrong kind stays as it is.
std::string formatText(std::string_view text, const std::vector<Value>& arguments);
