#include "base/Files.h"

#include "base/Log.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <mutex>

namespace fs = std::filesystem;

namespace {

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
        ssize_t written = ::write(file, content.data(), content.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        content.remove_prefix(static_cast<std::size_t>(written));
    }
    return ::fsync(file) == 0;
}

bool writeWhole(const std::string& path, std::string_view content, mode_t mode) {
    std::error_code ignored;
    if (fs::path parent = fs::path(path).parent_path(); !parent.empty()) fs::create_directories(parent, ignored);
    std::string beside = path + ".new" + std::to_string(::getpid());
    ::unlink(beside.c_str());
    int file = ::open(beside.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, mode);
    if (file < 0) return false;
    bool written = writeAll(file, content);
    written &= ::close(file) == 0;
    if (written && ::rename(beside.c_str(), path.c_str()) == 0) return true;
    ::unlink(beside.c_str());
    return false;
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
    if (path.empty()) return {};
    if (path.front() == '/') return isFile(std::string(path)) ? std::string(path) : std::string();
    std::lock_guard lock(mutex);
    for (const std::string& folder : folders) {
        std::string full = withSlash(folder).append(path);
        if (isFile(full)) return full;
    }
    return {};
}

bool files::exists(std::string_view path) {
    return !find(path).empty();
}

std::optional<std::string> files::read(std::string_view path) {
    std::string full = find(path);
    if (full.empty()) return {};
    std::ifstream file(full, std::ios::binary | std::ios::ate);
    if (!file) return {};
    std::string content(static_cast<std::size_t>(std::max<std::streamoff>(0, file.tellg())), '\0');
    file.seekg(0);
    file.read(content.data(), static_cast<std::streamsize>(content.size()));
    if (!file) return {};
    return content;
}

void files::setWritableFolder(const std::string& folder) {
    std::error_code ignored;
    fs::create_directories(folder, ignored);
    writable = withSlash(folder);
}

std::string files::writableFolder() {
    return writable;
}

bool files::write(const std::string& path, std::string_view content) {
    return writeWhole(path, content, 0644);
}
bool files::writePrivate(const std::string& path, std::string_view content) {
    return writeWhole(path, content, 0600);
}

bool files::isInside(const std::string& folder, const std::string& path) {
    std::error_code failed;
    fs::path inner = fs::weakly_canonical(path, failed);
    if (failed) return false;
    fs::path outer = fs::weakly_canonical(folder, failed);
    if (failed || outer.empty()) return false;
    if (outer.filename().empty()) outer = outer.parent_path();
    fs::path rest = inner.lexically_relative(outer);
    return !rest.empty() && rest != "." && *rest.begin() != "..";
}

bool files::remove(const std::string& path) {
    if (writable.empty() || !isInside(writable, path)) {
        echoError("not removed, it lies outside the writable folder: {}", path);
        return false;
    }
    std::error_code failed;
    fs::remove_all(path, failed);
    return !failed;
}
