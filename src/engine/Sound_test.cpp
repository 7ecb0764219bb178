#include "engine/Sound.h"

#include "base/Files.h"
#include "base/Log.h"
#include "engine/Tune.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <thread>

namespace {

/// Files of sound that go with the test.
class Sounds : public testing::Test {
protected:
    void SetUp() override { std::filesystem::create_directories(folder_); }
    void TearDown() override {
        sound::stopMusic();
        sound::stopAll();
        std::filesystem::remove_all(folder_);
    }

    /// A WAV file that is as loud as these numbers, each for a tenth of a second.
    std::string wave(const std::string& name, const std::vector<int>& loudness) const {
        auto number = [](std::size_t value, int bytes) {
            std::string text;
            for (int i = 0; i < bytes; ++i) text += static_cast<char>(value >> 8 * i & 255);
            return text;
        };
        std::string samples;
        for (const int loud : loudness)
            for (int i = 0; i < kTenth; ++i)
                samples += number(static_cast<std::size_t>(std::lround(loud * std::sin(i * kWhole))), 2);
        std::string path = folder_ / (name + ".wav");
        files::write(path, "RIFF" + number(36 + samples.size(), 4) + "WAVEfmt " + number(16, 4) + number(1, 2) +
                               number(1, 2) + number(Tune::kRate, 4) + number(2 * Tune::kRate, 4) + number(2, 2) +
                               number(16, 2) + "data" + number(samples.size(), 4) + samples);
        return path;
    }
    std::string ogg(const std::string& name, const std::vector<int>& loudness, const std::string& options = {}) const {
        const std::string path = wave(name, loudness), command = "oggenc --quiet " + options + " " + path;
        EXPECT_EQ(std::system(command.c_str()), 0);
        return folder_ / (name + ".ogg");
    }

    /// The peak of each following tenth of a second.
    static std::vector<float> peaks(Tune& tune, int tenths) {
        std::vector<float> found;
        for (int i = 0; i < tenths; ++i) {
            std::vector<float> samples(2 * kTenth);
            tune.addTo(samples.data(), kTenth, 1);
            found.push_back(*std::ranges::max_element(samples));
        }
        return found;
    }

    static constexpr int kTenth = Tune::kRate / 10;
    static constexpr double kWhole = 70 * 2 * 3.14159265358979 / kTenth;  // the tone ends each tenth where it began
    std::filesystem::path folder_ = std::filesystem::temp_directory_path() / ("sound" + std::to_string(::getpid()));
};

}  // namespace

TEST_F(Sounds, PlayByNumberAndAreSilentWhereAFileIsMissing) {
    const std::string path = wave("soft", std::vector<int>(10, 0));
    const int first = sound::play(path, true), second = sound::play(path);
    EXPECT_GT(first, 0);
    EXPECT_NE(first, second);
    EXPECT_EQ(sound::play(path), second) << "what several ask for at the same moment is heard once";
    sound::stop(first);
    EXPECT_FALSE(sound::playing(first));
    EXPECT_TRUE(sound::playing(second));
    sound::forgetUnused();
    EXPECT_TRUE(sound::playing(second));
    const int third = sound::play(path, true);
    sound::stop(first);
    EXPECT_TRUE(sound::playing(third)) << "an old number stops nothing that came after it";

    const int errors = logs::errorCount();
    for (int i = 0; i < 3; ++i) {
        EXPECT_EQ(sound::play("nothing.ogg"), 0);
        sound::playMusic("nothing.ogg");
    }
    EXPECT_EQ(logs::errorCount(), errors + 1);
    EXPECT_FALSE(sound::musicPlaying());
}

TEST_F(Sounds, MusicIsTakenUpWhereItWasLeft) {
    const std::string city = ogg("city", std::vector<int>(20, 0)), fight = ogg("fight", std::vector<int>(20, 0));
    sound::playMusic(city);
    while (sound::musicSecond() < 0.3) std::this_thread::sleep_for(std::chrono::milliseconds(5));
    sound::playMusic(fight);
    EXPECT_TRUE(sound::musicPlaying());
    EXPECT_LT(sound::musicSecond(), 0.2);
    sound::pauseMusic();
    EXPECT_FALSE(sound::musicPlaying());
    sound::takeUpMusic(fight);
    EXPECT_TRUE(sound::musicPlaying());
    sound::stopMusic();  // as a fight does at its end
    sound::takeUpMusic(city);
    EXPECT_GE(sound::musicSecond(), 0.3);
    sound::playMusic(city);
    EXPECT_LT(sound::musicSecond(), 0.2);
}

TEST_F(Sounds, ATuneGoesRoundWithoutItsIntroductionAndFadesWhenItWaits) {
    const auto tune = Tune::open(ogg("tune", {8000, 16000, 24000}, "--comment LOOPSTART=" + std::to_string(kTenth)));
    ASSERT_TRUE(tune);
    tune->begin(true);
    const std::vector<float> expected{.25f, .5f, .75f, .5f, .75f, .5f}, heard = peaks(*tune, 6);
    for (std::size_t i = 0; i < heard.size(); ++i) EXPECT_NEAR(heard[i], expected[i], .1f) << i;

    tune->setHeard(false);
    std::vector<float> samples(2 * 2 * kTenth);
    tune->addTo(samples.data(), 2 * kTenth, 1);
    EXPECT_TRUE(tune->silent());
    float step = 0;
    for (std::size_t i = 2; i < samples.size(); i += 2) step = std::max(step, std::abs(samples[i] - samples[i - 2]));
    EXPECT_LT(step, .09f) << "a tune that is cut off clicks";
    EXPECT_EQ(peaks(*tune, 1)[0], 0);

    tune->begin(false, .2);
    EXPECT_NEAR(tune->second(), .2, .01);
    peaks(*tune, 2);
    EXPECT_FALSE(tune->heard());
    EXPECT_FALSE(Tune::open(wave("noise", {0})));
}
