#pragma once

#include "battle/Timing.h"
#include "engine/Node.h"

#include <array>
#include <functional>
#include <string>

/// Where a fighter of a place stands, as parts of the screen, and how he is drawn there.
struct FormationPlace {
    float x = 0, y = 0;
    int z = 0;           // a higher one is drawn in front
    float scaleAdd = 0;  // the lower rows are larger
};
/// The six places of a side, by their numbers from 1.
const FormationPlace& formationPlace(bool own, int place);

/// The ground on which a fight takes place, and the camera over it. All that belongs to the fight stands on `layer()`,
/// and moves with the ground. Places are told as points of the screen and converted when they are needed, because the
/// ground moves, zooms and shakes.
class Battlefield : public Owner {
public:
    /// Shows the land of that name, such as "c5", in four layers that glide at speeds of their own; or the arena's
    /// ground, which stands still, when the name is empty.
    Battlefield(Node& scene, const std::string& land);

    Node& layer() const { return *layer_; }
    Vec2 fromScreen(Vec2 screen) const;
    Vec2 toScreen(Vec2 point) const;
    /// Where a point of the ground is seen when no zoom enlarges the field.
    Vec2 toScreenFromAfar(Vec2 point) const;
    /// The middle of a group, as a point of the ground.
    Vec2 place(Group group, bool ownActs) const;

    /// Glides the camera to the right by so many points, and then calls the function.
    void advance(float way, double speed, std::function<void()> then);
    /// Lets the ground glide to the left, as when fighters run over it.
    void glide(float way, double seconds);
    void shake(float amplitude, double seconds);
    /// Enlarges the ground so that a point of it comes to the lower middle of the screen.
    void zoomTo(Vec2 focus);
    void zoomOut();
    /// Ends every motion at once, where it is. A zoom is undone.
    void rest();
    /// Rests, and goes back to where the fight began.
    void rewind();

    /// Moves the layers along. Called once a frame.
    void update();

private:
    void endShake();
    void addGroup(const std::string& picture, int tag, int z, float length, float speed, bool top);

    struct Tiles {
        Node* node = nullptr;
        std::array<Node*, 2> tiles{};  // the left one first
        float length = 0, speed = 0;
    };

    Node* layer_ = nullptr;
    float offset_ = 0, before_ = 0, unshaken_ = 0;
    std::vector<Tiles> groups_;
    Handle moving_, shaking_;
    bool zoomed_ = false;
    Vec2 unzoomed_;
};
