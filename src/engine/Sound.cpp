#include "engine/Sound.h"

#include "base/Files.h"
#include "base/Log.h"
#include "engine/Stage.h"
#include "engine/Tune.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <mutex>
#include <set>
#include <span>
#include <string>
#include <vector>

namespace {

constexpr int kChannels = 32;             // effects at the same moment
constexpr int kPiece = 512;               // samples that are mixed at a time: 12 milliseconds
constexpr int kFadeOut = 60;              // milliseconds in which an effect goes that is stopped
constexpr Uint64 kTogether = 50;          // milliseconds: an effect that begins twice within them is heard once
constexpr Uint64 kRemembers = 60 * 1000;  // milliseconds: so long a tune can be taken up where it was left
constexpr float kLoud = 0.8f;             // what goes beyond is bent down softly

struct FreeEffect {
    void operator()(Mix_Chunk* effect) const { Mix_FreeChunk(effect); }
};
struct Effect {
    std::unique_ptr<Mix_Chunk, FreeEffect> samples;
    Uint64 begun = 0;  // when it was last played once, and under which number
    int number = 0;
};
struct Music {
    std::string path;
    std::shared_ptr<Tune> tune;
};
/// Where a tune was when it stopped, and when that happened.
struct Left {
    double second = 0;
    Uint64 when = 0;
};

struct State {
    bool tried = false, device = false;
    Music music, preloaded;
    std::map<std::string, Left, std::less<>> left;  // by the paths of the tunes
    std::mutex mixing;                              // protects what the sound device's thread plays
    std::vector<std::shared_ptr<Tune>> tunes;       // the current one, and those that fade out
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

/// Adds the music to silence. The sound device's thread calls this before it adds the effects.
void mixMusic(void*, Uint8* bytes, int size) {
    const std::lock_guard lock(state().mixing);
    for (const auto& tune : state().tunes)
        tune->addTo(reinterpret_cast<float*>(bytes), size / static_cast<int>(2 * sizeof(float)), state().musicVolume);
}

/// Keeps the sum of all that is heard within what a loudspeaker can show.
void soften(void*, Uint8* bytes, int size) {
    auto* samples = reinterpret_cast<float*>(bytes);
    for (float& sample : std::span(samples, static_cast<std::size_t>(size) / sizeof(float)))
        if (const float beyond = (std::abs(sample) - kLoud) / (1 - kLoud); beyond > 0)
            sample = std::copysign(kLoud + (1 - kLoud) * std::tanh(beyond), sample);
}

/// Opens the sound device when the first sound is played. On a machine without one, this writes one line to the log,
/// and the game stays silent.
bool ready() {
    State& all = state();
    if (all.tried) return all.device;
    all.tried = true;
    // The tunes come at this rate for two ears. SDL must convert for other devices, and not let the mix follow them.
    constexpr int kMayDiffer = 0;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 ||
        Mix_OpenAudioDevice(Tune::kRate, AUDIO_F32SYS, 2, kPiece, nullptr, kMayDiffer) != 0) {
        echoInfo("no sound on this machine: {}", SDL_GetError());
        return false;
    }
    Mix_Init(MIX_INIT_OGG);
    Mix_AllocateChannels(kChannels);
    Mix_HookMusic(mixMusic, nullptr);
    Mix_SetPostMix(soften, nullptr);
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

struct Samples {
    std::unique_ptr<Mix_Chunk, FreeEffect> read;
    std::string fault;  // why there are none
};

/// Reads the samples of a file. May run on any thread.
Samples samplesOf(const std::string& file) {
    static std::mutex reading;  // the library that reads them isn't made for several threads
    const std::lock_guard lock(reading);
    Samples samples{std::unique_ptr<Mix_Chunk, FreeEffect>(Mix_LoadWAV(file.c_str())), {}};
    if (!samples.read) samples.fault = Mix_GetError();
    return samples;
}

Effect* keepEffect(std::string_view path, Samples samples) {
    State& all = state();
    if (auto known = all.effects.find(path); known != all.effects.end()) return &known->second;
    if (!samples.read) {
        tellMissing(path, samples.fault.c_str());
        return nullptr;
    }
    Effect& made = all.effects[std::string(path)];
    made.samples = std::move(samples.read);
    return &made;
}

Effect* effectAt(std::string_view path) {
    State& all = state();
    if (auto known = all.effects.find(path); known != all.effects.end()) return &known->second;
    const std::string file = fileOf(path);
    return file.empty() || !ready() ? nullptr : keepEffect(path, samplesOf(file));
}

std::shared_ptr<Tune> openTune(std::string_view path) {
    if (Music& ahead = state().preloaded; ahead.tune && ahead.path == path) return std::move(ahead.tune);
    const std::string file = fileOf(path);
    if (file.empty() || !ready()) return nullptr;
    std::shared_ptr<Tune> tune = Tune::open(file);
    if (!tune) tellMissing(path, "not an OGG file");
    return tune;
}

void startMusic(std::string_view path, bool loop, double second) {
    sound::stopMusic();
    State& all = state();
    all.music = {std::string(path), openTune(path)};
    if (!all.music.tune) return;
    all.music.tune->begin(loop, second);
    const std::lock_guard lock(all.mixing);
    all.tunes.push_back(all.music.tune);
}

int channelOf(int effect) {
    if (effect <= 0 || !state().device) return -1;
    for (int channel = 0; channel < kChannels; ++channel)
        if (state().playing[channel] == effect) return channel;
    return -1;
}

}  // namespace

void sound::playMusic(std::string_view path, bool loop) {
    startMusic(path, loop, 0);
}

void sound::takeUpMusic(std::string_view path) {
    State& all = state();
    if (all.music.tune && all.music.path == path) return resumeMusic();
    const auto left = all.left.find(path);
    const bool remembered = left != all.left.end() && SDL_GetTicks64() - left->second.when < kRemembers;
    startMusic(path, true, remembered ? left->second.second : 0);
}

void sound::stopMusic() {
    State& all = state();
    const std::lock_guard lock(all.mixing);
    std::erase_if(all.tunes, [](const auto& tune) { return tune->silent(); });
    if (!all.music.tune) return;
    all.left[all.music.path] = {all.music.tune->second(), SDL_GetTicks64()};
    all.music.tune->setHeard(false);
    all.music = {};
}

void sound::pauseMusic() {
    const std::lock_guard lock(state().mixing);
    if (state().music.tune) state().music.tune->setHeard(false);
}
void sound::resumeMusic() {
    const std::lock_guard lock(state().mixing);
    if (state().music.tune) state().music.tune->setHeard(true);
}
void sound::rewindMusic() {
    const std::lock_guard lock(state().mixing);
    if (state().music.tune) state().music.tune->rewind();
}
void sound::preloadMusic(std::string_view path) {
    state().preloaded = {std::string(path), openTune(path)};
}
bool sound::musicPlaying() {
    const std::lock_guard lock(state().mixing);
    return state().music.tune && state().music.tune->heard();
}
double sound::musicSecond() {
    const std::lock_guard lock(state().mixing);
    return state().music.tune ? state().music.tune->second() : 0;
}

int sound::play(std::string_view path, bool loop) {
    Effect* effect = effectAt(path);
    if (!effect) return 0;
    const Uint64 now = SDL_GetTicks64();
    if (!loop && now - effect->begun < kTogether && playing(effect->number)) return effect->number;
    const int channel = Mix_PlayChannel(-1, effect->samples.get(), loop ? -1 : 0);
    if (channel < 0) return 0;
    Mix_Volume(channel, loudness(state().effectVolume));
    const int number = state().playing[channel] = ++state().last;
    if (!loop) effect->begun = now, effect->number = number;
    return number;
}

void sound::stop(int effect) {
    const int channel = channelOf(effect);
    if (channel < 0) return;
    state().playing[channel] = 0;
    Mix_Paused(channel) ? Mix_HaltChannel(channel) : Mix_FadeOutChannel(channel, kFadeOut);
}
void sound::pause(int effect) {
    if (const int channel = channelOf(effect); channel >= 0) Mix_Pause(channel);
}
void sound::resume(int effect) {
    if (const int channel = channelOf(effect); channel >= 0) Mix_Resume(channel);
}
void sound::stopAll() {
    for (const int effect : state().playing) stop(effect);
}
void sound::pauseAll() {
    if (state().device) Mix_Pause(-1);
}
void sound::resumeAll() {
    if (state().device) Mix_Resume(-1);
}
bool sound::playing(int effect) {
    const int channel = channelOf(effect);
    return channel >= 0 && Mix_Playing(channel);
}

bool sound::available() {
    return ready();
}
void sound::setMusicVolume(float volume) {
    const std::lock_guard lock(state().mixing);
    state().musicVolume = std::clamp(volume, 0.0f, 1.0f);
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

void sound::preload(std::string_view path, Owner& owner, std::function<void()> done) {
    const bool wanted = !path.empty() && !state().effects.count(path);
    const std::string name(path), file = wanted ? fileOf(path) : "";
    if (file.empty() || !ready()) return stage::inBackground([] {}, owner, std::move(done));
    auto samples = std::make_shared<Samples>();
    stage::inBackground([samples, file] { *samples = samplesOf(file); }, owner,
                        [samples, name, done = std::move(done)] {
                            keepEffect(name, std::move(*samples));
                            done();
                        });
}

void sound::forgetUnused() {
    std::set<const Mix_Chunk*> heard;
    for (int channel = 0; state().device && channel < kChannels; ++channel)
        if (Mix_Playing(channel)) heard.insert(Mix_GetChunk(channel));
    std::erase_if(state().effects, [&](const auto& effect) { return heard.count(effect.second.samples.get()) == 0; });
}

void sound::forget(std::string_view path) {
    State& all = state();
    if (auto known = all.effects.find(path); known != all.effects.end()) all.effects.erase(known);
    if (auto known = all.missing.find(path); known != all.missing.end()) all.missing.erase(known);
}
