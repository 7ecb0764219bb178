#pragma once

#include <string>

/// What happens to errors that nobody caught: they are logged, reported to the user centre and, in a developer's game,
/// shown in a console. The console takes commands.
namespace qvDebug {

/// Hears of uncaught errors from now on.
void install();
void reportScriptError(const std::string& message);

bool isOpenDebug();
/// Only in a developer's game.
void changeDebugState(bool open);
/// "cls", "curlayer", "rm FILE".
void executeScript(const std::string& command);
void coutConsoleInfo(const std::string& text);
void clearConsoleInfo();

}  // namespace qvDebug
