#pragma once

#include "framework/Behavior.h"

class Sprite;
class Vein;

/// Lets gems run together and the forge hammer fall on them. Nobody can tell before that whether the new gem holds.
/// Nothing can be touched meanwhile.
class FusionShow : public Behavior {
public:
    /// A place of the horseshoe that holds a gem, and the vein that leads from it to the place before.
    struct Seat {
        Node& place;
        Vein& vein;
    };
    struct Parts {
        Node& screen;
        Node& target;                  // the place in the middle
        std::vector<Node*> lit{};      // what stays readable in the dark
        std::vector<Seat> seats{};     // in their order
        Vein* shortcut = nullptr;      // from the fifth place into the middle
        int gem = 0;                   // what came of it; 0 when it broke
        Color light{};                 // of the gems
        std::function<void()> tell{};  // says how it ended, when the hammer has fallen
        std::function<void()> done{};  // shows the board as it is now
    };
    static void play(Parts parts);

    explicit FusionShow(Parts parts) : parts_(std::move(parts)) {}
    void onEnter() override;
    void onExit() override;

private:
    void liftOutOfTheDark();
    void burn(std::size_t seat);
    void hush();
    void raiseHammer();
    void beat();
    void fall();
    void hold();
    void shatter();
    void end();
    /// Shows or hides the hammer that lies on the anvil while nobody needs it.
    void showResting(bool shown) const;

    Parts parts_;
    Vec2 middle_;
    float volume_ = 1;  // of the music before
    Ref<Sprite> dark_, hammer_;
    Ref<Node> gem_, spark_;
    std::vector<Node*> lifted_;  // copies of what stays readable
};
