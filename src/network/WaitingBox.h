#pragma once

#include "engine/Label.h"
#include "engine/Sprite.h"

/// The little box with a turning star that tells the player to wait. It is as wide as its text.
class WaitingBox : public Node {
public:
    WaitingBox();
    /// Writes the text again, after the language has changed.
    void showText();

protected:
    void onEnter() override;

private:
    void turn();

    Sprite* ground_;
    Sprite* star_;
    Label* label_;
    std::vector<Picture> frames_;  // held here, so that emptying the caches doesn't unload them
    std::size_t frame_ = 0;
    Handle turning_;
};
