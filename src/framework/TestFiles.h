#pragma once

#include "base/Files.h"

#include <unistd.h>

#include <filesystem>
#include <string>

/// A folder of files for one test. They are found before the files that the game ships with, and are removed
/// afterwards.
class TestFiles {
public:
    TestFiles() {
        files::setSearchFolders({folder_.string(), ".", "build/painted"});
        std::filesystem::create_directories(folder_);
    }
    ~TestFiles() {
        files::setSearchFolders({"."});
        std::filesystem::remove_all(folder_);
    }
    void write(const std::string& path, std::string_view content) { files::write((folder_ / path).string(), content); }

private:
    std::filesystem::path folder_ =
        std::filesystem::temp_directory_path() / ("framework_test" + std::to_string(::getpid()));
};
