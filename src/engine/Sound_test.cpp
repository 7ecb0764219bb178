#include "engine/Sound.h"

#include "base/Files.h"
#include "base/Log.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace {

/// A second of silence.
std::string wave() {
    auto number = [](unsigned value, int bytes) {
        std::string text;
        for (int i = 0; i < bytes; ++i) text += static_cast<char>(value >> 8 * i & 255);
        return text;
    };
    std::string samples(22050, '\x80');
    return "RIFF" + number(36 + 22050, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) +
           number(22050, 4) + number(22050, 4) + number(1, 2) + number(8, 2) + "data" + number(22050, 4) + samples;
}

}  // namespace

TEST(Sounds, PlayByNumberAndAreSilentWhereAFileIsMissing) {
    std::string path = std::filesystem::temp_directory_path() / ("sound" + std::to_string(::getpid()) + ".wav");
    files::write(path, wave());
    int first = sound::play(path, true), second = sound::play(path);
    EXPECT_GT(first, 0);
    EXPECT_NE(first, second);
    sound::stop(first);
    EXPECT_FALSE(sound::playing(first));
    EXPECT_TRUE(sound::playing(second));
    int third = sound::play(path);
    sound::stop(first);
    EXPECT_TRUE(sound::playing(third)) << "an old number stops nothing that came after it";

    sound::playMusic(path);
    EXPECT_TRUE(sound::musicPlaying());
    sound::pauseMusic();
    EXPECT_FALSE(sound::musicPlaying());

    int errors = logs::errorCount();
    for (int i = 0; i < 3; ++i) {
        EXPECT_EQ(sound::play("nothing.ogg"), 0);
        sound::playMusic("nothing.ogg");
    }
    EXPECT_EQ(logs::errorCount(), errors + 1);
    EXPECT_FALSE(sound::musicPlaying());
    sound::stopAll();
    std::filesystem::remove(path);
}
