#include "effects/cae.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kCounting = 7102, kBlinking = 7103;  // tags, by which a new action finds the one before
constexpr double kTick = 0.1;

}  // namespace

void cae::LabelNumScroll(Label& label, double from, double to, double seconds) {
    label.stopAction(kCounting);
    label.setText(from);
    if (from == to) return;
    const double whole = std::max(seconds, kTick);
    label.run(during(whole,
                     [=](Node& node, float share) {
                         const double ticks = std::floor(share * whole / kTick + 1e-3) * kTick / whole;
                         const double number = share >= 1 ? to : std::floor(from + (to - from) * ticks);
                         static_cast<Label&>(node).setText(number);
                     }),
              kCounting);
}

void cae::FlashingImg(Node& image, bool bright, double interval) {
    constexpr int kBright = 255, kDim = 127;
    image.stopAction(kBlinking);
    auto turn = [&](int opacity) {
        return sequence({delay(interval), call([&image, opacity] { image.setOpacity(opacity); })});
    };
    image.run(sequence({turn(bright ? kBright : kDim), turn(bright ? kDim : kBright)}).forever(), kBlinking);
}
