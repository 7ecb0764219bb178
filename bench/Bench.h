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
/// The seconds that somebody would read off a clock, counted from some moment in the past.
double clockTime();

/// The megabytes that the machine gives to the program at the moment, with libraries and driver.
double residentMemory();
/// Calls the function so many times, and gives the megabytes that were in use when it was least. A software driver
/// holds pictures for a while that we have given back, so a single look would tell more about the driver than about us.
double leastMemory(int times, const std::function<void()>& function);

/// Calls the function so many times, and gives the middle one of its results.
double median(int times, const std::function<double()>& function);
