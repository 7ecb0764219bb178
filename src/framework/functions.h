#pragma once

#include "base/Value.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// What any screen may want: texts and pictures in the player's language, times as text, a call later on.

/// Once, at the first frame by which the delay has passed. Outlives scenes and can't be ended: hold what it uses by
/// Ref.
void performWithDelay(std::function<void()> function, double delay);

/// The prompt text of a key or an error code in the current language, its placeholders filled; a key without a text
/// gives itself.
std::string getTips(const Value& keyOrCode, const std::vector<Value>& arguments = {});
/// Ends a text with "!", "?" or ":" as the current language writes it.
std::string punctuated(std::string text, char mark);
/// Puts a text in brackets as the current language writes them.
std::string bracketed(const std::string& text);
/// Turns "..._cn.png" into the current language's picture; one that doesn't exist gives the fallback picture.
std::string getLanguagePath(std::string_view path);

std::string formatTime_M_S(double seconds);
std::string formatTime_H_M_S(double seconds);

std::string stripExtension(std::string_view fileName);
