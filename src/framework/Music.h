#pragma once

#include "engine/Sound.h"
#include "framework/Behavior.h"
#include "framework/ResM.h"

/// Plays music by its resource key, even when the player has switched music off. `Audio` respects his settings.
class Music : public Behavior {
public:
    /// Does nothing when this music is playing already.
    void play(std::string_view name) {
        if (playName_ == name) return;
        playName_ = name;
        sound::playMusic(ResM::getSoundPath(name));
    }
    void stop() {
        sound::stopMusic();
        playName_.clear();
    }

private:
    std::string playName_;
};
