#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Value;

/// Files of the game are asked for by a path such as "res/asset/common/x.png", which is looked for in one search folder
/// after another. What the game writes lies in the writable folder and nowhere else.
namespace files {

void setSearchFolders(std::vector<std::string> folders);
const std::vector<std::string>& searchFolders();
void addSearchFolder(const std::string& folder, bool first = false);

/// The path as the machine knows it, or an empty text when no search folder has the file. An absolute path stays
/// itself.
std::string find(std::string_view path);
/// The absolute paths of the file in all search folders that have it. What `find` gives comes first.
std::vector<std::string> findAll(std::string_view path);
bool exists(std::string_view path);
std::optional<std::string> read(std::string_view path);
/// Gives the first bytes of a file, at most so many.
std::optional<std::string> readBeginning(std::string_view path, std::size_t most);
/// Reads a JSON object from the first search folder whose file holds one. So a damaged download stays unused, and what
/// came with the game takes its place. Writes an error line for each file that can't be read, and when there is none.
std::optional<Value> readObject(std::string_view path);

void setWritableFolder(const std::string& folder);
/// The path of the writable folder ends with a slash.
std::string writableFolder();

/// Writes a file whole or not at all: it grows under another name and then takes its own. Missing folders are made.
bool write(const std::string& path, std::string_view content);
/// Like `write`, for what other users of the machine may not read.
bool writePrivate(const std::string& path, std::string_view content);
/// The name under which a file grows until it is whole. What a killed program has left under such names is removed when
/// the writable folder is set.
std::string unfinished(const std::string& path);
/// Removes a file, or a folder with all that is in it. Refuses everything outside the writable folder.
bool remove(const std::string& path);
/// True when a path that begins with the folder stays inside it, also after links were followed. A path with control
/// characters, or with an empty, "." or ".." part behind the folder, is refused whatever it leads to.
bool isInside(const std::string& folder, const std::string& path);

}  // namespace files
