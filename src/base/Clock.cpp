#include "base/Clock.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>
#include <ctime>

namespace {

using namespace std::chrono;

constexpr double kHour = 3600;

const steady_clock::time_point start = steady_clock::now();
std::atomic<bool> byHand = false;
std::atomic<double> turned = 0;    // what the stopped clock shows
std::atomic<double> zero = 0;      // the calendar's moment at which the stopped clock would show 0
std::atomic<double> ahead = 0;     // what turning has added to the machine's clock
std::atomic<double> daysAway = 0;  // what it has added to the machine's calendar, in seconds

double machine() {
    return duration<double>(steady_clock::now() - start).count();
}

double machineCalendar() {
    return duration<double>(system_clock::now().time_since_epoch()).count();
}

void stop(double moment, double calendar) {
    turned = moment;
    zero = calendar - moment;
    byHand = true;
}

}  // namespace

double timing::now() {
    return byHand ? turned.load() : machine() + ahead;
}

double timing::calendar() {
    return byHand ? zero + turned : machineCalendar() + daysAway;
}

timing::Date timing::date(double moment) {
    constexpr double kLast = 253402214400;  // in the year 9999; moments come from servers too
    auto seconds = static_cast<std::time_t>(moment > 0 ? std::min(moment, kLast) : 0);
    std::tm local{};
    localtime_r(&seconds, &local);
    return {local.tm_year + 1900, local.tm_mon + 1, local.tm_mday, local.tm_hour, local.tm_min, local.tm_sec};
}

void timing::turn(double seconds) {
    if (!byHand) stop(now(), calendar());
    turned = turned + seconds;
}

void timing::stopAt(const Date& date) {
    std::tm local{};
    local.tm_year = date.year - 1900;
    local.tm_mon = date.month - 1;
    local.tm_mday = date.day;
    local.tm_hour = date.hour;
    local.tm_min = date.minute;
    local.tm_sec = date.second;
    local.tm_isdst = -1;
    // Sums of seconds are rounded otherwise for each beginning, so it must not depend on the machine's speed.
    stop(byHand ? turned.load() : std::ceil(now() / kHour) * kHour, static_cast<double>(std::mktime(&local)));
}

void timing::follow() {
    if (!byHand) return;
    daysAway = calendar() - machineCalendar();
    ahead = turned - machine();
    byHand = false;
}
