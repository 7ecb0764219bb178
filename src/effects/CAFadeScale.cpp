#include "effects/CAFadeScale.h"

CAFadeScale::CAFadeScale(const Param& param) : param_(param) {
    for (const Unit& unit : param.obList) {
        if (auto* thing = std::get_if<Node*>(&unit))
            units_.emplace_back(Ref<Node>(*thing));
        else
            units_.emplace_back(std::get<std::function<void()>>(unit));
    }
}

void CAFadeScale::onAwake() {
    for (auto& unit : units_)
        if (auto* thing = std::get_if<Ref<Node>>(&unit)) (*thing)->setOpacity(255);
    if (!units_.empty()) unitAction(0);
}

void CAFadeScale::unitAction(std::size_t turn) {
    if (auto* thing = std::get_if<Ref<Node>>(&units_[turn]))
        popIn(**thing);
    else
        std::get<std::function<void()>>(units_[turn])();
    if (turn + 1 < units_.size()) performWithDelay([this, turn] { unitAction(turn + 1); }, param_.unitFadeTime);
}

void CAFadeScale::popIn(Node& thing) const {
    constexpr float kSmall = 0.8f;
    const float size = param_.realSize;
    const double back = param_.unitReturnTime.value_or(0);
    thing.setScale(size * param_.unitBigScale);
    thing.setOpacity(0);
    thing.setVisible(true);
    const Action settle = back > 0 ? sequence({scaleTo(param_.scaleTime - back, size * kSmall), scaleTo(back, size)})
                                   : scaleTo(param_.scaleTime, size);
    thing.run(together({settle, fadeIn(param_.unitFadeTime)}));
}
