#pragma once

#include "dialogs/UISystemTips.h"
#include "engine/Panel.h"

#include <deque>

/// Up to three tips near the upper edge of the screen, the newest lowest. Each leaves by itself.
class TipStack : public Panel {
public:
    TipStack();

    void add(std::string text, Color color);
    void rise(const UISystemTips::RisingTip& tip);
    /// Puts the tips in their rows at once.
    void settle();

protected:
    void onEnter() override;

private:
    struct Tip {
        Ref<Node> node;
        double shown = 0;  // seconds
        bool leaving = false;
        float row = 0;  // where it slides to; a rising one has none
    };

    /// Adds the tip as the newest one, and removes the oldest when more are there than can be seen.
    void keep(Tip tip);
    void age();

    std::deque<Tip> tips_;  // the oldest first
    Handle ageing_;
};
