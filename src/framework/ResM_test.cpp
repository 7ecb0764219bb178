#include "framework/ResM.h"

#include "base/Log.h"
#include "config/GlobalConfig.h"
#include "framework/TestFiles.h"

#include <gtest/gtest.h>

namespace {

class ResMTest : public testing::Test {
protected:
    void load(std::string_view table) {
        files_.write("res/asset/res.json", table);
        res::load();
        ResM::init();
    }
    ~ResMTest() override { config::LANGUAGE = "CN"; }
    TestFiles files_;
};

}  // namespace

TEST_F(ResMTest, FindsIconsByWhatTheDataSays) {
    auto pictureOf = [](int textureId) { return ResM::getPname(textureId); };
    Value textures;
    for (const int id : {10001, 1056, 8001, 3001}) textures.set(pictureOf(id), "res/" + std::to_string(id) + ".png");
    textures.set("bf_speed", "res/speed.png").set("icon_chip_3", "res/chip.png").set("icon_frame_3", "res/frame.png");
    load(Value::object({{"textures", textures}}).json());

    // The table names pictures that don't exist, so each one that is loaded is an error in the log.
    const int errors = logs::errorCount();
    EXPECT_EQ(ResM::getGoodIconPath(20001), "res/10001.png");
    EXPECT_EQ(ResM::getEquipIconPath(901), "res/1056.png");
    EXPECT_EQ(ResM::getRuneIconPath(8101), "res/8001.png");
    EXPECT_EQ(logs::errorCount(), errors + 3);
    EXPECT_EQ(ResM::getGoodIconPath2(20001), "res/3001.png");
    EXPECT_EQ(ResM::getGoodIconPath2(901), "res/3001.png");
    EXPECT_EQ(ResM::getAttrIconPath(21), "res/speed.png");
    EXPECT_EQ(ResM::getAttrIconPath(22), "");
    EXPECT_EQ(ResM::getFrameByColor(3, true), "res/chip.png");
    EXPECT_EQ(ResM::getFrameByColor(3), "res/frame.png");
    EXPECT_EQ(logs::errorCount(), errors + 3);
    EXPECT_EQ(ResM::getGoodIconPath(0), "");
    EXPECT_EQ(logs::errorCount(), errors + 4);
    EXPECT_EQ(ResM::attribID2Name(11), pictureOf(3304));
    EXPECT_EQ(ResM::heroID2Name(1), "gate_warden");
}

TEST_F(ResMTest, FindsPicturesWhereverTheyLie) {
    load(R"({"textures": {"shared": "s.png"}, "common": {"textures": {"ok_cn": "ok_cn.png"}},
             "bossScene": {"textures": {"bull": "b.png"}}})");
    files_.write("ok_en.png", "");
    EXPECT_EQ(res::picture("shared"), "s.png");
    EXPECT_EQ(res::picture("bull"), "b.png");
    EXPECT_EQ(res::picture("ok_cn"), "ok_cn.png");
    config::LANGUAGE = "EN";
    EXPECT_EQ(res::picture("ok_cn"), "ok_en.png");
}

TEST_F(ResMTest, ScenesLearnWhatElseTheyNeed) {
    load(R"({"animations": {"bull": "bull.xml"}, "bossScene": {"sounds": {"a": "a.ogg"}}})");
    res::addToGroup("bossScene", "animations", "bull");
    res::addToGroup("bossScene", "animations", "nobody");
    EXPECT_EQ(res::group("bossScene").json(), R"({"animations":{"bull":"bull.xml"},"sounds":{"a":"a.ogg"}})");
    for (const char* path : {"a.ogg", "b.ogg", "b.ogg"}) res::addPathToGroup("bossScene", "sounds", path);
    EXPECT_EQ(res::group("bossScene")["sounds"].size(), 2u);
    EXPECT_EQ(ResM::getSceneSoundPath("a", "bossScene"), "a.ogg");
    EXPECT_EQ(ResM::getSceneAnimPath("bull", "bossScene"), "bull");
    EXPECT_EQ(ResM::getSceneTexturePath("bull", "bossScene"), "");

    // The next visit needs others. What the table itself has stays.
    res::addToGroup("bossScene", "sounds", "a");
    res::forgetAdded("bossScene");
    EXPECT_EQ(ResM::getSceneAnimPath("bull", "bossScene"), "");
    EXPECT_EQ(ResM::getSceneSoundPath("a", "bossScene"), "a.ogg");
}
