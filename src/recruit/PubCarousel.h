#pragma once

#include "framework/Behavior.h"
#include "recruit/DMPub.h"

/// Lets the heroes of the pub stand on a way that leads from the door to the rug. The chosen one stands in front. A
/// finger moves them along the way, and a tap on the chosen one asks who he is.
class PubCarousel : public Behavior {
public:
    struct Hears {
        std::function<void()> chosen = [] {};  // another hero may stand in front now
        std::function<void()> tapped = [] {};
    };
    PubCarousel() = default;
    explicit PubCarousel(Hears hears) : hears_(std::move(hears)) {}
    void onAwake() override;

    void fill(const std::vector<PubHero>& heroes, int chosen);
    int chosen() const { return chosen_; }
    /// Shows what a hero is to the player, and his stars.
    void showState(int index, const PubHero& hero);
    /// The hero in front.
    Node& figure() const;

private:
    struct Guest {
        Ref<Node> node;
        std::string picture;
        bool seen = false;
    };

    void touched(const Touch& touch);
    void settle(float travelled);
    /// Puts everybody where they stand when the scroll position, counted in heroes, is there.
    void place(float position);
    void showPicture(Guest& guest);

    Hears hears_;
    std::vector<Guest> guests_;
    int chosen_ = 0;
};
