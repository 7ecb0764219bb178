#pragma once

#include <string_view>

/// Remembers whether the player wants music and sounds.
namespace SetM {

/// Reads the settings, and starts the music of the log-in if the player wants music.
void init();
bool Music();
bool Sound();
void controlMusic(bool on);
void controlSound(bool on);
/// Plays the music again and again, if the player wants music.
void playMusic(std::string_view key);

}  // namespace SetM
