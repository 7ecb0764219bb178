#include "effects/CADrawHero.h"

#include "catalogue/HeroM.h"
#include "effects/MagicCircle.h"
#include "effects/cae.h"
#include "engine/Layers.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/ccs.h"

namespace {

/// The pictures of a chest share a first letter: d for the bronze one, g for the golden one.
struct Chest {
    char letter;
    Vec2 place;
    float glowSize;  // from the burst on
    const char* burst;
    float sink;
};
constexpr Chest kBronze{'d', {262, 395}, 0.5f, "h_fg2", -15}, kGolden{'g', {722, 395}, 1, "h_fg3", -3};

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

/// Adds the halo with the chest on it, and lets the chest burst open. Then come the steps that only one of the chests
/// has.
Node& open(Node& node, const Chest& chest, const std::function<std::vector<Action>(Sprite& box, Sprite& glow)>& end) {
    constexpr double kStep = 0.05;
    auto& halo = node.add<Sprite>(picture(chest, "h_gq"));
    halo.setPosition(chest.place);
    halo.setOpacity(0);
    halo.run(fadeIn(0.2));
    auto& box = halo.add<Sprite>(picture(chest, "h_box1"));
    box.setPosition(halo.size().width / 2, halo.size().height / 2);
    box.setZ(100);
    auto& glow = box.add<Sprite>(picture(chest, "h_fg1"));
    glow.setVisible(false);
    glow.setScale(0.5f);

    Vec2 middle{box.size().width / 2, box.size().height / 2};
    auto shine = [&glow, middle](Vec2 from, const std::string& look, float size) {
        glow.setPicture(look);
        glow.setScale(size);
        glow.setPosition(middle + from);
        glow.setVisible(true);
    };
    auto look = [&box, &chest](const char* name) { box.setPicture(picture(chest, name)); };

    std::vector<Action> steps = shake(chest, box);
    steps.insert(steps.end(),
                 {call([=, &chest] {
                      shine({40, -4}, picture(chest, "h_fg1"), 0.5f);
                  }),
                  delay(kStep), moveBy(0, {-4, 15}), call([=, &chest] {
                      look("h_box3");
                      shine({6, -6}, picture(chest, chest.burst), chest.glowSize);
                      Audio::playSound("SFX_015");
                  }),
                  delay(kStep), moveBy(0, {chest.letter == 'd' ? 3.0f : 0.0f, chest.sink}), call([=, &chest] {
                      look("h_box4");
                      shine({0, 6}, picture(chest, "h_fg3"), chest.glowSize);
                  })});
    for (Action& step : end(box, glow)) steps.push_back(std::move(step));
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
    return open(node, kBronze, [&](Sprite&, Sprite&) {
        return std::vector<Action>{call([func] {
            if (func) func();
        })};
    });
}

Node& CADrawHero::openGoldBox(Node& node) {
    return open(node, kGolden, [](Sprite& box, Sprite& glow) {
        return std::vector<Action>{delay(1), moveBy(0, {-5, -11}), call([&box, &glow] {
                                       box.setPicture(picture(kGolden, "h_box1"));
                                       glow.setVisible(false);
                                   })};
    });
}

std::unique_ptr<Skeleton> CADrawHero::ShowMagicCircle(int level) {
    return newMagicCircle("magicdoor", level, level);
}

void CADrawHero::showHero(const Hero& hero) {
    constexpr double kFlash = 30, kSparks = 40, kOpen = 4;  // frames, and seconds
    Node& panel = hero.uiwidget.add<Node>();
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

    auto leave = [&panel] {
        Audio::stopAllSounds();
        Audio::resumeMusic();
        panel.remove();
    };
    panel.run(sequence({delay(kOpen), call([&panel, leave] { panel.onTap(panel, leave); })}));
}
