#pragma once

#include <fmt/format.h>

#include <functional>
#include <string>

/// The log goes to standard error and to whoever asks for its lines. It never holds passwords, tokens or
/// sign-on ids.
namespace logs {

enum class Level { Info, Error };

void write(Level level, const std::string& line);
/// Called for every line after it is written, also from other threads. There is one; an empty function takes it away.
void watch(std::function<void(Level, const std::string&)> watcher);
/// Error lines since the start of the program. The tour fails when there was one.
int errorCount();
/// Only errors are written; a watcher still hears all.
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
