#include "recruit/PubCarousel.h"

#include "catalogue/HeroM.h"
#include "engine/Sprite.h"
#include "engine/Textures.h"
#include "framework/ResM.h"
#include "framework/functions.h"

#include <cmath>

namespace {

struct Place {
    Vec2 at;
    float size;
};
// From right of the rug over its middle to the left, and back towards the door. Further heroes wait beside the screen.
constexpr Place kPlaces[] = {
    {{620, 250}, 0.8f}, {{360, 170}, 1}, {{120, 250}, 0.8f}, {{240, 380}, 0.6f}, {{110, 420}, 0.4f}};
constexpr float kFront = 1, kLast = 4;  // places by their numbers
constexpr float kWaitApart = 400, kPerHero = 120, kMostForTap = 8;
constexpr float kFigureSize = 0.6f, kStar = 25;
constexpr Rect kTapArea{260, 150, 200, 200};

Place placeAt(float number) {
    if (number <= 0) return {kPlaces[0].at + Vec2{-number * kWaitApart, 0}, kPlaces[0].size};
    if (number >= kLast) return {kPlaces[4].at - Vec2{(number - kLast) * kWaitApart, 0}, kPlaces[4].size};
    const float whole = std::floor(number), part = number - whole;
    const Place &from = kPlaces[static_cast<int>(whole)], &to = kPlaces[static_cast<int>(whole) + 1];
    return {from.at + (to.at - from.at) * part, from.size + (to.size - from.size) * part};
}

const char* badgeOf(const PubHero& hero) {
    return hero.Lock ? "pub_lock_cn" : hero.Pos ? "pub_can_plase_cn" : "pub_unlock_cn";
}

}  // namespace

void PubCarousel::onAwake() {
    get("Panel_ImgMove").onTouch(*this, [this](const Touch& touch) { touched(touch); });
}

void PubCarousel::fill(const std::vector<PubHero>& heroes, int chosen) {
    Node& panel = get("Panel_HeroImg");
    panel.removeChildren();
    guests_.clear();
    for (const PubHero& hero : heroes) {
        Node& node = panel.add<Node>();
        node.setName("Guest");
        node.add<Sprite>(res::common("comm_shadow")).setScale(1.5f);
        Node& picture = node.add<Sprite>();
        picture.setName("Picture");
        picture.setPosition(0, 80);
        picture.setScale(kFigureSize);
        node.add<Node>().setName("State");
        guests_.push_back({node, ResM::getHeroImgPath(HeroM::getEnName(hero.HeroID) + "_img")});
        showState(static_cast<int>(guests_.size()) - 1, hero);
    }
    if (heroes.empty()) return;
    chosen_ = chosen;
    place(static_cast<float>(chosen));
    hears_.chosen();
}

void PubCarousel::showState(int index, const PubHero& hero) {
    Node& state = guests_[static_cast<std::size_t>(index)].node->get("State");
    state.removeChildren();
    Sprite& badge = state.add<Sprite>(getLanguagePath(res::common(badgeOf(hero))));
    badge.setAnchor(1, 0.5f);
    badge.setPosition(-4, -26);
    for (int i = 0; i < hero.Star; ++i)
        state.add<Sprite>(res::common("pub_star")).setPosition(14 + kStar * static_cast<float>(i), -26);
}

Node& PubCarousel::figure() const {
    return guests_.empty() ? inert<Node>() : *guests_[static_cast<std::size_t>(chosen_)].node;
}

void PubCarousel::touched(const Touch& touch) {
    if (guests_.empty() || touch.began()) return;
    const float travelled = touch.at.x - touch.start.x;
    if (touch.moved()) return place(static_cast<float>(chosen_) - travelled / kPerHero);
    const int before = chosen_;
    settle(travelled);
    const bool tapped = touch.ended() && std::abs(travelled) < kMostForTap;
    if (tapped && chosen_ == before && kTapArea.contains(get("Panel_HeroImg").fromWorld(touch.at))) hears_.tapped();
}

/// Exactly half the way to the next hero isn't enough.
void PubCarousel::settle(float travelled) {
    const float heroes = travelled / kPerHero;
    const int steps = static_cast<int>(std::copysign(std::ceil(std::abs(heroes) - 0.5f), heroes));
    chosen_ = std::clamp(chosen_ - steps, 0, static_cast<int>(guests_.size()) - 1);
    place(static_cast<float>(chosen_));
    hears_.chosen();
}

void PubCarousel::place(float position) {
    position = std::clamp(position, 0.0f, static_cast<float>(guests_.size() - 1));
    for (std::size_t i = 0; i < guests_.size(); ++i) {
        const float number = position - static_cast<float>(i) + kFront;
        const auto [at, size] = placeAt(number);
        Node& node = *guests_[i].node;
        const auto grey = static_cast<std::uint8_t>(std::lround(size * 255));
        node.setPosition(at);
        node.setScale(size);
        node.setColor({grey, grey, grey});
        node.setVisible(number > -1 && number < kLast + 1);
        if (node.visible()) showPicture(guests_[i]);
    }
}

/// The pictures are large, so each is loaded when its hero first comes on the screen.
void PubCarousel::showPicture(Guest& guest) {
    if (std::exchange(guest.seen, true)) return;
    Sprite& picture = guest.node->get<Sprite>("Picture");
    pictures::load(guest.picture, picture, [&picture, path = guest.picture](bool) {
        picture.setPicture(path);
        picture.run(fadeIn(0.15));
    });
}
