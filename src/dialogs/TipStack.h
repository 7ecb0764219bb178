#pragma once

#include "dialogs/UISystemTips.h"
#include "engine/Panel.h"

#include <deque>

/// Shows up to three tips near the upper edge of the screen, the newest one lowest. They disappear by themselves.
class TipStack : public Panel {
public:
    TipStack();

    void add(std::string text, Color color);
    /// Shows a tip that moves up and fades, and takes the others with it.
    void rise(const UISystemTips::RisingTip& tip);
    /// Takes the rising tips away.
    void dropRising();
    /// Ends the movement of the tips: each stands in its row at once.
    void settle();

protected:
    void onEnter() override;

private:
    struct Tip {
        Ref<Node> node;
        double shown = 0;  // seconds since it appeared
        bool leaving = false;
        float row = 0;  // the height that it slides to; 0 for a rising tip
    };

    /// Adds the tip as the newest one, and removes the oldest when more are there than can be seen.
    void keep(Tip tip);
    void age();

    std::deque<Tip> tips_;  // the oldest first
    Handle ageing_;
};
