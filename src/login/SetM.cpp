#include "login/SetM.h"

#include "engine/Preferences.h"
#include "framework/Audio.h"

namespace {

constexpr const char* kLoginMusic = "bgm_01";

struct State {
    bool Music = false, Sound = false;
};
State state;

void store(const char* key, bool on) {
    preferences::set(key, on);
    preferences::flush();
}

}  // namespace

void SetM::init() {
    if (preferences::integer("isFirstLogin") == 0) {
        preferences::set("isFirstLogin", 1);
        preferences::set("Music", true);
        store("Sound", true);
    }
    state = {preferences::boolean("Music"), preferences::boolean("Sound")};
    playMusic(kLoginMusic);
}

bool SetM::Music() {
    return state.Music;
}
bool SetM::Sound() {
    return state.Sound;
}

void SetM::controlMusic(bool on) {
    state.Music = on;
    if (!on) Audio::pauseMusic();
    if (on && !Audio::isMusicPlaying()) Audio::playMusic(kLoginMusic);
    store("Music", on);
}

void SetM::controlSound(bool on) {
    state.Sound = on;
    if (!on) Audio::stopAllSounds();
    store("Sound", on);
}

void SetM::playMusic(std::string_view key) {
    if (state.Music) Audio::playMusic(key);
}
