#include "engine/Tour.h"

#include "base/Log.h"
#include "engine/Layers.h"
#include "engine/Layout.h"
#include "engine/Snapshot.h"
#include "engine/Sprite.h"
#include "engine/Stage.h"

#include <algorithm>
#include <filesystem>
#include <regex>

namespace {

struct Entry {
    std::string room;
    std::unique_ptr<Walk> (*make)();
};

std::vector<Entry>& entries() {
    static std::vector<Entry> all;
    return all;
}

/// Removes the pictures that an earlier tour left of a room. Those of stops that are gone would otherwise stay.
void removePictures(const std::string& folder, const std::string& room) {
    const std::regex ours(room + "-[0-9]{2,}-.+-[A-Z]{2}\\.png");
    std::vector<std::filesystem::path> old;
    for (const auto& file : std::filesystem::directory_iterator(folder))
        if (std::regex_match(file.path().filename().string(), ours)) old.push_back(file.path());
    for (const std::filesystem::path& picture : old) std::filesystem::remove(picture);
}

}  // namespace

int Walk::add(const char* room, std::unique_ptr<Walk> (*make)()) {
    entries().push_back({room, make});
    return static_cast<int>(entries().size());
}

std::vector<std::string> Walk::rooms() {
    std::vector<std::string> names;
    for (const Entry& entry : entries()) names.push_back(entry.room);
    std::ranges::sort(names);
    return names;
}

void Walk::picture(std::string_view what) {
    std::string name = fmt::format("{}-{:02}-{}-{}.png", room_, ++pictures_, what, language);
    if (stage::savePicture(folder_ + "/" + name)) fmt::print("{}\n", name);
}

void Walk::moment(double seconds) {
    hand::wait(seconds);
    const Size screen = stage::size();
    moments_.push_back(snapshot(*stage::current(), {0, 0, screen.width, screen.height}, {0, 0, 0, 255}));
}

void Walk::strip(std::string_view what) {
    constexpr std::size_t kInRow = 3;
    const Size screen = stage::size();
    ColorLayer& sheet = stage::overlay().add<ColorLayer>();
    const auto rows = std::max(kInRow, (moments_.size() + kInRow - 1) / kInRow);
    const float width = screen.width / static_cast<float>(rows), height = screen.height / static_cast<float>(rows);
    for (std::size_t i = 0; i < moments_.size(); ++i) {
        Sprite& moment = sheet.add<Sprite>(moments_[i]);
        moment.setSize(width - 4, height - 4);
        moment.setPosition(width * (static_cast<float>(i % kInRow) + 0.5f),
                           screen.height - height * (static_cast<float>(i / kInRow) + 0.5f));
    }
    hand::wait();
    picture(what);
    sheet.remove();
    moments_.clear();
}

bool Walk::goAll(const std::string& folder, const std::vector<std::string>& wanted,
                 const std::vector<std::string>& languages) {
    std::error_code ignored;
    std::filesystem::create_directories(folder, ignored);
    std::vector<std::string> known = rooms();
    for (const std::string& room : wanted)
        if (std::ranges::find(known, room) == known.end()) echoError("no walk leads through '{}'", room);

    for (const Entry& entry : entries()) {
        if (!wanted.empty() && std::ranges::find(wanted, entry.room) == wanted.end()) continue;
        stage::guard([&] { removePictures(folder, entry.room); });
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
