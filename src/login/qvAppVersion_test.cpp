#include "login/qvAppVersion.h"

#include "base/Files.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

TEST(qvAppVersion, ComparesPartsAsNumbers) {
    const struct {
        const char *first, *second;
        int newer;
    } cases[] = {{"1.0", "1.0.0", 0}, {"1.1", "1.0.999", 1}, {"1.0.9", "1.0.10", -1},      {"1.x", "1.0", 0},
                 {"2", "1.9.9", 1},   {"", "0.0.0.1", -1},   {"1.0.0.317", "1.0.0.317", 0}};
    for (const auto& one : cases)
        EXPECT_EQ(qvAppVersion::CompareVersions(one.first, one.second), one.newer) << one.first << " " << one.second;
}

TEST(qvAppVersion, DownloadsAreUsedUntilThePackageIsNewer) {
    const std::string folder = std::filesystem::temp_directory_path() / ("versions" + std::to_string(getpid()));
    const std::string package = folder + "/package/", data = folder + "/data/";
    const auto before = files::searchFolders();
    files::setWritableFolder(data);
    files::write(package + "res/version_root", "VERSION_ROOT = \"1.0.0.317\"\n");
    files::write(package + "res/version_up", "VERSION_UP = \"1.0.0.317\" -- the package's\n");
    const struct {
        const char *record, *up;
        bool used;
    } cases[] = {{"VERSION_UP = \"1.0.0.320\"", "1.0.0.320", true},
                 {"VERSION_UP = \"1.0.0.317\"", "1.0.0.317", true},
                 {"VERSION_UP = \"1.0.0.316\"", "1.0.0.317", false},
                 {"VERSION_UP = 1.0.0.320", "1.0.0.317", false}};  // names no version
    for (const auto& one : cases) {
        files::setSearchFolders({package});
        files::write(data + "res/version_up", one.record);
        files::write(data + "res/version_root", "VERSION_ROOT = \"9\"");
        files::write(data + "res/new.txt", "");
        for (int start = 0; start < 2; ++start) {
            qvAppVersion::checkVersion();
            EXPECT_EQ(qvAppVersion::VERSION_ROOT(), "1.0.0.317") << one.record;
            EXPECT_EQ(qvAppVersion::VERSION_UP(), one.up) << one.record;
            EXPECT_EQ(files::exists("res/new.txt"), one.used) << one.record;
        }
    }
    files::setSearchFolders(before);
    std::filesystem::remove_all(folder);
}
