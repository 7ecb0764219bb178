#pragma once

#include <functional>
#include <optional>
#include <string_view>
#include <vector>

/// Measures the speed of something: `BENCH(sprites) { ... figure("...", value); }`
struct Bench {
    static int add(const char* name, void (*run)());
};
#define BENCH(name)                                                \
    static void name##Bench();                                     \
    static const int name##Added = Bench::add(#name, name##Bench); \
    static void name##Bench()

/// What a figure is called, its unit, and how large it may be. Every figure has a row in Goals.cpp.
struct Goal {
    std::string_view figure, unit;
    std::optional<double> most{};
};
const std::vector<Goal>& goals();

/// Prints a measured value beside its goal, and whether it misses that.
void figure(std::string_view what, double value);

/// The seconds that this thread has worked, without the time that it has waited.
double workedTime();
/// The seconds that somebody would read off a clock, counted from some moment in the past.
double clockTime();

/// The megabytes that the machine gives to the program at the moment, with libraries and driver.
double residentMemory();
/// Calls the function so many times, and gives the megabytes that were in use when it was least. A software driver
/// holds pictures for a while that we have given back, so a single look would tell more about the driver than about us.
double leastMemory(int times, const std::function<void()>& function);

/// Gives the time that only one frame of a thousand exceeds. The machine itself holds up a frame now and then, always
/// another one.
double longestOfAThousand(std::vector<double> frames);

/// Calls the function so many times, and gives the middle one of its results.
double median(int times, const std::function<double()>& function);
