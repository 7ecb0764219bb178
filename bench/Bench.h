#pragma once

#include <functional>
#include <string>
#include <vector>

/// Something whose speed is measured. `BENCH(sprites) { ... figure("...", value, "ms", "at most 0.6"); }`
struct Bench {
    static int add(const char* name, void (*run)());
};
#define BENCH(name)                                                \
    static void name##Bench();                                     \
    static const int name##Added = Bench::add(#name, name##Bench); \
    static void name##Bench()

/// Prints a line: what was measured, and what it is held against.
void figure(const std::string& what, double value, const std::string& unit, const std::string& goal);

/// Seconds that this thread has worked. What it waits for others isn't counted.
double workedTime();
/// The middle one of what the function gives when it is called so many times.
double median(int times, const std::function<double()>& function);
