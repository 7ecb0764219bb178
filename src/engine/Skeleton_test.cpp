#include "engine/Skeleton.h"

#include "base/Files.h"
#include "engine/OnStage.h"
#include "engine/Timers.h"

#include <filesystem>

namespace {

// Two bones, 24 frames a second: "once" takes half a second, "round" a quarter.
constexpr const char* kFigure = R"({"size": [40, 80],
    "bones": [{"name": "head", "parent": "hip", "at": [0, 30]}, {"name": "hip", "at": [0, 20]}],
    "movements": {
        "once": {"frames": 12, "loop": false,
                 "bones": {"hip": [{"frame": 0}, {"frame": 12, "turn": 90}]},
                 "events": [{"frame": 0, "name": "begin"}, {"frame": 6, "name": "hit"}, {"frame": 12, "name": "end"}]},
        "round": {"frames": 6, "loop": true, "events": [{"frame": 3, "name": "step"}]}}})";

class Figures : public OnStage {
protected:
    void SetUp() override {
        OnStage::SetUp();
        folder_ = std::filesystem::temp_directory_path() / ("figures" + std::to_string(::getpid()));
        before_ = files::searchFolders();
        files::setSearchFolders({folder_});
        write("figure.xml", kFigure);
    }
    void TearDown() override {
        skeletons::forgetAll();
        files::setSearchFolders(before_);
        std::filesystem::remove_all(folder_);
        OnStage::TearDown();
    }

    void write(const std::string& name, std::string_view text) { files::write(folder_ / name, text); }
    std::string folder() const { return folder_.string() + "/"; }

    Skeleton& figure(const std::string& path = "figure.xml") {
        Skeleton& made = scene().add<Skeleton>(path);
        made.onMoment(made, [this](Skeleton::Moment moment, const std::string& movement) {
            const char* names[] = {"start ", "complete ", "around "};
            heard += names[static_cast<int>(moment)] + movement + ", ";
        });
        made.onFrame(made, [this](const Skeleton::FrameEvent& event) {
            EXPECT_GE(event.current, event.placed);
            heard += event.name + ", ";
        });
        frame();
        return made;
    }
    std::string said() { return std::exchange(heard, {}); }

    std::string heard;

private:
    std::filesystem::path folder_;
    std::vector<std::string> before_;
};

}  // namespace

TEST_F(Figures, TellWhatHappensInAMovement) {
    Skeleton& one = figure();
    one.play("once");
    pass(0.25);
    EXPECT_EQ(said(), "start once, begin, hit, ");
    pass(1);
    EXPECT_EQ(said(), "end, complete once, ");

    one.play("round");
    pass(0.5);
    EXPECT_EQ(said(), "start round, step, around round, step, around round, ");
    one.play("round", Skeleton::Loop::Once);
    pass(0.5);
    EXPECT_EQ(said(), "start round, step, complete round, ");
}

TEST_F(Figures, NeverLeaveAWaitHanging) {
    Skeleton& one = figure();
    one.play("dance");
    EXPECT_EQ(said(), "complete dance, ");
    EXPECT_EQ(newErrors(), 1);

    one.play("once");
    pass(0.25);
    one.play("round");
    said();
    pass(0.125);
    EXPECT_EQ(said(), "step, ") << "what was replaced doesn't complete";

    Skeleton broken;
    broken.onMoment(one, [this](Skeleton::Moment, const std::string& movement) { heard += movement; });
    broken.play("attack");
    EXPECT_EQ(said(), "attack") << "a figure without a file";

    broken.onMoment(one, [&](Skeleton::Moment, const std::string&) { broken.play("stand"); });
    broken.play("stand");
    frame();
    EXPECT_EQ(said(), "standstand") << "a wait that plays the next one gets its turn once a frame";
}

TEST_F(Figures, MayBeToldOtherwiseByTheirListeners) {
    Skeleton& one = figure();
    one.onFrame(one, [&](const Skeleton::FrameEvent& event) {
        if (event.name == "hit") one.play("round");
        if (event.name == "step") one.remove();
    });
    one.play("once");
    pass(1);
    EXPECT_EQ(said(), "start once, begin, hit, start round, step, ");
}

TEST_F(Figures, GoWithTheTimeScaleAndTheirOwnSpeed) {
    struct Case {
        double scale;
        float speed;
        bool paused;
        double frames;  // of 24 a second, after a quarter of a second
    } cases[] = {{1, 0.4f, false, 6}, {0.5, 0.4f, false, 3}, {1, 0.2f, false, 3}, {0, 0.4f, false, 0},
                 {1, 0.4f, true, 0},  {2, 0.4f, false, 12},  {1, 0, false, 0}};
    Skeleton& one = figure();
    for (auto& [scale, speed, paused, frames] : cases) {
        SCOPED_TRACE(fmt::format("scale {} speed {}", scale, speed));
        timers::setTimeScale(scale);
        one.setSpeed(speed);
        one.play("once");
        if (paused) one.pause();
        pass(0.25);
        // The hip turns by 90 degrees in 12 frames, and carries the head 30 above it.
        const double angle = frames / 12 * 1.5707963;
        EXPECT_NEAR(one.bonePosition("head").x, 20 + 30 * std::sin(angle), 0.01);
        EXPECT_NEAR(one.bonePosition("head").y, 20 + 30 * std::cos(angle), 0.01);
    }
}

