#pragma once

#include "framework/Behavior.h"

#include <functional>

/// The days of the calendar, four in a row. Each shows its main reward, and what the player can do with it.
class SignDays : public Behavior {
public:
    void onEnter() override;

    /// Sets what is called while a finger rests on a day, with the day and its place on the screen, and what is called
    /// when the finger is lifted.
    void setTip(std::function<void(int day, Vec2 at)> show, std::function<void()> hide);

    /// Shows the days as the calendar tells them. In the same month the player keeps his place among them.
    void build();
    /// Lets the stamp come down on the day that was signed last.
    void stamp(Node& stamp);

private:
    enum class Deed { Nothing, Tell, Sign };
    struct State {
        Deed deed = Deed::Nothing;
        bool isSigned = false, taken = false;
    };
    static State stateOf(int day);
    void showDay(Node& cell, int day);
    static void fill(Node& cell, int day);
    void wire(Node& cell, int day, Deed deed);
    void showToday();

    std::function<void(int, Vec2)> showTip_ = [](int, Vec2) {};
    std::function<void()> hideTip_ = [] {};
    int month_ = 0;  // that is shown
};
