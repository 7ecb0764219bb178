#include "engine/Textures.h"

#include "base/Files.h"
#include "base/Ids.h"
#include "engine/Digits.h"
#include "engine/OnStage.h"
#include "engine/Particles.h"
#include "engine/Sprite.h"

#include <SDL.h>
#include <libdeflate.h>

#include <chrono>
#include <filesystem>
#include <thread>

namespace {

/// Two search folders of its own, with pictures as they ship.
class Pictures : public OnStage {
protected:
    void SetUp() override {
        OnStage::SetUp();
        before_ = files::searchFolders();
        root_ = (std::filesystem::temp_directory_path() / genUUID()).string() + "/";
        files::setSearchFolders({root_ + "first", root_ + "painted"});
    }
    void TearDown() override {
        files::setSearchFolders(before_);
        std::filesystem::remove_all(root_);
        OnStage::TearDown();
    }

    void write(const std::string& file, const std::string& text) { ASSERT_TRUE(files::write(root_ + file, text)); }
    /// A picture of one colour that tells two pixels a point.
    std::string png(int width, int height, Color color) {
        Png made{width, height, 1, {}, {}};
        for (int i = 0; i < width * height; ++i)
            made.pixels.insert(made.pixels.end(), {color.r, color.g, color.b, 255});
        write("made.png", "");
        EXPECT_TRUE(made.write(root_ + "made.png"));
        std::string bytes = files::read(root_ + "made.png").value();
        std::string density{"\0\0\0\x09pHYs\0\0\x16\x25\0\0\x16\x25\x01", 17};
        const Uint32 sum = SDL_crc32(0, density.data() + 4, 13);
        for (int shift = 24; shift >= 0; shift -= 8) density += static_cast<char>(sum >> shift);
        return bytes.insert(33, density);
    }
    /// A picture as our painter writes it: each row begins with the number of its way. The sums of its parts are
    /// missing, so that the library would refuse it.
    static std::string painted(char width, char height, const std::string& rows) {
        std::string packed(100 + rows.size(), '\0');
        libdeflate_compressor* packer = libdeflate_alloc_compressor(6);
        packed.resize(libdeflate_zlib_compress(packer, rows.data(), rows.size(), packed.data(), packed.size()));
        libdeflate_free_compressor(packer);
        const auto part = [](const std::string& kind, const std::string& data) {
            return std::string(3, '\0') + static_cast<char>(data.size()) + kind + data + std::string(4, '\0');
        };
        const std::string none(3, '\0');
        return "\x89PNG\r\n\x1a\n" + part("IHDR", none + width + none + height + "\x08\x06" + none) +
               part("IDAT", packed) + part("IEND", "");
    }
    /// A picture of 4 x 3 pixels, of which only the right half can be seen.
    static std::string rightHalf(Color color) {
        const std::string pixel{static_cast<char>(color.r), static_cast<char>(color.g), static_cast<char>(color.b),
                                '\xff'};
        std::string rows;
        for (int y = 0; y < 3; ++y) rows += std::string(9, '\0') + pixel + pixel;
        return painted(4, 3, rows);
    }
    /// Lets work on other threads come back.
    template <class Function>
    void waitFor(Function done) {
        for (int i = 0; i < 2000 && !done(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            frame();
        }
        EXPECT_TRUE(done());
    }

private:
    std::vector<std::string> before_;
    std::string root_;
};

constexpr Color Red{255, 0, 0, 255}, Blue{0, 0, 255, 255};

}  // namespace

TEST_F(Pictures, TellTheirDensityAndBorders) {
    write("first/button.png", png(60, 20, Red));
    write("first/button.slice.json", "[8, 2, 4, 6]");
    const Picture button = pictures::get("button.png");
    EXPECT_EQ(button.size, (Size{30, 10}));
    EXPECT_EQ(button.slice, (Insets{4, 1, 2, 3}));
    EXPECT_FALSE(pictures::find("missing.png"));
    EXPECT_EQ(newErrors(), 0);
    pictures::get("missing.png");
    pictures::get("missing.png");
    EXPECT_EQ(newErrors(), 1);
}

TEST_F(Pictures, ASheetOfCharactersIsAFont) {
    write("first/gold.png", png(40, 20, Red));
    write("first/gold.plist", R"({"picture": "gold.png", "frames": {
        "gold_é.png": {"at": [0, 0, 20, 20]}, "gold_龙.png": {"at": [20, 0, 16, 20]}, "gold_plus.png": {"at": [0, 0, 8, 8]}}})");
    pictures::loadSheet("gold.plist");
    Digits text;
    text.setPrefix("#gold_");
    text.setText("é龙+");
    EXPECT_EQ(text.size(), (Size{22, 10}));
}

