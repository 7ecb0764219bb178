#include "framework/Audio.h"

#include "base/Log.h"
#include "config/GlobalConfig.h"
#include "engine/Sound.h"
#include "framework/ResM.h"

namespace {

bool silent() {
    return false;
}
bool (*wantsMusic)() = silent;
bool (*wantsSound)() = silent;

std::string pathOf(std::string_view name) {
    return name.find('/') == std::string_view::npos ? res::sound(name) : std::string(name);
}

}  // namespace

void Audio::setSettings(bool (*music)(), bool (*sound)()) {
    wantsMusic = music;
    wantsSound = sound;
}

void Audio::playMusic(std::string_view name, bool loop) {
    if (!wantsMusic()) return;
    std::string path = pathOf(name);
    if (config::DEBUG > 1) echoInfo("music {}, loop {}", path, loop);
    sound::stopMusic();
    if (!path.empty()) sound::playMusic(path, loop);
}

void Audio::takeUpMusic(std::string_view name) {
    if (!wantsMusic()) return;
    std::string path = pathOf(name);
    if (config::DEBUG > 1) echoInfo("music {}, taken up", path);
    if (!path.empty()) sound::takeUpMusic(path);
}

void Audio::stopMusic() {
    sound::stopMusic();
}
void Audio::pauseMusic() {
    sound::pauseMusic();
}
void Audio::resumeMusic() {
    if (wantsMusic()) sound::resumeMusic();
}
void Audio::rewindMusic() {
    sound::rewindMusic();
}
bool Audio::isMusicPlaying() {
    return sound::musicPlaying();
}
bool Audio::willPlayMusic() {
    return sound::available();
}
float Audio::getMusicVolume() {
    return sound::musicVolume();
}
void Audio::setMusicVolume(float volume) {
    sound::setMusicVolume(volume);
}

void Audio::preloadMusic(std::string_view name) {
    std::string path = pathOf(name);
    if (config::DEBUG > 1) echoInfo("preload music {}", path);
    if (!path.empty()) sound::preloadMusic(path);
}

int Audio::playSound(std::string_view name, bool loop) {
    if (!wantsSound()) {
        echoInfo("sounds are off: {}", name);
        return 0;
    }
    std::string path = pathOf(name);
    if (config::DEBUG > 1) echoInfo("sound {}, loop {}", path, loop);
    return path.empty() ? 0 : sound::play(path, loop);
}

void Audio::stopSound(int handle) {
    sound::stop(handle);
}
void Audio::pauseSound(int handle) {
    sound::pause(handle);
}
void Audio::resumeSound(int handle) {
    sound::resume(handle);
}
void Audio::stopAllSounds() {
    sound::stopAll();
}
void Audio::pauseAllSounds() {
    sound::pauseAll();
}
void Audio::resumeAllSounds() {
    sound::resumeAll();
}

float Audio::getSoundsVolume() {
    return sound::effectVolume();
}
void Audio::setSoundsVolume(float volume) {
    sound::setEffectVolume(volume);
}

void Audio::preloadSound(std::string_view name, Owner& owner, std::function<void()> done) {
    std::string path = pathOf(name);
    if (config::DEBUG > 1) echoInfo("preload {}", path);
    sound::preload(path, owner, std::move(done));
}

void Audio::unloadSound(std::string_view name) {
    sound::forget(pathOf(name));
}
