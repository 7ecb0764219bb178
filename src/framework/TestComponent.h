#pragma once

#include "base/Log.h"
#include "framework/Behavior.h"

/// Writes into the log when its node is pressed and released.
class TestComponent : public Behavior {
public:
    void onEnter() override {
        root().onTouch(*this, [this](const Touch& touch) {
            if (touch.moved()) return;
            const char* what = touch.began() ? "pressed" : touch.ended() && touch.inside ? "released" : "cancelled";
            echoInfo("{} {}, {} x {}", root().name(), what, root().size().width, root().size().height);
        });
    }
};
