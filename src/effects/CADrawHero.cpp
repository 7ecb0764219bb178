#include "effects/CADrawHero.h"

#include "catalogue/HeroM.h"
#include "effects/HeroGrowth.h"
#include "effects/MagicCircle.h"
#include "effects/Players.h"
#include "engine/Layers.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/ccs.h"

namespace {

struct Chest {
    char letter;  // with which the names of its pictures begin
    Vec2 place;
    float glowSize;  // from the burst on
    const char* burst;
    Vec2 landing;
    bool closes;  // a second later
};
constexpr Chest kForCoins{'d', {262, 395}, 0.5f, "h_fg2", {3, -15}, false};
constexpr Chest kForDiamonds{'g', {722, 395}, 1, "h_fg3", {0, -3}, true};

std::string picture(const Chest& chest, const char* name) {
    return res::common(chest.letter + std::string(name));
}

/// Shakes the chest in seven moves, after each of which it looks another way.
std::vector<Action> shake(const Chest& chest, Sprite& box) {
    struct Move {
        Vec2 way;
        const char* look;
    };
    constexpr Move kMoves[] = {{{-9, -4}, "mh_fg1"}, {{11, 0}, "mh_fg2"}, {{-11, 4}, "h_box1"}, {{11, 0}, "mh_fg2"},
                               {{-4, -4}, "mh_fg1"}, {{4, 3}, "h_box1"},  {{-3, 7}, "h_box2"}};
    std::vector<Action> steps;
    for (const Move& move : kMoves) {
        steps.push_back(moveBy(0.1, move.way));
        steps.push_back(call([&box, look = picture(chest, move.look)] { box.setPicture(look); }));
    }
    return steps;
}

/// Adds the halo with the chest on it, and lets the chest burst open.
Node& open(Node& node, const Chest& chest, const std::function<void()>& opened = {}) {
    constexpr double kStep = 0.05;
    auto& halo = node.add<Sprite>(picture(chest, "h_gq"));
    halo.setPosition(chest.place);
    halo.setOpacity(0);
    halo.run(fadeIn(0.2));
    auto& box = halo.add<Sprite>(picture(chest, "h_box1"));
    box.setPosition(halo.size().center());
    box.setZ(100);
    auto& glow = box.add<Sprite>();
    Vec2 middle = box.size().center();

    auto look = [&](const char* name) { return call([&box, path = picture(chest, name)] { box.setPicture(path); }); };
    auto shine = [&](const char* name, Vec2 from, float size) {
        return call([&glow, path = picture(chest, name), place = middle + from, size] {
            glow.setPicture(path);
            glow.setPosition(place);
            glow.setScale(size);
        });
    };
    std::vector<Action> steps = shake(chest, box);
    steps.insert(steps.end(),
                 {shine("h_fg1", {40, -4}, 0.5f), delay(kStep), moveBy(0, {-4, 15}), look("h_box3"),
                  shine(chest.burst, {6, -6}, chest.glowSize), call([] { Audio::playSound("SFX_015"); }), delay(kStep),
                  moveBy(0, chest.landing), look("h_box4"), shine("h_fg3", {0, 6}, chest.glowSize)});
    if (opened) steps.push_back(call(opened));
    if (chest.closes)
        steps.insert(steps.end(),
                     {delay(1), moveBy(0, {-5, -11}), look("h_box1"), call([&glow] { glow.setVisible(false); })});
    box.run(sequence(steps));
    return halo;
}

void addStars(Node& panel, int count) {
    constexpr float kApart = 50;
    for (int i = 0; i < count; ++i) {
        auto& star = panel.add<Sprite>(res::common("comm_fight_star"));
        star.setPosition(480 + kApart * (static_cast<float>(i) - static_cast<float>(count - 1) / 2), 160);
        star.setZ(100);
    }
}

}  // namespace

Node& CADrawHero::openBox(Node& node, std::function<void()> func) {
    return open(node, kForCoins, func);
}

Node& CADrawHero::openGoldBox(Node& node) {
    return open(node, kForDiamonds);
}

std::unique_ptr<Skeleton> CADrawHero::ShowMagicCircle(int level) {
    constexpr double kFlash = 30, kSink = 60;  // frames
    auto door = newMagicCircle("magicdoor", level, level);
    const Vec2 middle{door->size().width / 2, 0};
    cae::PlayJsonAnim("confetti", "burst", {.node = *door, .delayframes = kFlash, .pos = middle});
    Skeleton& sinking =
        cae::PlayJsonAnim("confetti", "fall", {.node = *door, .delayframes = kSink, .pos = middle}, WrapMode::Loop);
    sinking.setOpacity(0);
    sinking.run(sequence({delay(FramesToSecond(kSink)), fadeIn(1.5)}));
    return door;
}

Node& CADrawHero::showHero(const Hero& hero) {
    constexpr double kFlash = 30, kSparks = 40;  // frames
    Node& panel = hero.uiwidget.add<Node>();
    panel.setName(kCelebration);
    panel.setSize(960, 640);
    panel.setAnchor(0, 0);
    panel.setZ(30);
    panel.setTouchable(true);
    panel.add<ColorLayer>();

    Skeleton& circle = panel.attach(ShowMagicCircle(1));
    circle.setPosition(480, 320);
    circle.setScale(0.8f);
    cae::StrongFlash({.node = panel, .delayframes = kFlash, .pos = {480, 330}, .z = 40});
    cae::RisingParticles({.node = panel, .delayframes = kSparks, .pos = {480, 310}, .z = 40});
    cae::CreateRole(panel, HeroM::getAnimationName(hero.id), {480, 250}, 5).setScale(0.9f);
    auto& name = panel.add<Label>(HeroM::getDispName(hero.id), ccs::outlined(25, ccs::COLOR_G_WHITE, 2.5f));
    name.setPosition(480, 200);
    name.setZ(5);
    addStars(panel, hero.star);

    auto leave = [&panel, closed = hero.closed] {
        Audio::stopAllSounds();
        Audio::resumeMusic();
        panel.remove();
        closed();
    };
    panel.run(sequence({delay(hero.firstTap), call([&panel, leave] { panel.onTap(panel, leave); })}));
    return panel;
}
