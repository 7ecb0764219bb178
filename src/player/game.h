#pragma once

/// Where the running program stands, for every room that has to know it.
namespace game {

inline constexpr const char* APP_ENTER_BACKGROUND_EVENT = "APP_ENTER_BACKGROUND";
inline constexpr const char* APP_ENTER_FOREGROUND_EVENT = "APP_ENTER_FOREGROUND";

/// True while the main scene is on stage. The scenes keep it up to date.
extern bool LoadComplete;
/// True once the first log-in scene of this run of the program was made.
extern bool ReadLoginData;

/// Ends the connection, stops all managers, writes the preferences and closes the program.
void exit();

}  // namespace game
