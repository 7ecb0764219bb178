#include "engine/Sprite.h"
#include "engine/Tour.h"
#include "framework/ResM.h"
#include "settlement/tests/Fought.h"

namespace {

using localworld::Kind;

/// Puts the field of a land behind the results.
void showField() {
    Node& field = SceneM::curScene().add<Node>();
    field.setZ(300);
    field.setSize(Size{960, 640});
    field.setPosition(480, 320);
    field.setTouchable(true);
    constexpr float kLow[] = {640, 640, 356, 540}, kTall[] = {640, 342, 356, 540};
    for (int layer = 4; layer >= 1; --layer) {
        Sprite& picture = field.add<Sprite>(res::picture(fmt::format("c1_map{}", layer)));
        picture.setAnchor(0, 1);
        picture.setPosition(0, layer == 4 ? kTall[0] : kLow[4 - layer]);
    }
}

const localworld::Rewards kSpoils{{Kind::Coin, 12480},        {Kind::Exp, 224},         {Kind::Item, 3, 21001},
                                  {Kind::Item, 1, 1102},      {Kind::Item, 2, 53101},   {Kind::Item, 8, 20001},
                                  {Kind::Item, 1, 5102},      {Kind::Item, 1, 4106},    {Kind::Item, 12, 21401}};

}  // namespace

WALK(settlement) {
    Playground play({}, language);
    localworld::Player& player = play.enterAsVeteran(40);
    showField();
    const auto at = [&](const char* name, double seconds) {
        hand::wait(seconds);
        picture(name);
    };

    Fought{.stars = 2, .fallen = {4}, .rewards = kSpoils}.show(player);
    at("title", 1);
    at("coins", 0.6);
    at("heroes", 1.6);
    at("experience", 1.2);
    at("stars-fly", 2.2);
    at("stars", 0.6);
    at("rewards", 1.4);
    at("victory", 4);
}
