#include "tutorial/StoryPicture.h"

#include "engine/Sprite.h"
#include "framework/ResM.h"

#include <cmath>
#include <iterator>
#include <numbers>

namespace {

constexpr Vec2 kHeart{478, 88};        // of the little planet
constexpr double kSlow = 3, kFly = 4;  // seconds
constexpr Color kDusk{120, 96, 190};
constexpr Color kHeroes[] = {{255, 138, 108}, {110, 196, 255}, {140, 232, 120}, {255, 214, 110}, {206, 150, 255}};

/// Parts of the screen that the texts leave free, and how many lights come to rest there.
struct Sky {
    float x, y, width, height;
    int lights;
};
constexpr Sky kSkies[] = {{480, 500, 460, 126, 24}, {846, 345, 100, 145, 7}, {16, 115, 150, 155, 9}};

/// Points that lie evenly, and still without order.
Vec2 placeIn(const Sky& sky, int number) {
    const float x = 0.7549f * static_cast<float>(number), y = 0.5698f * static_cast<float>(number);
    return {sky.x + sky.width * (x - std::floor(x)), sky.y + sky.height * (y - std::floor(y))};
}

}  // namespace

StoryPicture::StoryPicture(Node& parent)
    : layer_(parent.add<Node>()),
      dragon_(add("guide_storyDragon", 480, 320)),
      flame_(add("guide_storyFlame", 256, 85)),
      city_(add("guide_storyCity", kHeart.x, kHeart.y)),
      heart_(add("guide_storyHeart", kHeart.x, kHeart.y)),
      lamp_(add("guide_storyLamp", 478, 222)) {
    layer_.setAnchor(0, 0);
}

Sprite& StoryPicture::add(const char* picture, float x, float y) {
    Sprite& sprite = layer_.add<Sprite>(res::common(picture));
    sprite.setPosition(x, y);
    sprite.setOpacity(0);
    return sprite;
}

void StoryPicture::tell(int text) {
    switch (text) {
        case 1:  // a little planet, and peace
            city_.run(fadeIn(kSlow));
            heart_.run(fadeIn(kSlow));
            return;
        case 2:  // the tree loses its light
            city_.run(tintTo(kSlow, kDusk));
            return;
        case 3:  // somebody is awake in the dark around the planet
            dragon_.run(fadeIn(kSlow));
            flame_.setAnchorInPlace({0.5f, 0.05f});
            flame_.run(fadeIn(kSlow));
            flame_.run(sequence({scaleTo(0.13, 0.96f, 1.05f), scaleTo(0.1, 1.03f, 0.94f), scaleTo(0.16, 0.98f, 1.08f),
                                 scaleTo(0.12, 1, 1)})
                           .forever());
            return;
        case 4:
            return scatterLights();
        case 5:
            lamp_.run(fadeIn(kSlow));
            return;
        case 6:
            return askForTouch();
    }
}

/// The story waits for the player, and says so by the arrow that talks have.
void StoryPicture::askForTouch() {
    Sprite& arrow = add("comm_guideNext", 912, 40);
    arrow.run(sequence({delay(kSlow), fadeIn(1)}));
    arrow.run(sequence({moveBy(0.7, {0, 10}), moveBy(0.7, {0, -10})}).forever());
}

/// Lets the heroes fly from the planet in all directions, each as a light with a trail.
void StoryPicture::scatterLights() {
    int number = 0;
    for (const Sky& sky : kSkies)
        for (int i = 0; i < sky.lights; ++i, ++number) {
            const Vec2 place = placeIn(sky, number), way = place - kHeart;
            Sprite& light = add("guide_storyLight", kHeart.x, kHeart.y);
            light.setAnchor(0.5f, 0.82f);  // the star, before its trail
            light.setColor(kHeroes[static_cast<std::size_t>(number) % std::size(kHeroes)]);
            light.setRotation(std::atan2(way.x, way.y) * 180 / std::numbers::pi_v<float>);
            light.setScale(0.4f + 0.15f * static_cast<float>(number % 5));
            light.run(fadeIn(kFly / 4));
            light.run(moveTo(kFly, place).ease(Ease::SineOut));
        }
}
