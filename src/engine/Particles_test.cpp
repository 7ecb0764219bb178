#include "engine/Particles.h"

#include "base/Files.h"
#include "engine/OnStage.h"
#include "engine/Timers.h"

#include <filesystem>

namespace {

class Sparks : public OnStage {
protected:
    void SetUp() override {
        OnStage::SetUp();
        files::write(path, R"({"picture": "none.png", "most": 50, "rate": 100, "duration": 0.5, "life": [0.25, 0]})");
    }
    void TearDown() override {
        std::filesystem::remove(path);
        OnStage::TearDown();
    }

    Particles& sparks() {
        Particles& made = scene().add<Particles>(path);
        newErrors();  // the picture is missing; what flies doesn't depend on it
        frame();
        return made;
    }

    std::string path = std::filesystem::temp_directory_path() / ("sparks" + std::to_string(::getpid()) + ".plist");
};

}  // namespace

TEST_F(Sparks, EndSoftlyByTheirTimeOrWhenStopped) {
    struct Case {
        const char* what;
        double duration, stoppedAt, scale, alive, gone;
    } cases[] = {
        {"as its file says", 0.5, 9, 1, 0.7, 0.8},
        {"in slow motion", 0.5, 9, 0.5, 1.4, 1.6},
        {"endless until stopped", -1, 2, 1, 2.2, 2.3},
    };
    for (auto& [what, duration, stoppedAt, scale, alive, gone] : cases) {
        SCOPED_TRACE(what);
        timers::setTimeScale(scale);
        Particles& one = sparks();
        EXPECT_EQ(one.duration(), 0.5);
        one.setDuration(duration);
        one.setRemoveWhenDone(true);
        pass(std::min(stoppedAt, alive));
        if (stoppedAt < alive) {
            one.stop();
            pass(alive - stoppedAt);
        }
        EXPECT_FALSE(one.finished());
        const Ref<Particles> known = one;
        pass(gone - alive);
        EXPECT_FALSE(known) << "it leaves by itself";
    }
}

TEST_F(Sparks, StayAwayWhenTheirFileIsBroken) {
    for (const char* text : {"", "[1, 2]", R"({"picture": 7})"}) {
        files::write(path, text);
        const Particles one(path);
        EXPECT_EQ(newErrors(), 1) << text;
        EXPECT_TRUE(one.finished());
    }
}
