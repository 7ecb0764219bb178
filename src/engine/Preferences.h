#pragma once

#include <string>
#include <string_view>

/// The settings and other values that the client keeps on this machine, each under a key. They are written soon after a
/// change. A file that can't be read is set aside, and the last good one is used.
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
/// Writes changes at once instead of after this frame.
void flush();

}  // namespace preferences
