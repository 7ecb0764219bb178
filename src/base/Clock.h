#pragma once

/// The clock for timers, time-outs and the player's stamina. It follows the machine's clock until a test turns it by
/// hand.
namespace timing {

/// Seconds since the program began.
double now();
/// Seconds since 1970, to compare with times of the server or the calendar.
double calendar();
/// A moment as the player's calendar and wall clock show it.
struct Date {
    int year, month, day, hour, minute, second;
    bool operator==(const Date&) const = default;
};
Date date(double moment = calendar());
/// Stops the clock, and moves it on by so many seconds. From now on only further calls move it.
void turn(double seconds);
/// Stops the clock at this date of the calendar. Two runs of a program that begin so see the same times to the last
/// digit.
void stopAt(const Date& date);
/// Lets the clock run by itself again, from where it stands.
void follow();

}  // namespace timing
