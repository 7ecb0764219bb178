#include "base/Files.h"

#include "base/Ids.h"

#include <gtest/gtest.h>

#include <filesystem>

TEST(Files, WritesWholeAndRemovesOnlyInside) {
    std::string outside = (std::filesystem::temp_directory_path() / genUUID()).string();
    std::string home = outside + "/home";
    files::setWritableFolder(home);
    EXPECT_TRUE(files::write(home + "/deep/one.txt", "first"));
    EXPECT_TRUE(files::write(home + "/deep/one.txt", "second"));
    EXPECT_EQ(files::read(home + "/deep/one.txt"), "second");
    EXPECT_TRUE(files::write(outside + "/other.txt", "stays"));
    std::filesystem::create_directory_symlink(outside, home + "/link");

    for (std::string path :
         {outside + "/other.txt", home + "/../other.txt", home + "/link/other.txt", home, std::string("/")})
        EXPECT_FALSE(files::remove(path)) << path;
    EXPECT_TRUE(files::exists(outside + "/other.txt"));
    EXPECT_TRUE(files::remove(home + "/deep"));
    EXPECT_FALSE(files::exists(home + "/deep/one.txt"));
    std::filesystem::remove_all(outside);
}
