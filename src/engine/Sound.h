#pragma once

#include "base/Owner.h"

#include <functional>
#include <string_view>

/// Plays one piece of music and any number of sounds at once. A missing file writes one error line and stays silent.
/// What begins or ends in the middle fades, and what is too loud together is softened, so that nothing ever clicks.
namespace sound {

void playMusic(std::string_view path, bool loop = true);
/// Plays music in a loop. A tune that was left less than a minute ago goes on from there.
void takeUpMusic(std::string_view path);
void stopMusic();
void pauseMusic();
void resumeMusic();
/// Plays the music from its beginning.
void rewindMusic();
/// Opens a piece of music before it is needed.
void preloadMusic(std::string_view path);
bool musicPlaying();
/// How far the music is.
double musicSecond();

/// Plays a sound and gives the number by which it can be stopped. Gives 0 when nothing plays. A sound that is asked for
/// several times at the same moment, such as by five fighters at once, is heard once.
int play(std::string_view path, bool loop = false);
void stop(int effect);
void pause(int effect);
void resume(int effect);
void stopAll();
void pauseAll();
void resumeAll();
bool playing(int effect);

/// False when the machine has no sound device.
bool available();
/// Volumes go from 0 to 1.
void setMusicVolume(float volume);
void setEffectVolume(float volume);
float musicVolume();
float effectVolume();

/// Reads a sound on another thread. `done` runs on the main thread, also when that fails.
void preload(std::string_view path, Owner& owner, std::function<void()> done);
void forget(std::string_view path);
/// Frees the memory of all effects but those that are heard now.
void forgetUnused();

}  // namespace sound
