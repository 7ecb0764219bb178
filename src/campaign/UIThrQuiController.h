#pragma once

#include "framework/Behavior.h"

#include <vector>

class Label;

/// Shows what a number of sweeps has brought, one sweep after another, as running totals. The player has it all when
/// the window closes, also when that is early.
class UIThrQuiController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIThrQui", "res/asset/journeyScene/json/ThroughQuickly.json", {.touch = true}};
    /// Takes the reply to the sweeps.
    explicit UIThrQuiController(Value reply);
    void onEnter() override;
    void onExit() override;

private:
    /// One kind of reward: how much of it came so far, and the number that says so.
    struct Gain {
        int kind = 0, id = 0;
        double amount = 0;
        Ref<Node> panel{};
        Ref<Label> count{};
    };
    struct Hero {
        int id = 0, level = 0, target = 0;
        Ref<Node> panel{};
    };

    void reveal();
    void finish();
    /// Gives the player the sweeps up to this one.
    void apply(std::size_t upTo);
    void settle();

    void add(const Value& entry);
    void addPicture(Gain& gain, std::size_t place);
    void addItem(Gain& gain);
    void arrangeItems();
    void showHeroes();
    void showHero(Hero& hero);
    void pulse(Node& label);

    const Value reply_;
    const std::vector<Value> sweeps_;
    std::size_t applied_ = 0;
    bool settled_ = false;
    std::vector<Gain> resources_, items_, experience_;
    std::vector<Hero> heroes_;
};
