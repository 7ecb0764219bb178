#include "engine/LayoutFile.h"

#include "base/Files.h"
#include "base/Log.h"

#include <filesystem>

namespace {

struct Kept {
    std::filesystem::file_time_type changed;
    std::shared_ptr<LayoutFile> file;
};

std::map<std::string, Kept> kept;  // by the path as the machine knows it

}  // namespace

std::shared_ptr<LayoutFile> LayoutFile::open(std::string_view path) {
    const std::string found = files::find(path);
    std::error_code failed;
    auto changed = std::filesystem::last_write_time(found, failed);
    if (auto known = kept.find(found); !failed && known != kept.end() && known->second.changed == changed)
        return known->second.file;

    std::optional<Value> root = files::readObject(path);
    if (!root) return nullptr;
    std::shared_ptr<LayoutFile> file(new LayoutFile(std::string(path), std::move(*root)));
    kept[found] = {changed, file};
    return file;
}

const Value& LayoutFile::style(const std::string& kind, const std::string& name) {
    auto [known, isNew] = styles_.try_emplace({kind, name});
    if (!isNew) return known->second;

    const Value& all = root_[kind];
    Value style = all[name];
    std::vector<std::string> seen{name};
    while (style.has("like")) {
        std::string like = style["like"].text();
        if (!all[like].isObject() || std::ranges::find(seen, like) != seen.end()) {
            echoError("{}: the {} style '{}' extends '{}', which {}", path_, kind, name, like,
                      all[like].isObject() ? "extends it in turn" : "isn't there");
            style.set("like", nullptr);
            break;
        }
        seen.push_back(like);
        Value whole = all[like];
        for (const auto& [key, value] : style.entries())
            if (key != "like") whole.set(key, value);
        style = std::move(whole);
    }
    if (!style.isNothing() && !style.isObject()) {
        echoError("{}: the {} style '{}' is no object", path_, kind, name);
        style = Value::object();
    }
    return known->second = std::move(style);
}
