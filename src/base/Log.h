#pragma once

#include <fmt/format.h>

#include <functional>
#include <string>

/// The log goes to standard error and to one watcher. Never write passwords, tokens or sign-on ids to it.
namespace logs {

enum class Level { Info, Error };

void write(Level level, const std::string& line);
/// Sets the function that is called for every line, also from other threads. An empty function ends that.
void watch(std::function<void(Level, const std::string&)> watcher);
/// The number of error lines since the program started. The tour fails when there was one.
int errorCount();
/// Keeps everything but errors off standard error. The watcher still gets every line.
void setQuiet(bool quiet);

}  // namespace logs

template <class... Arguments>
void echoInfo(fmt::format_string<Arguments...> text, Arguments&&... arguments) {
    logs::write(logs::Level::Info, fmt::format(text, std::forward<Arguments>(arguments)...));
}

template <class... Arguments>
void echoError(fmt::format_string<Arguments...> text, Arguments&&... arguments) {
    logs::write(logs::Level::Error, fmt::format(text, std::forward<Arguments>(arguments)...));
}
