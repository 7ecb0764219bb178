#pragma once

#include <string>
#include <string_view>

/// What the client remembers on this machine, a value a key. Written soon after a change, whole or not at
/// all; a file that can't be read is set aside and the last good one is used.
namespace preferences {

void open(const std::string& path);
bool boolean(std::string_view key, bool otherwise = false);
int integer(std::string_view key, int otherwise = 0);
std::string text(std::string_view key, std::string_view otherwise = {});
void set(std::string_view key, bool value);
void set(std::string_view key, int value);
void set(std::string_view key, std::string_view value);
inline void set(std::string_view key, const char* value) {
    set(key, std::string_view(value));
}
bool has(std::string_view key);
void remove(std::string_view key);
/// At once, without waiting for the end of the frame.
void flush();

}  // namespace preferences
