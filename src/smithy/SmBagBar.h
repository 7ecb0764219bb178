#pragma once

#include "framework/Behavior.h"

class UISmithyController;
struct SmithyHero;

/// The chosen hero between the six places of his gear. The player chooses there which piece is worked on.
class SmBagBar : public Behavior {
public:
    explicit SmBagBar(UISmithyController& screen) : screen_(screen) {}
    void onEnter() override;

private:
    void upDateBag();
    void showFigure();
    void choose(int position);
    /// Frames the place at that position, and no other. 0 frames none.
    void frame(int position);

    UISmithyController& screen_;
    SmithyHero* hero_ = nullptr;
    int figure_ = 0;  // the hero who stands there
};
