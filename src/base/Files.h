#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Files of the game are asked for by a path such as "res/asset/common/x.png" and looked for in the search
/// folders, the first that has it wins. What the game writes lies in the writable folder and nowhere else.
namespace files {

void setSearchFolders(std::vector<std::string> folders);
const std::vector<std::string>& searchFolders();
void addSearchFolder(const std::string& folder, bool first = false);

/// The path as the machine knows it; empty when no search folder has the file. An absolute path stays itself.
std::string find(std::string_view path);
bool exists(std::string_view path);
std::optional<std::string> read(std::string_view path);

void setWritableFolder(const std::string& folder);
/// Ends with a slash.
std::string writableFolder();

/// Whole or not at all: writes beside the file, then renames. Missing folders are made.
bool write(const std::string& path, std::string_view content);
/// Only its owner may read it, from the first byte on.
bool writePrivate(const std::string& path, std::string_view content);
/// Removes a file, or a folder with all that is in it, and only inside the writable folder.
bool remove(const std::string& path);
/// True when the path, links and ".." followed, lies inside the folder.
bool isInside(const std::string& folder, const std::string& path);

}  // namespace files
