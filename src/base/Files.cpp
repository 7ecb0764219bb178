#include "base/Files.h"

#include "base/Log.h"
#include "base/Text.h"
#include "base/Value.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <mutex>

namespace fs = std::filesystem;

namespace {

constexpr std::string_view kUnfinished = ".unfinished-";  // and the number of the program that writes it

std::mutex mutex;  // background loading looks for files too
std::vector<std::string> folders = {"."};
std::string writable;

std::string withSlash(std::string folder) {
    if (!folder.empty() && folder.back() != '/') folder += '/';
    return folder;
}

bool isFile(const std::string& path) {
    struct stat facts;
    return ::stat(path.c_str(), &facts) == 0 && S_ISREG(facts.st_mode);
}

bool writeAll(int file, std::string_view content) {
    while (!content.empty()) {
        const ssize_t written = ::write(file, content.data(), content.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        content.remove_prefix(static_cast<std::size_t>(written));
    }
    return ::fsync(file) == 0;
}

bool writeWhole(const std::string& path, std::string_view content, mode_t mode) {
    std::error_code ignored;
    if (const fs::path parent = fs::path(path).parent_path(); !parent.empty()) fs::create_directories(parent, ignored);
    const std::string beside = files::unfinished(path);
    ::unlink(beside.c_str());
    const int file = ::open(beside.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, mode);
    if (file < 0) return false;
    bool written = writeAll(file, content);
    written &= ::close(file) == 0;
    if (written && ::rename(beside.c_str(), path.c_str()) == 0) return true;
    ::unlink(beside.c_str());
    return false;
}

/// True for a file that was growing when its program ended.
bool isLeftBehind(const fs::path& path) {
    const std::string name = path.filename().string();
    const std::size_t mark = name.rfind(kUnfinished);
    if (mark == std::string::npos) return false;
    const int writer = std::atoi(name.c_str() + mark + kUnfinished.size());
    return writer > 0 && ::kill(writer, 0) != 0 && errno == ESRCH;
}

void removeLeftBehind(const std::string& folder) {
    std::error_code failed;
    std::vector<fs::path> found;
    for (fs::recursive_directory_iterator at(folder, failed), end; !failed && at != end; at.increment(failed))
        if (isLeftBehind(at->path())) found.push_back(at->path());
    for (const fs::path& path : found) fs::remove(path, failed);
}

/// Gives the first files of that name, at most so many.
std::vector<std::string> search(std::string_view path, std::size_t most) {
    std::vector<std::string> found;
    if (path.empty()) return found;
    const auto look = [&](std::string full) {
        if (found.size() < most && isFile(full)) found.push_back(std::move(full));
    };
    if (path.front() == '/') {
        look(std::string(path));
        return found;
    }
    std::lock_guard lock(mutex);
    for (const std::string& folder : folders) look(withSlash(folder).append(path));
    return found;
}

/// The part of the path behind the folder, which may come from outside.
std::string_view behindFolder(std::string_view folder, std::string_view path) {
    if (path.starts_with(folder)) path.remove_prefix(folder.size());
    if (path.starts_with('/')) path.remove_prefix(1);
    return path;
}

bool isPlain(std::string_view path) {
    if (std::ranges::any_of(path, [](unsigned char byte) { return byte < 0x20; })) return false;
    const std::vector<std::string> parts = split(path, "/");
    return std::ranges::none_of(parts,
                                [](const std::string& part) { return part.empty() || part == "." || part == ".."; });
}

}  // namespace

void files::setSearchFolders(std::vector<std::string> next) {
    std::lock_guard lock(mutex);
    folders = std::move(next);
}

const std::vector<std::string>& files::searchFolders() {
    return folders;
}

void files::addSearchFolder(const std::string& folder, bool first) {
    std::lock_guard lock(mutex);
    folders.insert(first ? folders.begin() : folders.end(), folder);
}

std::string files::find(std::string_view path) {
    std::vector<std::string> found = search(path, 1);
    return found.empty() ? std::string() : std::move(found.front());
}

std::vector<std::string> files::findAll(std::string_view path) {
    std::vector<std::string> found = search(path, std::string::npos);
    for (std::string& file : found) file = fs::absolute(file).string();
    return found;
}

bool files::exists(std::string_view path) {
    return !find(path).empty();
}

std::optional<std::string> files::read(std::string_view path) {
    return readBeginning(path, std::string::npos);
}

std::optional<std::string> files::readBeginning(std::string_view path, std::size_t most) {
    const std::string full = find(path);
    if (full.empty()) return {};
    std::ifstream file(full, std::ios::binary | std::ios::ate);
    if (!file) return {};
    std::string content(std::min(most, static_cast<std::size_t>(std::max<std::streamoff>(0, file.tellg()))), '\0');
    file.seekg(0);
    file.read(content.data(), static_cast<std::streamsize>(content.size()));
    if (!file) return {};
    return content;
}

std::optional<Value> files::readObject(std::string_view path) {
    const std::vector<std::string> all = findAll(path);
    if (all.empty()) echoError("there is no file {}", path);
    for (const std::string& file : all) {
        std::string fault = "it isn't an object";
        std::optional<Value> value = Value::parse(read(file).value_or(""), &fault);
        if (value && value->isObject()) return value;
        echoError("{} can't be used: {}", file, fault);
    }
    return {};
}

void files::setWritableFolder(const std::string& folder) {
    std::error_code ignored;
    fs::create_directories(folder, ignored);
    writable = withSlash(folder);
    removeLeftBehind(writable);
}

std::string files::writableFolder() {
    return writable;
}

std::string files::unfinished(const std::string& path) {
    return fmt::format("{}{}{}", path, kUnfinished, ::getpid());
}

bool files::write(const std::string& path, std::string_view content) {
    return writeWhole(path, content, 0644);
}
bool files::writePrivate(const std::string& path, std::string_view content) {
    return writeWhole(path, content, 0600);
}

bool files::isInside(const std::string& folder, const std::string& path) {
    if (!isPlain(behindFolder(folder, path))) return false;
    std::error_code failed;
    const fs::path inner = fs::weakly_canonical(path, failed);
    if (failed) return false;
    fs::path outer = fs::weakly_canonical(folder, failed);
    if (failed || outer.empty()) return false;
    if (outer.filename().empty()) outer = outer.parent_path();
    const fs::path rest = inner.lexically_relative(outer);
    return !rest.empty() && rest != "." && *rest.begin() != "..";
}

bool files::remove(const std::string& path) {
    const std::string named = path.ends_with('/') ? path.substr(0, path.size() - 1) : path;  // a folder's may end so
    if (writable.empty() || !isInside(writable, named)) {
        echoError("not removed, it lies outside the writable folder: {}", path);
        return false;
    }
    std::error_code failed;
    fs::remove_all(named, failed);
    return !failed;
}
