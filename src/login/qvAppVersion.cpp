#include "login/qvAppVersion.h"

#include "base/Files.h"
#include "base/Log.h"
#include "base/Text.h"

#include <algorithm>

namespace {

constexpr const char* kPackageRecord = "res/version_root";
constexpr const char* kUpdateRecord = "res/version_up";

struct State {
    std::string root, up;
};
State state;

}  // namespace

const std::string& qvAppVersion::VERSION_ROOT() {
    return state.root;
}
const std::string& qvAppVersion::VERSION_UP() {
    return state.up;
}

std::string qvAppVersion::recordText(const std::string& name, const std::string& version) {
    return name + " = \"" + version + "\"";
}

std::string qvAppVersion::versionIn(const std::string& record) {
    const std::vector<std::string> parts = split(record, "\"");
    return parts.size() > 2 ? parts[1] : "";
}

int qvAppVersion::CompareVersions(const std::string& first, const std::string& second) {
    const std::vector<std::string> a = split(first, "."), b = split(second, ".");
    for (std::size_t i = 0; i < std::max(a.size(), b.size()); ++i) {
        const double left = i < a.size() ? readNumber(a[i]).value_or(0) : 0;
        const double right = i < b.size() ? readNumber(b[i]).value_or(0) : 0;
        if (left != right) return left > right ? 1 : -1;
    }
    return 0;
}

void qvAppVersion::checkVersion() {
    const std::string writable = files::writableFolder(), updates = writable + "res";
    std::vector<std::string> folders = files::searchFolders();
    std::erase(folders, writable);
    files::setSearchFolders(folders);

    state.root = versionIn(files::read(kPackageRecord).value_or(""));
    state.up = versionIn(files::read(kUpdateRecord).value_or(""));
    const std::optional<std::string> downloaded = files::read(writable + kUpdateRecord);
    if (!downloaded) return;
    // A file that names no version counts as older than any package.
    const std::string version = versionIn(*downloaded);
    if (CompareVersions(state.root, version) > 0) {
        // Downloads that can't be deleted stay unused, because their folder isn't searched.
        echoInfo("the package {} is newer than the downloads", state.root);
        if (!files::remove(updates)) echoInfo("old downloads stay unused in {}", updates);
        return;
    }
    state.up = version;
    files::addSearchFolder(writable, true);
}
