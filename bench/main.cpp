#include "bench/Bench.h"

#include <fmt/format.h>

#include <algorithm>
#include <ctime>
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

void figure(const std::string& what, double value, const std::string& unit, const std::string& goal) {
    fmt::print("{:<58} {:>8.3f} {:<6} {}\n", what, value, unit, goal);
}

double workedTime() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

double median(int times, const std::function<double()>& function) {
    std::vector<double> all;
    for (int i = 0; i < times; ++i) all.push_back(function());
    std::sort(all.begin(), all.end());
    return all[all.size() / 2];
}

int main(int count, char** arguments) {
    for (auto& [name, run] : benches())
        if (count < 2 || std::find(arguments + 1, arguments + count, name) != arguments + count) run();
}
