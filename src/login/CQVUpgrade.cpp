#include "login/CQVUpgrade.h"

#include "base/Digest.h"
#include "base/Files.h"
#include "base/Log.h"
#include "base/Value.h"
#include "engine/Http.h"
#include "login/qvAppVersion.h"

#include <filesystem>
#include <vector>

namespace fs = std::filesystem;

namespace {

constexpr const char* kList = "files.json";     // names the `path`, `size` and `sha256` of each file of a version
constexpr int kWriteError = 23, kRefused = 22;  // errors of a transfer
// No real version comes near these sizes, which are bytes.
constexpr double kLargestList = 4e6, kLargestVersion = 2e9;

struct File {
    std::string path, sha256;
    double size;
};

struct Progress {
    CQVUpgrade::State state = CQVUpgrade::Idle;
    std::string address, version;
    std::vector<File> files;
    std::size_t done = 0;
    double bytes = 0, bytesOfFile = 0;
    Owner transfers;

    void begin(std::string from, std::string target) {
        state = CQVUpgrade::Running;
        address = std::move(from);
        version = std::move(target);
        files.clear();
        done = 0;
        bytes = bytesOfFile = 0;
    }
};
Progress progress;

std::string inUse() {
    return files::writableFolder() + "res";
}
/// The folder in which the next version grows. The resources in use stay untouched until it is complete.
std::string beside() {
    return files::writableFolder() + "update/";
}
/// Where the resources in use wait while the next version takes their place.
std::string old() {
    return beside() + "old";
}

void end(CQVUpgrade::State how, const std::string& why) {
    echoInfo("update to {}: {}", progress.version, why);
    progress.state = how;
    if (how != CQVUpgrade::EDLS_Completed) files::remove(beside());
}

void endByTransfer(int error) {
    const auto how = error == kRefused      ? CQVUpgrade::EDLS_UrlAddrAbnormal
                     : error == kWriteError ? CQVUpgrade::EDLS_FileOpAbnormal
                                            : CQVUpgrade::EDLS_NetAbnormal;
    end(how, fmt::format("transfer error {}", error));
}

/// False when the list is empty, unreadable, or names something that no version holds.
bool readList() {
    const Value list = Value::parse(files::read(beside() + kList).value_or("")).value_or(Value());
    double all = 0;
    for (const Value& entry : list.items()) {
        const File file{entry["path"].text(), entry["sha256"].text(), entry["size"].number()};
        const bool stays = file.path.starts_with("res/") && files::isInside(beside() + "res", beside() + file.path);
        all += file.size;
        if (!stays || !(file.size >= 0) || all > kLargestVersion) return false;
        progress.files.push_back(file);
    }
    return !progress.files.empty();
}

/// Copies the files of earlier updates that the new version doesn't bring again. Files that an older package has left
/// behind aren't in use, so they aren't copied.
bool takeOverOldFiles() {
    const std::string record = files::read(inUse() + "/version_up").value_or("");
    if (qvAppVersion::versionIn(record) != qvAppVersion::VERSION_UP()) return true;
    std::error_code failed;
    fs::copy(inUse(), beside() + "res", fs::copy_options::recursive | fs::copy_options::skip_existing, failed);
    return !failed;
}

bool moveIn() {
    if (!takeOverOldFiles()) return false;
    const std::string record = qvAppVersion::recordText("VERSION_UP", progress.version);
    if (!files::write(beside() + "res/version_up", record)) return false;
    std::error_code failed;
    if (fs::exists(inUse())) fs::rename(inUse(), old(), failed);
    if (failed) return false;
    fs::rename(beside() + "res", inUse(), failed);
    if (!failed) return true;
    std::error_code ignored;
    fs::rename(old(), inUse(), ignored);
    return false;
}

void finish() {
    if (!moveIn()) return end(CQVUpgrade::EDLS_FileOpAbnormal, "the files can't be moved in");
    files::remove(beside());
    end(CQVUpgrade::EDLS_Completed, "done");
}

void fetchNext() {
    if (progress.done == progress.files.size()) return finish();
    const File& file = progress.files[progress.done];
    http::download(
        progress.address + file.path, beside() + file.path, progress.transfers,
        [](double bytes, double) { progress.bytesOfFile = bytes; },
        [](const http::Reply& reply) {
            if (!reply.ok()) return endByTransfer(reply.error);
            const File& fetched = progress.files[progress.done];
            if (digest::sha256(files::read(beside() + fetched.path).value_or("")) != fetched.sha256)
                return end(CQVUpgrade::EDLS_NetAbnormal, fetched.path + " arrived damaged");
            ++progress.done;
            progress.bytes += fetched.size;
            progress.bytesOfFile = 0;
            fetchNext();
        },
        file.size);
}

}  // namespace

CQVUpgrade& CQVUpgrade::Instance() {
    static CQVUpgrade one;
    return one;
}

void CQVUpgrade::Recover() {
    std::error_code failed;
    if (!fs::exists(inUse()) && fs::exists(old())) fs::rename(old(), inUse(), failed);
    if (failed) return echoError("earlier updates stay unused in {}: {}", old(), failed.message());
    if (fs::exists(beside())) files::remove(beside());
}

void CQVUpgrade::Upgrade(const std::string& address, const std::string& currentVersion,
                         const std::string& targetVersion) {
    if (progress.state == Running) return;
    progress.begin(address + (address.ends_with('/') ? "" : "/") + targetVersion + "/", targetVersion);
    echoInfo("update from {} to {}", currentVersion, targetVersion);
    if (targetVersion.empty() || targetVersion.find_first_not_of("0123456789.") != std::string::npos)
        return end(EDLS_UrlAddrAbnormal, "that is no version");
    files::remove(beside());
    const auto listed = [](const http::Reply& reply) {
        if (!reply.ok()) return endByTransfer(reply.error);
        if (!readList()) return end(EDLS_UrlAddrAbnormal, "the list of files can't be used");
        fetchNext();
    };
    http::download(progress.address + kList, beside() + kList, progress.transfers, {}, listed, kLargestList);
}

CQVUpgrade::State CQVUpgrade::GetDownLoadState() const {
    return progress.state;
}
int CQVUpgrade::GetCompleteDownloadFileNum() const {
    return static_cast<int>(progress.done);
}
int CQVUpgrade::GetTotalDownloadFileNum() const {
    return static_cast<int>(progress.files.size());
}
double CQVUpgrade::GetCurDownloadFileTotalSize() const {
    return progress.bytes + progress.bytesOfFile;
}
