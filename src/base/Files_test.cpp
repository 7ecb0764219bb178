#include "base/Files.h"

#include "base/Ids.h"
#include "base/Log.h"
#include "base/Text.h"
#include "base/Value.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>

TEST(Files, WritesWholeAndRemovesOnlyInside) {
    const std::string outside = (std::filesystem::temp_directory_path() / genUUID()).string();
    const std::string home = outside + "/home";
    files::setWritableFolder(home);
    EXPECT_TRUE(files::write(home + "/deep/one.txt", "first"));
    EXPECT_TRUE(files::write(home + "/deep/one.txt", "second"));
    EXPECT_EQ(files::read(home + "/deep/one.txt"), "second");
    EXPECT_TRUE(files::write(outside + "/other.txt", "stays"));
    std::filesystem::create_directory_symlink(outside, home + "/link");

    for (const std::string& path :
         {outside + "/other.txt", home + "/../other.txt", home + "/link/other.txt", home, std::string("/"),
          home + "/deep/../deep/one.txt", home + "/deep//one.txt", home + "/./deep", home + "/deep/one.txt/",
          home + std::string("/deep/one.txt\0/../../../other.txt", 33), home + "/deep/one.txt\n"})
        EXPECT_FALSE(files::isInside(home, path)) << path;
    for (const std::string& path : {outside + "/other.txt", home + "/../other.txt", home + "/link/other.txt", home})
        EXPECT_FALSE(files::remove(path)) << path;
    EXPECT_TRUE(files::exists(outside + "/other.txt"));
    EXPECT_TRUE(files::remove(home + "/deep/"));
    EXPECT_FALSE(files::exists(home + "/deep/one.txt"));
    std::filesystem::remove_all(outside);
}

TEST(Files, DamagedOnesMakeWayForThoseBehindThem) {
    const std::string home = (std::filesystem::temp_directory_path() / genUUID()).string();
    const auto before = files::searchFolders();
    files::setSearchFolders({home + "/downloads", home + "/package"});
    files::write(home + "/package/texts.json", R"({"from": "the package"})");
    const std::pair<const char*, const char*> cases[] = {{R"({"from": "a download"})", "a download"},
                                                         {R"({"from": "a down)", "the package"},
                                                         {"[]", "the package"},
                                                         {"", "the package"}};
    logs::setQuiet(true);
    for (const auto& [downloaded, expected] : cases) {
        files::write(home + "/downloads/texts.json", downloaded);
        EXPECT_EQ(files::readObject("texts.json").value_or(Value())["from"].text(), expected) << downloaded;
    }
    files::write(home + "/package/texts.json", "{");
    EXPECT_FALSE(files::readObject("texts.json"));
    logs::setQuiet(false);
    files::setSearchFolders(before);
    std::filesystem::remove_all(home);
}

TEST(Files, ThatAKilledProgramLeftHalfWrittenGoAtTheNextStart) {
    const std::string home = (std::filesystem::temp_directory_path() / genUUID()).string();
    const pid_t writer = fork();
    if (writer == 0) _exit(0);
    waitpid(writer, nullptr, 0);
    const std::string mine = files::unfinished(home + "/world.json");
    const std::string half = replaced(mine, std::to_string(getpid()), std::to_string(writer));
    for (const std::string& path : {home + "/world.json", mine, half}) ASSERT_TRUE(files::write(path, "{"));
    files::setWritableFolder(home);
    EXPECT_FALSE(files::exists(half));
    EXPECT_TRUE(files::exists(mine)) << "its program still runs";
    EXPECT_TRUE(files::exists(home + "/world.json"));
    std::filesystem::remove_all(home);
}
