#pragma once

/// The one clock that everything counts on: timers, time-outs, stamina. It follows the machine's until
/// somebody turns it by hand, as tests do.
namespace timing {

/// Seconds since the program began.
double now();
/// Seconds since 1970, for what is compared with the server's or the calendar's time.
double calendar();
/// What the player's own calendar and wall clock show at such a moment.
struct Date {
    int year, month, day, hour, minute, second;
    bool operator==(const Date&) const = default;
};
Date date(double moment = calendar());
/// From now on the clock stands still and only goes on by what it is turned.
void turn(double seconds);
/// It goes on by itself again, from where it was turned to.
void follow();

}  // namespace timing
