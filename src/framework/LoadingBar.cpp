#include "framework/LoadingBar.h"

#include "framework/ResM.h"

namespace {

constexpr float kDigitsAt[] = {-22, -4, 14};
constexpr Vec2 kSignAt{32, -4};

/// These pictures are kept for good, because the loading screen stands before anything else is loaded.
struct Art {
    Picture frame = pictures::get(res::common("loading_bg"));
    Picture filling = pictures::get(res::common("loading_value"));
    Picture sign = pictures::get(res::common("loading_sign"));
    Picture digits[10];

    Art() {
        for (int i = 0; i < 10; ++i) digits[i] = pictures::get(res::common("loading_" + std::to_string(i)));
    }
};

const Art& art() {
    static const Art* one = new Art();
    return *one;
}

}  // namespace

LoadingBar::LoadingBar() : Sprite(art().frame) {
    const Vec2 middle = size().center();
    filling_ = &add<Progress>();
    filling_->setName("LoadingBar");
    filling_->setPicture(art().filling);
    filling_->setPosition(middle);
    filling_->setPercent(0);

    const auto write = [&](const Picture& picture, Vec2 offset) -> Sprite* {
        Sprite& made = add<Sprite>(picture);
        made.setPosition(middle + offset);
        made.setZ(10);
        return &made;
    };
    write(art().sign, kSignAt);
    for (int i = 0; i < 3; ++i) {
        digits_[i] = write(art().digits[0], {kDigitsAt[i], 0});
        digits_[i]->setVisible(i == 2);
    }
}

void LoadingBar::setPercent(int percent) {
    filling_->setPercent(static_cast<float>(percent));
    // The digits end at the percent sign.
    constexpr int kWorth[] = {100, 10, 1};
    for (int i = 0; i < 3; ++i) {
        digits_[i]->setPicture(art().digits[percent / kWorth[i] % 10]);
        digits_[i]->setVisible(percent >= kWorth[i] || kWorth[i] == 1);
    }
}

Vec2 LoadingBar::reached() const {
    const Rect whole = filling_->box();
    return {whole.x + whole.width * filling_->percent() / 100, whole.top()};
}
