#pragma once

#include <string_view>

/// Music and sounds as the player's settings allow. Sounds are named by their resource key ("SFX_002") or path.
namespace Audio {

/// Whether the player wants them; the settings answer. Silent until somebody does.
void setSettings(bool (*music)(), bool (*sound)());

void playMusic(std::string_view name, bool loop = true);
void stopMusic();
void pauseMusic();
void resumeMusic();
void rewindMusic();
bool isMusicPlaying();
/// Whether this machine can play any.
bool willPlayMusic();
float getMusicVolume();
void setMusicVolume(float volume);
void preloadMusic(std::string_view name);

/// A handle to stop it by; 0 when nothing plays.
int playSound(std::string_view name, bool loop = false);
void stopSound(int handle);
void pauseSound(int handle);
void resumeSound(int handle);
void stopAllSounds();
void pauseAllSounds();
void resumeAllSounds();
float getSoundsVolume();
void setSoundsVolume(float volume);
void preloadSound(std::string_view name);
void unloadSound(std::string_view name);

}  // namespace Audio
