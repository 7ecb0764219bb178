#pragma once

#include <functional>
#include <string>
#include <vector>

/// Measures the speed of something: `BENCH(sprites) { ... figure("...", value, "ms", "at most 0.6"); }`
struct Bench {
    static int add(const char* name, void (*run)());
};
#define BENCH(name)                                                \
    static void name##Bench();                                     \
    static const int name##Added = Bench::add(#name, name##Bench); \
    static void name##Bench()

/// Prints a measured value beside its goal.
void figure(const std::string& what, double value, const std::string& unit, const std::string& goal);

/// The seconds that this thread has worked, without the time that it has waited.
double workedTime();
/// Calls the function so many times, and gives the middle one of its results.
double median(int times, const std::function<double()>& function);
