#include "engine/Progress.h"

#include "engine/Renderer.h"
#include "engine/Step.h"

#include <algorithm>
#include <cmath>
#include <numbers>

Progress::Progress(std::string_view picture, Way way) : Sprite(picture) {
    state_.way = way;
}

void Progress::setPercent(float percent) {
    state_.percent = percent > 0 ? std::min(percent, 100.0f) : 0;
}

void Progress::draw(Renderer& renderer, const Paint& paint) {
    if (state_.percent <= 0) return;
    if (state_.percent >= 100) return Sprite::draw(renderer, paint);
    const float part = state_.percent / 100, width = size().width, height = size().height;
    if (state_.way != Way::Clockwise && state_.way != Way::Counterclockwise) {
        Rect window{0, 0, width, height};
        if (state_.way == Way::Right || state_.way == Way::Left) window.width *= part;
        if (state_.way == Way::Up || state_.way == Way::Down) window.height *= part;
        if (state_.way == Way::Left) window.x = width - window.width;
        if (state_.way == Way::Down) window.y = height - window.height;
        if (hasSlices()) {  // the end keeps its form, such as a round one
            Paint own = paint;
            own.transform = paint.transform * Affine{1, 0, 0, 1, window.x, window.y};
            return drawAs(renderer, own, {window.width, window.height});
        }
        renderer.pushClip(paint, window);
        Sprite::draw(renderer, paint);
        return renderer.popClip();
    }

    // A dial begins at the top. Half a plane that is turned around the middle leaves the half circle before the hand.
    // Together with the half circle from the top, it makes a slice of any size.
    float reach = width + height;
    auto half = [&](float degrees) {
        const float angle = degrees * std::numbers::pi_v<float> / 180, sine = std::sin(angle), cosine = std::cos(angle);
        const float side = state_.way == Way::Clockwise ? 1.0f : -1.0f;
        Paint turned = paint;
        turned.transform = paint.transform * Affine{side * cosine, -sine, side * sine, cosine, width / 2, height / 2};
        renderer.pushClip(turned, {0, -reach, reach, 2 * reach});
    };
    const float end = 360 * part;
    if (end > 180) {
        half(0);
        Sprite::draw(renderer, paint);
        renderer.popClip();
    }
    half(end > 180 ? 180 : 0);
    half(end - 180);
    Sprite::draw(renderer, paint);
    renderer.popClip();
    renderer.popClip();
}

void Progress::copy(const Node& from) {
    Sprite::copy(from);
    state_ = static_cast<const Progress&>(from).state_;
}

Action progressTo(double seconds, float percent) {
    return actions::tween(
        seconds,
        [](Node& node) {
            auto* bar = dynamic_cast<Progress*>(&node);
            return bar ? bar->percent() : 0;
        },
        [=](Node& node, float from, float t) {
            if (auto* bar = dynamic_cast<Progress*>(&node)) bar->setPercent(from + (percent - from) * t);
        });
}
