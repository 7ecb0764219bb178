#pragma once

/// Posted when the player turns to another program, and when he comes back. No room listens yet: these are for whatever
/// has to stop and go on with him.
struct AppEnterBackground {};
struct AppEnterForeground {};

/// Where the running program stands, for every room that has to know it.
namespace game {

/// True while the main scene is on stage. The scenes keep it up to date.
extern bool LoadComplete;
/// True once the first log-in scene of this run of the program was made.
extern bool ReadLoginData;

/// Ends the connection, stops all managers, writes the preferences and closes the program.
void exit();

}  // namespace game
