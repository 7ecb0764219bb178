// Measures five thousand moving and turning sprites. Another library draws the same scene, for a comparison that holds
// on every machine.
#include "bench/Bench.h"
#include "engine/Sprite.h"
#include "engine/Stage.h"
#include "engine/Timers.h"

#include <SFML/Graphics.hpp>

#include <cmath>

namespace {

constexpr int kCount = 5000, kFrames = 300, kSide = 32;
constexpr unsigned kWidth = 1440, kHeight = 960;

std::vector<std::uint8_t> disc() {
    std::vector<std::uint8_t> pixels;
    for (int y = 0; y < kSide; ++y) {
        for (int x = 0; x < kSide; ++x) {
            float away = std::hypot(x - kSide / 2 + 0.5f, y - kSide / 2 + 0.5f) / (kSide / 2);
            auto part = [](int i) { return static_cast<std::uint8_t>(i * 255 / kSide); };
            pixels.insert(pixels.end(), {part(x), part(y), 128, static_cast<std::uint8_t>(away < 1 ? 255 : 0)});
        }
    }
    return pixels;
}

struct Flight {
    float x, y, stepX, stepY, turn;

    explicit Flight(int i)
        : x(static_cast<float>(i * 37 % 960)),
          y(static_cast<float>(i * 91 % 640)),
          stepX(static_cast<float>(i % 7 - 3) * 0.5f),
          stepY(static_cast<float>(i % 5 - 2) * 0.5f),
          turn(static_cast<float>(i % 9 - 4)) {}
    void go() {
        x += stepX;
        y += stepY;
        if (x < 0 || x > 960) stepX = -stepX;
        if (y < 0 || y > 640) stepY = -stepY;
    }
};

std::vector<Flight> flights() {
    std::vector<Flight> all;
    for (int i = 0; i < kCount; ++i) all.emplace_back(i);
    return all;
}

/// The seconds that the other library works on a frame.
double others() {
    sf::RenderWindow window(sf::VideoMode(kWidth, kHeight), "sprites");
    window.setView(sf::View(sf::FloatRect(0, 0, 960, 640)));
    sf::Texture texture;
    texture.create(kSide, kSide);
    texture.update(disc().data());
    texture.setSmooth(true);
    std::vector<sf::Sprite> sprites(kCount, sf::Sprite(texture));
    for (auto& sprite : sprites) sprite.setOrigin(kSide / 2, kSide / 2);
    std::vector<Flight> ways = flights();
    return median(kFrames, [&] {
        double begun = workedTime();
        sf::Event event;
        while (window.pollEvent(event)) {
        }
        window.clear();
        for (std::size_t i = 0; i < kCount; ++i) {
            ways[i].go();
            sprites[i].setPosition(ways[i].x, ways[i].y);
            sprites[i].rotate(ways[i].turn);
            window.draw(sprites[i]);
        }
        window.display();
        return workedTime() - begun;
    });
}

}  // namespace

BENCH(sprites) {
    double other = others();
    stage::open({.title = "sprites", .width = kWidth, .height = kHeight});
    auto scene = std::make_unique<Scene>();
    Picture picture = pictures::make(kSide, kSide, disc().data());
    std::vector<Sprite*> sprites;
    for (int i = 0; i < kCount; ++i) sprites.push_back(&scene->add<Sprite>(picture));
    std::vector<Flight> ways = flights();
    timers::everyFrame(*scene, [&](double) {
        for (std::size_t i = 0; i < kCount; ++i) {
            ways[i].go();
            sprites[i]->setPosition(ways[i].x, ways[i].y);
            sprites[i]->setRotation(sprites[i]->rotation() + ways[i].turn);
        }
    });
    stage::replace(std::move(scene));
    std::vector<double> ours;
    double whole = median(kFrames, [&] {
        double begun = workedTime();
        stage::frame(1 / 60.0);
        ours.push_back(stage::drawTime());
        return workedTime() - begun;
    });
    std::size_t next = 0;
    figure("sprites: our time until the batches are handed over", median(kFrames, [&] { return ours[next++]; }) * 1000);
    figure("sprites: our frame, with the driver", whole * 1000);
    figure("sprites: SFML's frame", other * 1000);
    figure("sprites: our frame as a part of SFML's", whole / other);
    stage::close();
}
