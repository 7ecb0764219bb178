#include "base/Files.h"
#include "base/Log.h"
#include "engine/SkeletonData.h"
#include "engine/Stage.h"

#include <map>
#include <mutex>

namespace {

using Data = Skeleton::Data;

std::map<std::string, std::shared_ptr<Data>, std::less<>> registered;

/// Gives the rig of a file. Rigs are kept for good, because there are few and every figure needs one.
std::shared_ptr<const Rig> rigAt(const std::string& path) {
    static std::mutex mutex;
    static auto& known = *new std::map<std::string, std::shared_ptr<const Rig>>();
    std::lock_guard lock(mutex);
    if (auto found = known.find(path); found != known.end()) return found->second;
    const std::optional<Value> file = files::readObject(path);
    if (!file) return nullptr;
    auto made = std::make_shared<Rig>();
    if (const std::string reason = made->read(*file); !reason.empty()) {
        echoError("rig {} can't be used, {}", path, reason);
        return nullptr;
    }
    return known[path] = made;
}

/// Reads everything but the pictures. May run on any thread.
std::shared_ptr<Data> readFile(const std::string& path, bool mayBorrow = true) {
    const std::optional<Value> file = files::readObject(path);
    if (!file) return nullptr;
    auto data = std::make_shared<Data>();
    const std::string folder = path.substr(0, path.rfind('/') + 1);
    const bool borrows = mayBorrow && file->has("figure");
    if (borrows) {
        const std::shared_ptr<Data> figure = readFile(folder + (*file)["figure"].text(), false);
        if (!figure) return nullptr;
        data = figure;
        data->wears = data->path;
    }
    data->path = path;
    if (file->has("rig")) {
        const auto rig = rigAt(folder + (*file)["rig"].text());
        if (!rig) return nullptr;
        data->rig = *rig;
    }
    std::string reason = data->rig.read(*file);
    if (reason.empty() && !borrows) reason = data->read(*file);
    if (reason.empty()) return data;
    echoError("skeleton {} can't be used, {}", path, reason);
    return nullptr;
}

std::shared_ptr<Data> dressed(std::shared_ptr<Data> data) {
    if (!data) return nullptr;
    std::string missing = data->dress();
    // A sheet that is missing as a whole has written its own error line.
    if (!missing.empty() && !pictures::framesOf(data->sheet()).empty())
        echoError("skeleton {} shows '{}', which its sheet lacks", data->path, missing);
    return data;
}

}  // namespace

std::shared_ptr<Data> skeletons::take(std::string_view path) {
    if (auto found = registered.find(path); found != registered.end()) return found->second;
    return dressed(readFile(std::string(path)));
}

bool skeletons::load(std::string_view path) {
    if (known(path)) return true;
    const std::shared_ptr<Data> data = take(path);
    if (data) registered[std::string(path)] = data;
    return data != nullptr;
}

void skeletons::load(std::string_view path, Owner& owner, std::function<void(bool loaded)> done) {
    const std::string name(path);
    if (auto found = registered.find(path); found != registered.end()) {
        if (!found->second->slots.empty())
            return pictures::loadSheet(found->second->sheet(), owner, [done](bool) { done(true); });
        return stage::inBackground([] {}, owner, [done] { done(true); });
    }
    auto data = std::make_shared<std::shared_ptr<Data>>();
    auto keep = [data, done, name](bool) {
        if (!known(name)) registered[name] = dressed(*data);
        done(true);
    };
    stage::inBackground([data, name] { *data = readFile(name); }, owner,
                        [data, done, keep, &owner] {
                            if (!*data) return done(false);
                            if ((*data)->slots.empty()) return keep(true);
                            pictures::loadSheet((*data)->sheet(), owner, keep);
                        });
}

void skeletons::forgetAll() {
    registered.clear();
}

bool skeletons::known(std::string_view path) {
    return registered.find(path) != registered.end();
}
