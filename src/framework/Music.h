#pragma once

#include "engine/Sound.h"
#include "framework/Behavior.h"
#include "framework/ResM.h"

/// Plays music by its resource name, whatever the player's settings say; `Audio` asks them.
class Music : public Behavior {
public:
    /// What plays already goes on.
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
