#include "engine/Preferences.h"

#include "base/Files.h"
#include "base/Ids.h"
#include "base/Log.h"
#include "base/Value.h"
#include "engine/Stage.h"

#include <filesystem>

namespace {

struct State {
    std::string path;
    Value values;
    bool changed = false, waiting = false;  // waiting for the end of the frame to be written
};
State state;

/// The path of a second copy, in case the file gets damaged.
std::string spare() {
    return state.path + ".last";
}

std::optional<Value> readFile(const std::string& path) {
    auto text = files::read(path);
    auto values = text ? Value::parse(*text) : std::nullopt;
    return values && values->isObject() ? values : std::nullopt;
}

void change(std::string_view key, Value value) {
    if (state.values[key] == value) return;
    state.values.set(key, std::move(value));
    state.changed = true;
    if (!std::exchange(state.waiting, true)) stage::later(preferences::flush);
}

}  // namespace

void preferences::open(const std::string& path) {
    flush();
    state = {path, Value::object({}), false};
    if (auto values = readFile(path)) {
        state.values = *values;
        return;
    }
    std::error_code failed;
    if (std::filesystem::exists(path, failed)) {  // a folder counts as well
        const std::string aside = path + ".broken";
        std::filesystem::rename(path, aside, failed);
        if (failed) std::filesystem::rename(path, aside + "-" + genUUID(), failed);
        echoError("preferences can't be read, {}: {}", failed ? "and not be set aside" : "set aside", path);
    }
    if (auto values = readFile(spare())) state.values = *values;
}

bool preferences::boolean(std::string_view key, bool otherwise) {
    return state.values[key].truth(otherwise);
}
int preferences::integer(std::string_view key, int otherwise) {
    return state.values[key].integer(otherwise);
}
std::string preferences::text(std::string_view key, std::string_view otherwise) {
    return state.values[key].text(otherwise);
}
void preferences::set(std::string_view key, bool value) {
    change(key, value);
}
void preferences::set(std::string_view key, int value) {
    change(key, value);
}
void preferences::set(std::string_view key, std::string_view value) {
    change(key, value);
}
bool preferences::has(std::string_view key) {
    return state.values.has(key);
}
void preferences::remove(std::string_view key) {
    change(key, nullptr);
}

void preferences::flush() {
    state.waiting = false;
    if (!state.changed || state.path.empty()) return;
    state.changed = false;
    const std::string text = state.values.json(1);
    if (!files::write(state.path, text)) {
        state.changed = true;
        return echoError("preferences can't be written: {}", state.path);
    }
    files::write(spare(), text);  // written last, so that one of the two is whole at any moment
}
