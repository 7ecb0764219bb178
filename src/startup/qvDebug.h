#pragma once

#include <string>

/// Handles exceptions that nothing else has caught: they are logged, reported to the user centre and, in a developer's
/// game, shown in a console that takes commands.
namespace qvDebug {

/// Begins to handle uncaught exceptions.
void install();
void reportScriptError(const std::string& message);

bool isOpenDebug();
/// Opens or closes the console. Other games than a developer's have none.
void changeDebugState(bool open);
/// Runs a command: "cls" clears the console, "curlayer" names the components of the screen opened last, "rm FILE"
/// removes a file of the player's data.
void executeScript(const std::string& command);
void coutConsoleInfo(const std::string& text);
void clearConsoleInfo();

}  // namespace qvDebug
