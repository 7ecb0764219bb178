#include "base/Clock.h"

#include <atomic>
#include <chrono>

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
