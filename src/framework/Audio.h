#pragma once

#include "base/Owner.h"

#include <functional>
#include <string_view>

/// Plays music and sounds, if the player's settings allow it. A sound is named by its resource key ("SFX_002") or path.
namespace Audio {

/// The player's settings say here whether he wants to hear music and sounds. Until then everything is silent.
void setSettings(bool (*music)(), bool (*sound)());

void playMusic(std::string_view name, bool loop = true);
/// Plays music in a loop. A tune that was left less than a minute ago goes on from there.
void takeUpMusic(std::string_view name);
void stopMusic();
void pauseMusic();
void resumeMusic();
void rewindMusic();
bool isMusicPlaying();
/// Tells whether this machine can play music.
bool willPlayMusic();
float getMusicVolume();
void setMusicVolume(float volume);
void preloadMusic(std::string_view name);

/// Gives a number for `stopSound`, or 0 when nothing is played.
int playSound(std::string_view name, bool loop = false);
void stopSound(int handle);
void pauseSound(int handle);
void resumeSound(int handle);
void stopAllSounds();
void pauseAllSounds();
void resumeAllSounds();
float getSoundsVolume();
void setSoundsVolume(float volume);
/// Reads a sound in the background, and then calls `done`.
void preloadSound(
    std::string_view name, Owner& owner, std::function<void()> done = [] {});
void unloadSound(std::string_view name);

}  // namespace Audio
