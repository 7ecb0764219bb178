#include "engine/Device.h"

#include "base/Files.h"
#include "base/Ids.h"

#include <gtest/gtest.h>

#include <filesystem>

TEST(Device, StaysItselfWhenOneFileIsDamaged) {
    const std::string root = (std::filesystem::temp_directory_path() / genUUID()).string();
    const auto start = [&root](const char* home) {
        files::setWritableFolder(root + home);
        return device::id();
    };
    const std::string id = start("/home");
    for (const char* file : {"/home/device-id", "/home/device-id.last"})
        for (const std::string& damaged : {id.substr(1), std::string()}) {
            files::write(root + file, damaged);
            EXPECT_NE(start("/elsewhere"), id);
            EXPECT_EQ(start("/home"), id) << file;
        }
    std::filesystem::remove_all(root);
}
