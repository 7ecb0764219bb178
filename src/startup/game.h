#pragma once

#include "base/Value.h"

/// The life of the program, from the configuration to the last frame.
namespace game {

inline constexpr const char* APP_ENTER_BACKGROUND_EVENT = "APP_ENTER_BACKGROUND";
inline constexpr const char* APP_ENTER_FOREGROUND_EVENT = "APP_ENTER_FOREGROUND";

/// True while the main scene is on stage; the scenes say so.
extern bool LoadComplete;
/// The first log-in scene of the run was made.
extern bool ReadLoginData;

/// On an open stage, with what the settings file says. Ends at the log-in scene, which the next frames bring.
void startup(const Value& settings);
/// Leaves the game and ends the program.
void exit();

}  // namespace game
