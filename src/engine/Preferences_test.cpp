#include "engine/Preferences.h"

#include "base/Files.h"
#include "base/Ids.h"
#include "base/Log.h"
#include "engine/Core.h"

#include <gtest/gtest.h>

#include <filesystem>

TEST(Preferences, OutliveADamagedFile) {
    const std::string folder = (std::filesystem::temp_directory_path() / genUUID()).string();
    const std::string path = folder + "/preferences.json";
    preferences::open(path);
    preferences::set("Music", true);
    preferences::flush();
    preferences::set("MaxSn7", 42);
    preferences::set("GUEST", "莉奥拉");
    preferences::flush();

    const std::string whole = files::read(path).value_or("");
    for (const std::string& damaged : {whole.substr(0, whole.size() / 2), std::string(), std::string("[1]")}) {
        SCOPED_TRACE(damaged);
        files::write(path, damaged);
        const int errors = logs::errorCount();
        for (int start = 0; start < 2; ++start) {
            preferences::open(path);
            EXPECT_TRUE(preferences::boolean("Music"));
            EXPECT_EQ(preferences::integer("MaxSn7"), 42);
            EXPECT_EQ(preferences::text("GUEST"), "莉奥拉");
        }
        EXPECT_EQ(logs::errorCount(), errors + 1);
    }

    for (int time = 1; time <= 2; ++time) {
        std::filesystem::remove(path);
        files::write(path + "/holds", "something");
        const int errors = logs::errorCount();
        preferences::open(path);
        EXPECT_EQ(preferences::integer("MaxSn7"), 42);
        preferences::set("Folders", time);
        preferences::flush();
        EXPECT_EQ(logs::errorCount(), errors + 1) << "a folder in its place is set aside as well";
        preferences::open(path);
        EXPECT_EQ(preferences::integer("Folders"), time);
    }
    preferences::open({});
    std::filesystem::remove_all(folder);
}

TEST(Preferences, AreWrittenWithTheNextChangeWhenTheyCouldntBe) {
    const std::string folder = (std::filesystem::temp_directory_path() / genUUID()).string();
    files::write(folder, "no folder yet");
    preferences::open(folder + "/preferences.json");
    preferences::set("Music", true);
    core::runLater();
    std::filesystem::remove(folder);
    preferences::set("Sound", true);
    core::runLater();
    EXPECT_TRUE(files::exists(folder + "/preferences.json"));
    preferences::open({});
    std::filesystem::remove_all(folder);
}
