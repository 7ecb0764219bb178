#pragma once

#include "framework/Behavior.h"

class Sprite;
class Skeleton;
class Vein;

/// Lets the chosen hero strengthen a piece with four strokes of the forge hammer. Nothing can be touched meanwhile.
class StrengthenShow : public Behavior {
public:
    /// A place whose thing goes into the piece, along its vein.
    struct Source {
        Node& slot;
        Vein& vein;
    };
    struct Parts {
        Node& screen;
        Node& panel;  // shaken by the blow
        Node& piece;  // the place in which the stronger piece appears
        std::vector<Source> materials{}, rest{};
        double pace = 1;  // how many times as fast the hero works
    };
    /// `done` is called with the last stroke, when the panel shows the new numbers.
    static void play(Parts parts, std::function<void()> done);

    StrengthenShow(Parts parts, std::function<void()> done) : parts_(std::move(parts)), done_(std::move(done)) {}
    void onEnter() override;
    void onUpdate(double seconds) override;
    void onExit() override;

private:
    void darken();
    void callSmith();
    Skeleton& raiseCopy(const Skeleton& standing);
    void melt(const Source& source);
    void carry(const Source& source);
    void strike();
    void tap();
    void aimHammer();

    Parts parts_;
    std::function<void()> done_;
    double time_ = 0;
    Vec2 anvil_;              // the middle of the piece
    Ref<Skeleton> standing_;  // the hero on his pedestal, who is away meanwhile
    Ref<Skeleton> smith_;
    Ref<Sprite> hammer_;
};
