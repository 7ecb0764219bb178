#pragma once

#include "engine/Label.h"
#include "engine/Sprite.h"

/// The little box with the turning star that says that the game is waiting. As wide as its text.
class WaitingBox : public Node {
public:
    WaitingBox();
    /// In the current language.
    void showText();

protected:
    void onEnter() override;

private:
    void turn();

    Sprite* ground_;
    Sprite* star_;
    Label* label_;
    std::vector<Picture> frames_;  // held, so that they outlive the emptying of caches
    std::size_t frame_ = 0;
    Handle turning_;
};
