#include "effects/CAObFlip.h"

void CAObFlip::onAwake() {
    constexpr float kEdge = 0.05f;
    const double half = param_.scaleXTime / 2;
    for (Node* card : param_.obList) {
        auto turn = [card, func = param_.func] {
            if (func) func(*card);
        };
        card->run(sequence({scaleTo(half, kEdge, 1), call(turn), scaleTo(half, 1, 1)}));
    }
}
