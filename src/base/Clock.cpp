#include "base/Clock.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <ctime>

namespace {

using namespace std::chrono;

const steady_clock::time_point start = steady_clock::now();
std::atomic<bool> byHand = false;
std::atomic<double> turned = 0;
std::atomic<double> ahead = 0;  // what turning has added to the machine's time

double machine() {
    return duration<double>(steady_clock::now() - start).count();
}

}  // namespace

double timing::now() {
    return byHand ? turned.load() : machine() + ahead;
}

double timing::calendar() {
    double sinceEpoch = duration<double>(system_clock::now().time_since_epoch()).count();
    return sinceEpoch - machine() + now();
}

timing::Date timing::date(double moment) {
    constexpr double kLast = 253402214400;  // in the year 9999; moments come from servers too
    auto seconds = static_cast<std::time_t>(moment > 0 ? std::min(moment, kLast) : 0);
    std::tm local{};
    localtime_r(&seconds, &local);
    return {local.tm_year + 1900, local.tm_mon + 1, local.tm_mday, local.tm_hour, local.tm_min, local.tm_sec};
}

void timing::turn(double seconds) {
    if (!byHand) turned = now();
    byHand = true;
    turned = turned + seconds;
}

void timing::follow() {
    if (!byHand) return;
    ahead = turned - machine();
    byHand = false;
}
