#pragma once

#include <string_view>

/// One music track and any number of effects. Missing files give one error line and silence.
namespace sound {

void playMusic(std::string_view path, bool loop = true);
void stopMusic();
void pauseMusic();
void resumeMusic();
/// From its beginning again.
void rewindMusic();
/// The next track, opened ahead of time.
void preloadMusic(std::string_view path);
bool musicPlaying();

/// A number above 0 to stop it by; 0 when nothing plays.
int play(std::string_view path, bool loop = false);
void stop(int effect);
void pause(int effect);
void resume(int effect);
void stopAll();
void pauseAll();
void resumeAll();
bool playing(int effect);

/// False on a machine without a sound device.
bool available();
/// 0 to 1.
void setMusicVolume(float volume);
void setEffectVolume(float volume);
float musicVolume();
float effectVolume();

void preload(std::string_view path);
void forget(std::string_view path);

}  // namespace sound
