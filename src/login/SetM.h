#pragma once

#include <string_view>

/// Whether the player wants music and sounds. Remembered on this machine.
namespace SetM {

/// Starts the music of the log-in, if it is wanted.
void init();
bool Music();
bool Sound();
void controlMusic(bool on);
void controlSound(bool on);
/// In a loop, if music is wanted.
void playMusic(std::string_view key);

}  // namespace SetM