TEST_F(Pictures, APackedStripKeepsItsCells) {
    // Three characters, 10 points each; the first begins after 4 transparent points, the last ends before 4.
    write("first/strip.png", png(44, 20, Red));
    write("first/strip.plist", R"({"picture": "strip.png",
        "frames": {"strip": {"at": [0, 0, 44, 20], "size": [60, 20], "offset": [8, 0]}}})");
    pictures::loadSheet("strip.plist");
    scene().add<StripLabel>("02", "#strip", Size{10, 10}).setAnchor(0, 0);
    const Png screen = core::screen();
    std::string across;
    for (const float x : {2, 6, 12, 18}) across += at(screen, x, 5) == Red ? 'x' : '.';
    EXPECT_EQ(across, ".xx.");
}

TEST_F(Pictures, FramesStandWhereTheirBordersWere) {
    write("first/sheet.png", png(40, 20, Red));
    write("first/sheet.plist", R"({"picture": "sheet.png", "frames": {
        "a.png": {"at": [2, 2, 16, 12], "size": [40, 40], "offset": [20, 4], "slice": [2, 2, 2, 2]}, "b.png": {"at": [20, 0, 20, 20]}}})");
    EXPECT_FALSE(pictures::has("#a.png"));
    pictures::loadSheet("sheet.plist");
    const Picture frame = pictures::get("#a.png");
    EXPECT_EQ(frame.size, (Size{20, 20}));
    EXPECT_EQ(frame.offset, (Vec2{10, 12}));
    EXPECT_EQ(frame.drawn, (Size{8, 6}));
    EXPECT_TRUE(frame.sliced);
    EXPECT_EQ(pictures::framesOf("sheet.plist"), (std::vector<std::string>{"a.png", "b.png"}));
    auto& sprite = scene().add<Sprite>("#a.png");
    sprite.setAnchor(0, 0);
    pictures::forget("sheet.plist");
    EXPECT_FALSE(pictures::has("#a.png"));
    EXPECT_EQ(seen(14, 15), Red) << "an emptied cache blanks nothing";
}

TEST_F(Pictures, AreFoundInTheSheetTheyWerePackedInto) {
    for (const char* name : {"painted/ui/a.png", "painted/ui/b.png"}) write(name, png(4, 4, Red));
    write("painted/res/asset/packed.json",
          R"({"ui/a.png": "packs/ui.plist", "ui/b.png": "packs/ui.plist", "ui/c.png": "packs/none.plist"})");
    write("painted/packs/ui.png", png(8, 4, Red));
    write("painted/packs/ui.plist",
          R"({"picture": "ui.png", "frames": {"ui/a.png": {"at": [0, 0, 4, 4]}, "ui/b.png": {"at": [4, 0, 4, 4]}}})");
    EXPECT_EQ(pictures::get("ui/a.png").texture, pictures::get("ui/b.png").texture);
    EXPECT_FALSE(pictures::has("ui/c.png"));
    pictures::forgetAll();

    write("first/ui/b.png", png(6, 6, Blue));
    EXPECT_EQ(pictures::get("ui/b.png").size, (Size{3, 3})) << "a real file of an earlier folder wins";

    const std::size_t before = pictures::memory();
    pictures::get("ui/a.png");
    EXPECT_EQ(pictures::memory(), before + 8 * 4 * 4);
    pictures::forget("ui/a.png");
    EXPECT_EQ(pictures::memory(), before);
}