TEST_F(Figures, CopiesGoOnAsTheirOriginals) {
    Skeleton& one = figure();
    one.play("once");
    pass(0.125);
    one.pause();
    std::unique_ptr<Node> made = one.clone();
    auto& copy = static_cast<Skeleton&>(scene().attach(std::move(made)));
    pass(0.25);
    EXPECT_EQ(copy.bonePosition("head"), one.bonePosition("head")) << "a paused one stands still";
    copy.resume();
    one.resume();
    pass(0.125);
    EXPECT_EQ(copy.bonePosition("head"), one.bonePosition("head"));
}

TEST_F(Figures, ShowSomeOfTheirBonesOnly) {
    // An arm and a body of 10 x 10 points each, side by side.
    const Png sheet{10, 10, 1, std::vector<std::uint8_t>(400, 255), {}};
    write("dressed.png", "");
    ASSERT_TRUE(sheet.write(folder() + "dressed.png"));
    write("dressed.plist", R"({"picture": "dressed.png", "frames": {"part.png": {"at": [0, 0, 10, 10]}}})");
    write("dressed.xml",
          R"({"size": [40, 40], "bones": [{"name": "arm", "at": [-10, 0]}, {"name": "body", "at": [10, 0]}],
        "slots": [{"name": "a", "bone": "arm", "frame": "part.png", "anchor": [5, 10]},
                  {"name": "b", "bone": "body", "frame": "part.png", "anchor": [5, 10]}]})");
    Skeleton& one = figure("dressed.xml");
    one.setAnchor(0, 0);
    const auto shown = [&] { return std::pair(seen(10, 5).r == 255, seen(30, 5).r == 255); };
    EXPECT_EQ(shown(), std::pair(true, true));
    one.showOnly({"arm", "a bone that it lacks"});
    EXPECT_EQ(shown(), std::pair(true, false));
    auto& copy = scene().attach(one.clone());
    one.setVisible(false);
    EXPECT_EQ(shown(), std::pair(true, false)) << "a copy shows the same";
    static_cast<Skeleton&>(copy).showOnly({});
    EXPECT_EQ(shown(), std::pair(true, true)) << "no bones mean all";
}

TEST_F(Figures, LearnEventsForAllOfTheirFile) {
    ASSERT_TRUE(skeletons::load("figure.xml"));
    Skeleton& other = figure();
    for (Skeleton* each : {&figure(), &other}) {
        each->addFrameEvent("once", 3, "added");
        each->addFrameEvent("once", 40, "late");
    }
    other.play("once");
    frame(0.3);
    EXPECT_EQ(said(), "start once, begin, added, hit, ") << "in their order, also when one frame is long";
    pass(0.25);
    EXPECT_EQ(said(), "end, late, complete once, ") << "nobody waits in vain";
}

TEST_F(Figures, StayAwayWhenTheirFileIsBroken) {
    std::string many = R"({"bones": [{"name": "a"})";
    for (int i = 0; i < 100000; ++i) many += R"(,{"name":"b"})";
    std::pair<const char*, std::string> cases[] = {
        {"cut off", std::string(kFigure).substr(0, 300)},
        {"a list", "[]"},
        {"a cycle", R"({"bones": [{"name": "a", "parent": "b"}, {"name": "b", "parent": "a"}]})"},
        {"a bone twice", R"({"bones": [{"name": "a"}, {"name": "a"}]})"},
        {"a hundred thousand bones", many + "]}"},
        {"no length", R"({"movements": {"a": {"frames": 0}}})"},
        {"text for a number", R"({"bones": [{"name": "a", "at": ["x", 1]}]})"},
        {"a key before the last",
         R"({"bones": [{"name": "a"}], "movements": {"m": {"frames": 9, "bones": {"a": [{"frame": 4}, {"frame": 2}]}}}})"},
        {"a slot on no bone", R"({"slots": [{"name": "a", "bone": "b", "frame": "c.png"}]})"},
        {"a rig that is missing", R"({"rig": "nobody.xml"})"},
        {"itself as a rig", R"({"rig": "broken.xml", "bones": 3})"},
        {"no sheet", R"({"bones": [{"name": "a"}], "slots": [{"name": "a", "bone": "a", "frame": "c.png"}]})"},
    };
    for (auto& [what, text] : cases) {
        SCOPED_TRACE(what);
        write("broken.xml", text);
        Skeleton& one = figure("broken.xml");
        EXPECT_EQ(newErrors(), 1);
        one.play("attack");
        EXPECT_NE(said().find("complete attack"), std::string::npos);
        one.remove();
        newErrors();
    }
}

TEST_F(Figures, AreRegisteredInTheBackground) {
    int loaded = 0, failed = 0;
    Owner owner;
    for (const char* path : {"figure.xml", "nobody.xml", "figure.xml"})
        skeletons::load(path, owner, [&](bool fine) { ++(fine ? loaded : failed); });
    for (int i = 0; i < 2000 && loaded + failed < 3; ++i) {
        frame();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(loaded, 2);
    EXPECT_EQ(failed, 1);
    EXPECT_TRUE(skeletons::known("figure.xml"));
    newErrors();
}
