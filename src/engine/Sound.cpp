#include "engine/Sound.h"

#include "base/Files.h"
#include "base/Log.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <map>
#include <memory>
#include <set>
#include <string>

namespace {

constexpr int kChannels = 32;  // effects at the same moment

struct FreeSound {
    void operator()(Mix_Chunk* effect) const { Mix_FreeChunk(effect); }
    void operator()(Mix_Music* music) const { Mix_FreeMusic(music); }
};
using Effect = std::unique_ptr<Mix_Chunk, FreeSound>;
using Track = std::unique_ptr<Mix_Music, FreeSound>;

struct State {
    bool tried = false, device = false;
    Track music, preloaded;
    std::string preloadedPath;
    std::map<std::string, Effect, std::less<>> effects;
    std::set<std::string, std::less<>> missing;  // told once, then silent
    int playing[kChannels] = {};                 // the number that was given out for each channel
    int last = 0;
    float musicVolume = 1, effectVolume = 1;
};

State& state() {
    static State* one = new State();
    return *one;
}

int loudness(float volume) {
    return static_cast<int>(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME + 0.5f);
}

/// Opens the sound device when the first sound is played. On a machine without one, this writes one line to the log,
/// and the game stays silent.
bool ready() {
    State& all = state();
    if (all.tried) return all.device;
    all.tried = true;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 || Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) != 0) {
        echoInfo("no sound on this machine: {}", SDL_GetError());
        return false;
    }
    Mix_Init(MIX_INIT_OGG);
    Mix_AllocateChannels(kChannels);
    return all.device = true;
}

bool tellMissing(std::string_view path, const char* why) {
    if (state().missing.insert(std::string(path)).second) echoError("no sound {}: {}", path, why);
    return false;
}

std::string fileOf(std::string_view path) {
    if (state().missing.count(path)) return {};
    std::string file = files::find(path);
    if (file.empty()) tellMissing(path, "not found");
    return file;
}

Mix_Chunk* effectAt(std::string_view path) {
    State& all = state();
    if (auto known = all.effects.find(path); known != all.effects.end()) return known->second.get();
    std::string file = fileOf(path);
    if (file.empty() || !ready()) return nullptr;
    Effect effect(Mix_LoadWAV(file.c_str()));
    if (!effect) {
        tellMissing(path, Mix_GetError());
        return nullptr;
    }
    return (all.effects[std::string(path)] = std::move(effect)).get();
}

Track openTrack(std::string_view path) {
    State& all = state();
    if (all.preloaded && all.preloadedPath == path) return std::move(all.preloaded);
    std::string file = fileOf(path);
    if (file.empty() || !ready()) return nullptr;
    Track track(Mix_LoadMUS(file.c_str()));
    if (!track) tellMissing(path, Mix_GetError());
    return track;
}

int channelOf(int effect) {
    if (effect <= 0 || !state().device) return -1;
    for (int channel = 0; channel < kChannels; ++channel)
        if (state().playing[channel] == effect) return channel;
    return -1;
}

}  // namespace

void sound::playMusic(std::string_view path, bool loop) {
    stopMusic();
    State& all = state();
    all.music = openTrack(path);
    if (!all.music) return;
    Mix_VolumeMusic(loudness(all.musicVolume));
    Mix_PlayMusic(all.music.get(), loop ? -1 : 1);
}

void sound::stopMusic() {
    if (!state().music) return;
    Mix_HaltMusic();
    state().music = nullptr;
}

void sound::pauseMusic() {
    if (state().music) Mix_PauseMusic();
}
void sound::resumeMusic() {
    if (state().music) Mix_ResumeMusic();
}
void sound::rewindMusic() {
    if (state().music) Mix_RewindMusic();
}
void sound::preloadMusic(std::string_view path) {
    state().preloaded = openTrack(path);
    state().preloadedPath = path;
}
bool sound::musicPlaying() {
    return state().music && Mix_PlayingMusic() && !Mix_PausedMusic();
}

int sound::play(std::string_view path, bool loop) {
    Mix_Chunk* effect = effectAt(path);
    int channel = effect ? Mix_PlayChannel(-1, effect, loop ? -1 : 0) : -1;
    if (channel < 0) return 0;
    Mix_Volume(channel, loudness(state().effectVolume));
    return state().playing[channel] = ++state().last;
}

void sound::stop(int effect) {
    if (int channel = channelOf(effect); channel >= 0) Mix_HaltChannel(channel);
}
void sound::pause(int effect) {
    if (int channel = channelOf(effect); channel >= 0) Mix_Pause(channel);
}
void sound::resume(int effect) {
    if (int channel = channelOf(effect); channel >= 0) Mix_Resume(channel);
}
void sound::stopAll() {
    if (state().device) Mix_HaltChannel(-1);
}
void sound::pauseAll() {
    if (state().device) Mix_Pause(-1);
}
void sound::resumeAll() {
    if (state().device) Mix_Resume(-1);
}
bool sound::playing(int effect) {
    int channel = channelOf(effect);
    return channel >= 0 && Mix_Playing(channel);
}

bool sound::available() {
    return ready();
}
void sound::setMusicVolume(float volume) {
    state().musicVolume = std::clamp(volume, 0.0f, 1.0f);
    if (state().music) Mix_VolumeMusic(loudness(volume));
}
void sound::setEffectVolume(float volume) {
    state().effectVolume = std::clamp(volume, 0.0f, 1.0f);
    if (state().device) Mix_Volume(-1, loudness(volume));
}
float sound::musicVolume() {
    return state().musicVolume;
}
float sound::effectVolume() {
    return state().effectVolume;
}

void sound::preload(std::string_view path) {
    effectAt(path);
}

void sound::forget(std::string_view path) {
    State& all = state();
    if (auto known = all.effects.find(path); known != all.effects.end()) all.effects.erase(known);
    if (auto known = all.missing.find(path); known != all.missing.end()) all.missing.erase(known);
}