TEST_F(Pictures, AreForgottenUnlessSomebodyShowsThem) {
    for (const char* name : {"shown", "unused"}) {
        write(fmt::format("first/{}.png", name), png(4, 4, Red));
        write(fmt::format("first/{}.plist", name),
              fmt::format(R"({{"picture": "{0}.png", "frames": {{"#{0}": {{"at": [0, 0, 2, 4]}}}}}})", name));
    }
    pictures::forgetUnused();
    const std::size_t before = pictures::memory();
    auto& sprite = scene().add<Sprite>();
    sprite.setPicture(pictures::frame("shown.plist", "#shown"));
    for (int i = 0; i < 3; ++i) {
        pictures::frame("unused.plist", "#unused");
        pictures::get("unused.png");
        pictures::frame("shown.plist", "#shown");
        EXPECT_GT(pictures::memory(), before + 2 * 4 * 4 * 4);
        pictures::forgetUnused();
        EXPECT_EQ(pictures::memory(), before + 4 * 4 * 4);
    }
}

TEST_F(Pictures, AreFoundAgainAfterTheyHadToMakeRoom) {
    write("first/sheet.png", png(4, 4, Red));
    write("first/sheet.plist", R"({"picture": "sheet.png", "frames": {"x": {"at": [0, 0, 4, 4]}}})");
    const std::size_t before = pictures::memory();
    pictures::loadSheet("sheet.plist");
    pictures::keepWithin(before + 4 * 4 * 4, stage::frameNumber());
    EXPECT_GT(pictures::memory(), before) << "there is room enough";
    pictures::keepWithin(before, stage::frameNumber());
    EXPECT_EQ(pictures::memory(), before) << "nobody shows it";
    EXPECT_TRUE(pictures::get("#x"));
}

TEST_F(Pictures, StayWhenSomebodyHasJustAskedForThem) {
    for (const char* name : {"first/old.png", "first/new.png"}) write(name, png(400, 400, Red));
    const std::size_t before = pictures::memory(), one = 400 * 400 * 4;
    for (const char* name : {"old.png", "new.png"}) pictures::get(name);
    pictures::load("old.png", scene(), [](bool) {});
    pictures::keepWithin(before + one, stage::frameNumber());
    pictures::get("old.png");
    EXPECT_EQ(pictures::memory(), before + one);
}

TEST_F(Pictures, MakeRoomWhileTheyAreHidden) {
    write("first/wall.png", png(400, 400, Red));
    auto& sprite = scene().add<Sprite>("wall.png");
    const std::size_t all = pictures::memory();
    EXPECT_EQ(seen(10, 10), Red);
    sprite.setVisible(false);
    pictures::keepWithin(0, stage::frameNumber());
    EXPECT_EQ(pictures::memory(), all) << "it was seen just now";

    pass(3);
    pictures::keepWithin(0, stage::frameNumber());
    EXPECT_LT(pictures::memory(), all);
    bool isBack = false;
    pictures::load("wall.png", scene(), [&](bool loaded) { isBack = loaded; });
    waitFor([&] { return isBack; });
    EXPECT_EQ(pictures::memory(), all) << "who asks for it in time needn't wait later";

    pass(3);
    pictures::keepWithin(0, stage::frameNumber());
    sprite.setVisible(true);
    EXPECT_EQ(seen(10, 10), Red);

    const Color ground = seen(900, 600);
    sprite.setVisible(false);
    pass(3);
    pictures::keepWithin(0, stage::frameNumber());
    write("first/wall.png", png(300, 400, Blue));
    sprite.setVisible(true);
    EXPECT_EQ(seen(10, 10), ground) << "pixels of another size would be a jumble";
    EXPECT_EQ(newErrors(), 1);
}

TEST_F(Pictures, SmallOnesShareATexture) {
    write("first/red.png", rightHalf(Red));
    write("first/blue.png", rightHalf(Blue));
    const std::size_t before = pictures::memory();
    const Picture red = pictures::get("red.png"), blue = pictures::get("blue.png");
    EXPECT_EQ(red.texture, blue.texture);
    EXPECT_EQ(blue.size, (Size{4, 3}));
    EXPECT_EQ(blue.drawn, (Size{3, 3}));
    for (const auto& [picture, at] : {std::pair(red, 100.0f), {blue, 200.0f}}) {
        auto& sprite = scene().add<Sprite>(picture);
        sprite.setScale(20);
        sprite.setPosition(at, 100);
    }
    EXPECT_EQ(seen(120, 100), Red);
    EXPECT_EQ(seen(220, 100), Blue);
    const Color ground = seen(10, 10), edge = seen(198, 100);
    EXPECT_EQ(seen(180, 100), ground) << "the border is clear";
    EXPECT_TRUE(edge != ground && edge != Blue) << "its edges would be jagged where it is turned";

    scene().removeChildren();
    frame();
    pictures::forgetUnused();
    EXPECT_GT(pictures::memory(), before) << "this test still has two";
}

TEST_F(Pictures, SmallOnesLeaveNoSeamBetweenEachOther) {
    write("first/tile.png", png(40, 40, Red));
    for (int i = 0; i < 4; ++i)
        scene().add<Sprite>("tile.png").setPosition(100.2f + 20 * static_cast<float>(i), 100.3f);
    const Png screen = core::screen();
    for (float x = 95; x < 165; x += 0.5f) EXPECT_EQ(at(screen, x, 100), Red) << x;
}

TEST_F(Pictures, SmallOnesTakeNoColourFromTheirNeighbours) {
    for (int i = 0; i < 12; ++i) {
        write(fmt::format("first/{}.png", i), png(70 + i, 70 + i, i % 2 ? Red : Blue));
        pictures::get(fmt::format("{}.png", i));
    }
    write("first/ground.png", png(8, 8, Red));
    scene().add<Sprite>("ground.png").setScale(1000);
    for (const float scale : {0.26f, 0.2f, 0.11f})
        for (int i = 1; i < 12; i += 2) {
            auto& sprite = scene().add<Sprite>(fmt::format("{}.png", i));
            sprite.setScale(scale);
            sprite.setPosition(60.17f * static_cast<float>(i), 1000 * scale + 0.13f * static_cast<float>(i));
        }
    const Png screen = core::screen();
    int blue = 0;
    for (std::size_t i = 2; i < screen.pixels.size(); i += 4) blue += screen.pixels[i] > 0;
    EXPECT_EQ(blue, 0);
}

TEST_F(Pictures, SmallOnesKeepTheirClearBorderWhenTheyFly) {
    write("first/spark.png", rightHalf(Red));
    write("first/sparks.plist",
          R"({"picture": "spark.png", "most": 1, "rate": 1000, "life": [9, 0], "size": [80, 0, 80, 0],
              "colors": ["#ffffffff", "#ffffffff"]})");
    scene().add<Particles>("sparks.plist").setPosition(400, 300);
    pass(0.1);
    EXPECT_EQ(seen(420, 300), Red);
    EXPECT_EQ(seen(380, 300), seen(10, 10));
}

TEST_F(Pictures, SmallOnesMayComeBeforeAFrameIsDrawn) {
    write("first/shown.png", png(100, 100, Red));
    write("first/next.png", png(100, 100, Blue));
    scene().add<Sprite>("shown.png").setScale(0.1f);  // it is drawn by way of smaller copies
    frame();
    EXPECT_EQ(pictures::get("next.png").texture, pictures::get("shown.png").texture);
    EXPECT_GT(stage::drawCalls(), 0);
}

TEST_F(Pictures, SmallOnesKeepTheirPlaceWhileOthersComeAndGo) {
    const auto colorOf = [](int i) { return Color{static_cast<std::uint8_t>(i * 6), 100, 200, 255}; };
    for (int i = 0; i < 40; ++i) {
        write(fmt::format("first/{}.png", i), png(280 + i, 300, colorOf(i)));
        const Picture made = pictures::get(fmt::format("{}.png", i));
        if (i % 3 == 1) continue;
        auto& sprite = scene().add<Sprite>(made);
        sprite.setScale(0.2f);
        sprite.setPosition(static_cast<float>(20 * i + 20), 100);
    }
    const Png screen = core::screen();
    for (int i = 0; i < 40; ++i)
        if (i % 3 != 1) EXPECT_EQ(at(screen, static_cast<float>(20 * i + 20), 100), colorOf(i)) << i;
}

TEST_F(Pictures, SmallOnesFindTheNextPageReady) {
    write("first/first.png", png(300, 300, Red));
    write("first/second.png", png(300, 300, Blue));
    pictures::forgetUnused();
    const Picture first = pictures::get("first.png");
    pass(0.1);
    const std::size_t before = pictures::memory();
    EXPECT_NE(pictures::get("second.png").texture, first.texture);
    EXPECT_EQ(pictures::memory(), before) << "a frame that takes in a picture has no time to make a page";
}

TEST_F(Pictures, ThoseOfOurPainterAreReadFast) {
    const auto row = [](char way, std::initializer_list<int> bytes) {
        std::string made(1, way);
        for (const int byte : bytes) made += static_cast<char>(byte);
        return made;
    };
    const std::string rows = row(0, {10, 20, 30, 255, 0, 0, 0, 0}) + row(1, {50, 60, 70, 255, 1, 2, 253, 0}) +
                             row(2, {5, 5, 5, 0, 0, 0, 0, 1});
    write("first/ways.png", painted(2, 3, rows));
    EXPECT_EQ(Png::readWhole(files::find("ways.png")).pixels,
              (std::vector<std::uint8_t>{10, 20, 30, 255, 0, 0, 0, 0, 50, 60, 70, 255, 51, 62, 67, 255,  //
                                         55, 65, 75, 255, 0, 0, 0, 0}));
    for (const std::string& broken : {rows.substr(1), rows + "x", "\x03" + rows.substr(1)}) {
        write("first/ways.png", painted(2, 3, broken));
        EXPECT_NE(Png::readWhole(files::find("ways.png")).error, "");
    }
}

TEST_F(Pictures, OfSixteenBitsHaveTheUsualColours) {
    constexpr std::uint8_t kGrey[] = {
        0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 0,    0,    0,    0x0d, 0x49, 0x48, 0x44, 0x52, 0,    0,
        0,    1,    0,    0,    0,    1,    0x10, 0,    0,    0,    0,    0x6a, 0xee, 0x47, 0x16, 0,    0,    0,
        0x0b, 0x49, 0x44, 0x41, 0x54, 0x78, 0x9c, 0x63, 0x68, 0x68, 0,    0,    1,    0x83, 1,    1,    0x18, 0x35,
        0x22, 0x15, 0,    0,    0,    0,    0x49, 0x45, 0x4e, 0x44, 0xae, 0x42, 0x60, 0x82};  // one pixel, 0x8080
    write("first/grey.png", std::string(std::begin(kGrey), std::end(kGrey)));
    EXPECT_EQ(Png::readWhole(files::find("grey.png")).pixels, (std::vector<std::uint8_t>{128, 128, 128, 255}));
}

TEST_F(Pictures, ComeFromOtherThreadsOnceForAllWhoWait) {
    write("first/a.png", png(4, 4, Red));
    write("first/sheet.png", png(4, 4, Red));
    write("first/sheet.plist", R"({"picture": "sheet.png", "frames": {"x": {"at": [0, 0, 4, 4]}}})");
    Owner owner;
    std::string heard;
    {
        Owner gone;
        pictures::load("a.png", gone, [&](bool) { heard += "gone"; });
    }
    pictures::load("a.png", owner, [&](bool loaded) { heard += loaded ? "a" : "?"; });
    pictures::load("none.png", owner, [&](bool loaded) { heard += loaded ? "?" : "n"; });
    pictures::loadSheet("sheet.plist", owner, [&](bool loaded) { heard += loaded ? "s" : "?"; });
    waitFor([&] { return heard.size() >= 3; });
    std::ranges::sort(heard);
    EXPECT_EQ(heard, "ans");
    EXPECT_TRUE(pictures::has("#x"));
    EXPECT_EQ(newErrors(), 1);
    pictures::load("a.png", owner, [&](bool) { heard += "at once"; });
    EXPECT_EQ(heard, "ans") << "never inside the call";
    frame();
    EXPECT_EQ(heard, "ansat once");
}

TEST_F(Pictures, AreKeptOnceWhenSomebodyCannotWaitForTheOtherThread) {
    write("first/wall.png", png(400, 400, Red));
    write("first/sheet.png", png(400, 400, Red));
    write("first/sheet.plist", R"({"picture": "sheet.png", "frames": {"x": {"at": [0, 0, 4, 4]}}})");
    const std::size_t before = pictures::memory();
    int loaded = 0;
    pictures::load("wall.png", scene(), [&](bool ok) { loaded += ok; });
    pictures::loadSheet("sheet.plist", scene(), [&](bool ok) { loaded += ok; });
    const Picture wall = pictures::get("wall.png"), frame = pictures::frame("sheet.plist", "x");
    waitFor([&] { return loaded == 2; });
    EXPECT_EQ(pictures::memory(), before + 2 * 400 * 400 * 4);
    EXPECT_EQ(pictures::get("#x").texture, frame.texture);
}

TEST_F(Pictures, BrokenOnesGiveOneErrorLineAndNothing) {
    std::string whole = png(64, 64, Red), huge = whole, damaged = whole;
    huge.replace(16, 4, std::string("\x7f\0\0\0", 4));
    damaged[damaged.size() / 2] = static_cast<char>(damaged[damaged.size() / 2] + 1);
    write("first/good.png", whole);
    const char* frames = R"({"picture": "good.png", "frames": )";
    std::pair<std::string, std::string> cases[] = {
        {"empty.png", ""},
        {"text.png", "not a picture at all, but long enough to be one"},
        {"head.png", whole.substr(0, 33)},
        {"cut.png", whole.substr(0, whole.size() - 40)},
        {"damaged.png", damaged},
        {"huge.png", huge},
        {"empty.plist", ""},
        {"list.plist", "[1, 2, 3]"},
        {"alone.plist", R"({"picture": "none.png", "frames": {}})"},
        {"outside.plist", std::string(frames) + R"({"f": {"at": [60, 0, 10, 10]}}})"},
        {"words.plist", std::string(frames) + R"({"f": {"at": ["0", "0", "a", "b"]}}})"},
        {"nothing.plist", std::string(frames) + R"({"f": {"at": [0, 0, 0, 0], "size": [0, 0]}}})"},
        {"infinite.plist", std::string(frames) + R"({"f": {"at": [0, 0, 1, 1], "size": [1e300, 1]}}})"},
    };
    for (auto& [name, content] : cases) {
        SCOPED_TRACE(name);
        write("first/" + name, content);
        const bool sheet = name.find(".plist") != name.npos;
        for (int i = 0; i < 2; ++i) {
            if (sheet) pictures::loadSheet(name);
            EXPECT_FALSE(pictures::find(sheet ? "#f" : name));
            const Picture drawn = pictures::get(sheet ? "" : name);
            EXPECT_FALSE(drawn);
        }
        EXPECT_EQ(newErrors(), 1);
    }
}
