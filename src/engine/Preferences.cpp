#include "engine/Preferences.h"

#include "base/Files.h"
#include "base/Log.h"
#include "base/Value.h"
#include "engine/Stage.h"

#include <filesystem>

namespace {

struct State {
    std::string path;
    Value values;
    bool changed = false;
};
State state;

std::string last() {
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
    if (state.changed) return;
    state.changed = true;
    stage::later(preferences::flush);
}

}  // namespace

void preferences::open(const std::string& path) {
    flush();
    state = {path, Value::object({}), false};
    if (auto values = readFile(path)) {
        state.values = *values;
        return;
    }
    if (files::exists(path)) {
        echoError("preferences can't be read, set aside: {}", path);
        std::error_code ignored;
        std::filesystem::rename(path, path + ".broken", ignored);
    }
    if (auto values = readFile(last())) state.values = *values;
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
    if (!state.changed || state.path.empty()) return;
    state.changed = false;
    // The version before stays as well: it is what a file damaged from outside falls back to.
    std::error_code ignored;
    std::filesystem::copy_file(state.path, last(), std::filesystem::copy_options::overwrite_existing, ignored);
    if (!files::write(state.path, state.values.json(1))) {
        state.changed = true;
        echoError("preferences can't be written: {}", state.path);
    }
}

void preferences::flushAlone() {
    flush();
    if (!state.changed) files::remove(last());
}
