#pragma once

#include "framework/Behavior.h"

#include <functional>

/// The days of the calendar, four in a row. Each shows its main reward, and what the player can do with it.
class SignDays : public Behavior {
public:
    explicit SignDays(const Node& pattern) : pattern_(pattern.clone()) {}
    void onUpdate(double seconds) override;

    /// Sets what is called while a finger rests on a day, with the day and its place on the screen, and what is called
    /// when the finger is lifted.
    void setTip(std::function<void(int day, Vec2 at)> show, std::function<void()> hide);

    /// Builds the days anew, one in each frame.
    void build();
    /// The day that the player has signed, or whose second reward he has fetched.
    int target() const { return target_; }
    /// Shows that day as signed, while the stamp comes down on it.
    void stamp(Node& stamp);
    /// Shows what of that day's reward is taken, after the player has seen it.
    void refreshSign();

private:
    enum class Deed { Nothing, Tell, Sign, MakeUp };
    struct State {
        Deed deed = Deed::Nothing;
        bool isSigned = false, taken = false;
    };
    static State stateOf(int day);
    void addDay(int day);
    static void fill(Node& cell, int day);
    void wire(Node& cell, int day, Deed deed);
    Node* cellOf(int day) const;

    std::unique_ptr<Node> pattern_;
    std::function<void(int, Vec2)> showTip_ = [](int, Vec2) {};
    std::function<void()> hideTip_ = [] {};
    int built_ = 0, wanted_ = 0;
    int target_ = 0;
};
