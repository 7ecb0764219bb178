#include "effects/CAProgressUp.h"

#include "framework/ccs.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double kTick = 0.04, kFlash = 0.2, kAtOnce = 9999;

/// How much experience the bar gains in one tick.
double stepFor(const CAProgressUp::Param& param) {
    constexpr double kTicks = 20;
    if (param.upExp && *param.upExp >= kTicks) return *param.upExp / kTicks;
    if (param.posList.empty()) return 1;
    constexpr double kSteps[] = {1, 1, 2, 4, 8, 16, 24, 32, 48, 60};  // for each five levels
    const int level = std::max(param.posList.back().endLv, 0);
    return level < 50 ? kSteps[level / 5] : level + 10;
}

float percentOf(double value, double whole) {
    return whole > 0 ? static_cast<float>(std::min(value / whole * 100, 100.0)) : 100;
}

}  // namespace

CAProgressUp::CAProgressUp(const Param& param)
    : bar_(param.object), levels_(param.posList), step_(stepFor(param)), skip_(param.skip), func_(param.func) {}

void CAProgressUp::onAwake() {
    if (levels_.empty() || !bar_ || !bar_->parent()) return tell(Event::End);
    const Level& first = levels_.front();
    const float held = percentOf(first.startValue, first.allValue);
    auto copy = bar_->clone();
    before_ = static_cast<Progress&>(*copy);
    bar_->parent()->attach(std::move(copy));
    before_->setZ(2);
    before_->setPercent(held);
    before_->get<Label>("NumValue").setOutline(1, ccs::COLOR_G_BROWNNESS);
    bar_->get<Label>("NumValue").setVisible(false);
    bar_->setPercent(held);
    bar_->setColor(ccs::COLOR_G_GREEN);
    tell(Event::Start);
    ticking_ = every(kTick, [this] { tick(); });
}

void CAProgressUp::onExit() {
    ticking_.end();
}

void CAProgressUp::tick() {
    if (!before_) return ticking_.end();  // the bar is gone, but not its screen
    Level& level = levels_[now_];
    level.startValue += skip_ == 0 ? kAtOnce : step_;
    tell(Event::Loading);
    if (!inLastLevel() && level.startValue > level.allValue) {
        ++now_;
        tell(Event::upLevel);
        before_->setPercent(0);
    } else if (inLastLevel() && level.startValue > level.endValue) {
        level.startValue = level.endValue;
        ticking_.end();
        flash();
    }
    show();
}

void CAProgressUp::show() {
    const Level& level = levels_[now_];
    double value = std::floor(level.startValue);
    before_->get<Label>("NumValue").setText(fmt::format("{:.0f}/{:.0f}", value, level.allValue));
    bar_->setPercent(percentOf(value, level.allValue));
}

void CAProgressUp::flash() {
    constexpr Color kOlive{140, 158, 21}, kGreen{0, 240, 0}, kWhite{};
    std::vector<Action> steps;
    for (const Color color : {kOlive, kGreen, kOlive, kGreen, kWhite}) steps.push_back(tintTo(kFlash * skip_, color));
    bar_->run(sequence(steps));
    performWithDelay([this] { finish(); }, kFlash * skip_ * static_cast<double>(steps.size()));
}

void CAProgressUp::finish() {
    if (!before_) return;
    auto& text = bar_->get<Label>("NumValue");
    text.setText(before_->get<Label>("NumValue").text());
    text.setVisible(true);
    before_->remove();
    bar_->setColor({});
    tell(Event::End);
}
