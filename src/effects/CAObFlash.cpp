#include "effects/CAObFlash.h"

#include "effects/WhiteShape.h"

void CAObFlash::onAwake() {
    flash_ = addWhiteShape(root(), param_.strIcon, param_.pos, param_.size);
    std::vector<Action> steps;
    for (const int opacity : {10, 50, 180, 240, 150, 10}) {
        steps.push_back(fadeTo(0, opacity));
        steps.push_back(delay(param_.unitNextTime));
    }
    steps.push_back(removeSelf());
    flash_->run(sequence(steps));
}

void CAObFlash::onExit() {
    if (flash_) flash_->remove();
}
