#pragma once

#include "base/Value.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// Helpers for any screen: texts and pictures in the player's language, times as text, a call later on.

/// Calls the function once, after so many seconds. It is called even when its scene has gone, and can't be ended, so it
/// must hold nodes and components by Ref. Components have a `performWithDelay` of their own, which ends with them.
void performWithDelay(std::function<void()> function, double delay);

/// Gives the prompt for a key or an error code in the current language, with the arguments in its placeholders. A key
/// that has no prompt is given back as it is.
std::string getTips(const Value& keyOrCode, const std::vector<Value>& arguments = {});
/// A text out of a table, from the column of the current language: "Name" reads `Name_CN`, `Name_EN` or `Name_TW`. A
/// row without that column gives its Chinese text.
std::string getDispText(const Value& row, std::string_view column);
/// Puts one of "!?:.,;" behind a text, as the current language writes it.
std::string punctuated(std::string text, char mark);
/// Joins two parts of a sentence with such a mark: "That name is too long, up to 12 letters fit".
std::string joined(const std::string& start, char mark, const std::string& rest);
/// Puts a value behind its caption: "Power: 120".
std::string captioned(const std::string& caption, const Value& value);
/// Puts a text in brackets as the current language writes them.
std::string bracketed(const std::string& text);
/// Turns "..._cn.png" into the path that the picture has in the current language, whether it exists or not.
std::string translatedPath(std::string_view path);
/// Turns "..._cn.png" into the picture of the current language, or into a stand-in when there is no such picture.
std::string getLanguagePath(std::string_view path);

/// Gives "62:05".
std::string formatTime_M_S(double seconds);
/// Gives "01:02:05".
std::string formatTime_H_M_S(double seconds);

/// Gives "hero.role" for "hero.role.xml".
std::string stripExtension(std::string_view fileName);
