#include "base/Log.h"

#include <atomic>
#include <cstdio>
#include <mutex>

namespace {

std::mutex mutex;
std::function<void(logs::Level, const std::string&)> watcher;
std::atomic<int> errors = 0;
std::atomic<bool> quiet = false;

}  // namespace

void logs::write(Level level, const std::string& line) {
    if (level == Level::Error) ++errors;
    std::function<void(Level, const std::string&)> told;
    {
        std::lock_guard lock(mutex);
        if (level == Level::Error || !quiet)
            std::fprintf(stderr, "%s%s\n", level == Level::Error ? "error: " : "", line.c_str());
        told = watcher;
    }
    if (told) told(level, line);
}

void logs::watch(std::function<void(Level, const std::string&)> next) {
    std::lock_guard lock(mutex);
    watcher = std::move(next);
}

int logs::errorCount() {
    return errors;
}
void logs::setQuiet(bool value) {
    quiet = value;
}
