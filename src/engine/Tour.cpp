#include "engine/Tour.h"

#include "base/Log.h"
#include "engine/Layout.h"
#include "engine/Stage.h"

#include <algorithm>
#include <filesystem>

namespace {

struct Entry {
    std::string room;
    std::unique_ptr<Walk> (*make)();
};

std::vector<Entry>& entries() {
    static std::vector<Entry> all;
    return all;
}

}  // namespace

int Walk::add(const char* room, std::unique_ptr<Walk> (*make)()) {
    entries().push_back({room, make});
    return static_cast<int>(entries().size());
}

std::vector<std::string> Walk::rooms() {
    std::vector<std::string> names;
    for (const Entry& entry : entries()) names.push_back(entry.room);
    std::sort(names.begin(), names.end());
    return names;
}

void Walk::picture(std::string_view what) {
    std::string name = fmt::format("{}-{:02}-{}-{}.png", room_, ++pictures_, what, language);
    if (stage::savePicture(folder_ + "/" + name)) fmt::print("{}\n", name);
}

bool Walk::goAll(const std::string& folder, const std::vector<std::string>& wanted,
                 const std::vector<std::string>& languages) {
    std::error_code ignored;
    std::filesystem::create_directories(folder, ignored);
    std::vector<std::string> known = rooms();
    for (const std::string& room : wanted)
        if (std::find(known.begin(), known.end(), room) == known.end()) echoError("no walk leads through '{}'", room);

    for (const Entry& entry : entries()) {
        if (!wanted.empty() && std::find(wanted.begin(), wanted.end(), entry.room) == wanted.end()) continue;
        for (const std::string& language : languages) {
            stage::close();
            hand::begin();
            layout::setLanguage(language);
            std::unique_ptr<Walk> walk = entry.make();
            walk->language = language;
            walk->folder_ = folder;
            walk->room_ = entry.room;
            stage::guard([&] { walk->go(); });
        }
    }
    stage::close();
    return logs::errorCount() == 0;
}
