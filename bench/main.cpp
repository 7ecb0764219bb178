#include "base/Files.h"
#include "bench/Bench.h"
#include "engine/Stage.h"
#include "tests/Playground.h"

#include <fmt/format.h>
#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <ctime>
#include <fstream>
#include <map>

namespace {

std::map<std::string, void (*)()>& benches() {
    static std::map<std::string, void (*)()> all;
    return all;
}

}  // namespace

int Bench::add(const char* name, void (*run)()) {
    benches()[name] = run;
    return 0;
}

void figure(std::string_view what, double value) {
    const auto goal = std::ranges::find(goals(), what, &Goal::figure);
    if (goal == goals().end()) throw std::runtime_error(fmt::format("Goals.cpp has no row '{}'", what));
    const bool missed = goal->most && value > *goal->most;
    fmt::print("{:<60} {:>8.3f} {:<3}{}{}\n", what, value, goal->unit,
               goal->most ? fmt::format(" at most {}", *goal->most) : "", missed ? "  MISSED" : "");
}

double workedTime() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

double clockTime() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

double residentMemory() {
    std::ifstream facts("/proc/self/statm");
    double all = 0, present = 0;
    facts >> all >> present;
    return present * static_cast<double>(sysconf(_SC_PAGESIZE)) / 1e6;
}

double longestOfAThousand(std::vector<double> frames) {
    std::ranges::sort(frames);
    return frames[frames.size() - 1 - frames.size() / 1000];
}

double leastMemory(int times, const std::function<void()>& function) {
    double least = 1e9;
    for (int i = 0; i < times; ++i) {
        function();
        // Reading a picture back makes the driver's threads finish what they paint.
        for (int frame = 0; frame < 2; ++frame) {
            stage::frame(1 / 60.0);
            stage::savePicture(files::writableFolder() + "seen.png");
        }
        const struct mallinfo2 heap = mallinfo2();
        least = std::min(least, static_cast<double>(heap.uordblks + heap.hblkhd) / 1e6);
    }
    return least;
}

double median(int times, const std::function<double()>& function) {
    std::vector<double> all;
    for (int i = 0; i < times; ++i) all.push_back(function());
    std::ranges::sort(all);
    return all[all.size() / 2];
}

int main(int count, char** arguments) {
    Playground::readsAllPictures = true;
    for (auto& [name, run] : benches())
        if (count < 2 || std::find(arguments + 1, arguments + count, name) != arguments + count) run();
}
