#pragma once

#include "framework/Behavior.h"

#include <array>
#include <functional>

/// The six places of the formation screen. Heroes stand there, and can be dragged from place to place.
class EmbConfigurationBar : public Behavior {
public:
    /// The function hears at whose place the player looks.
    explicit EmbConfigurationBar(std::function<void(int place)> chosen) : chosen_(std::move(chosen)) {}
    void onAwake() override;
    void onUpdate(double seconds) override;

    /// Lets the heroes come anew, one in each frame.
    void upDateLineup();
    /// Marks a place; 0 marks none.
    void changeWithImgLight(int place);

private:
    Node& cell(int place) const;
    /// The place under a point of the world; 0 for none.
    int collisionWithPlace(Vec2 world) const;
    void onCellTouch(int place, const Touch& touch);
    void lift(int place);
    void drop(int place, const Touch& touch);
    /// Lets a figure land on a place, from wherever it is.
    void land(Ref<Node> figure, int place);

    const std::function<void(int)> chosen_;
    std::array<Ref<Node>, 7> figures_;  // by place
    int coming_ = 7;                    // the place that is filled next
    bool lifted_ = false;               // a finger carries a hero
    int held_ = 0;                      // the place on which a finger began; the others wait until it ends
};
