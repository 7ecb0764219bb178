#include "engine/Tour.h"

#include "base/Files.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

WALK(garden) {
    hand::wait();
    picture("roses");
}

TEST(Tour, RemovesOnlyWhatAnEarlierTourSavedOfTheRoom) {
    const auto folder = std::filesystem::temp_directory_path() / ("tour" + std::to_string(getpid()));
    const auto path = [&](const char* name) { return (folder / name).string(); };
    for (const char* name : {"garden-02-tulips-CN.png", "garden-party.png", "kitchen-01-stove-CN.png"})
        files::write(path(name), "picture");
    Walk::goAll(folder.string(), {"garden"}, {"CN"});
    EXPECT_TRUE(files::exists(path("garden-01-roses-CN.png")));
    EXPECT_FALSE(files::exists(path("garden-02-tulips-CN.png")));
    EXPECT_TRUE(files::exists(path("garden-party.png")));
    EXPECT_TRUE(files::exists(path("kitchen-01-stove-CN.png")));
    std::filesystem::remove_all(folder);
}
