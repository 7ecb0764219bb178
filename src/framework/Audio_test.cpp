#include "framework/Audio.h"

#include "framework/ResM.h"
#include "framework/TestFiles.h"

#include <gtest/gtest.h>

TEST(Audio, WhatThePlayerSwitchedOffStaysSilent) {
    const TestFiles files;
    res::load();
    static bool music, sound;
    Audio::setSettings([] { return music; }, [] { return sound; });
    music = sound = true;
    Audio::preloadMusic("bgm_01");
    Audio::playMusic("bgm_01");
    EXPECT_TRUE(Audio::isMusicPlaying());
    EXPECT_GT(Audio::playSound("SFX_002"), 0);

    music = sound = false;
    Audio::playMusic("bgm_02");
    EXPECT_TRUE(Audio::isMusicPlaying()) << "the track there was isn't touched";
    EXPECT_EQ(Audio::playSound("SFX_002"), 0);
    Audio::pauseMusic();
    Audio::resumeMusic();
    EXPECT_FALSE(Audio::isMusicPlaying());
    music = true;
    Audio::resumeMusic();
    EXPECT_TRUE(Audio::isMusicPlaying());
    Audio::stopMusic();
    Audio::setSettings([] { return false; }, [] { return false; });
}
