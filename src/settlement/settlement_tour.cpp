#include "engine/Sprite.h"
#include "engine/Tour.h"
#include "framework/ResM.h"
#include "menu/MenuM.h"
#include "player/PlayerM.h"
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
    const auto end = [&](const char* name) {
        hand::waitFor([] { return hand::shows("BackBtn"); }, 20);
        at(name, 2.5);
    };

    Fought{.stars = 2, .fallen = {4}, .rewards = kSpoils}.show(player);
    at("title", 1);
    at("coins", 0.6);
    at("heroes", 1.6);
    at("experience", 1.2);
    at("stars-fly", 2.2);
    at("stars", 0.6);
    at("rewards", 1.4);
    end("victory");

    Fought{.heroes = 1, .rewards = {{Kind::Coin, 90}, {Kind::Exp, 6000}}}.show(player);
    end("one-hero-new-level-no-rewards");
    Fought{.rewards = kSpoils}.show(player);
    hand::wait(1);
    hand::tap("JumpBtn");
    at("just-skipped", 0.5);
    at("skipped", 5);
    Fought{.message = msgid_P_CHALLENGE_ACK, .rewards = {{Kind::Coin, 500}, {Kind::Feats, 40}}}.show(player);
    end("arena-victory");

    Fought{.won = false, .rewards = {{Kind::Item, 3, 20001}, {Kind::Item, 1, 21001}}}.show(player);
    at("defeat-title", 1.2);
    end("defeat");
    Fought{.message = msgid_P_CHALLENGE_ACK, .won = false, .rewards = {{Kind::Feats, 10}}}.show(player);
    end("arena-defeat");
    player.set("Level", 3);
    PlayerM::setPlayLevel(3);
    Fought{.message = msgid_P_CLIMBTOWER_ACK, .won = false, .rewards = {}}.show(player);
    end("young-team-defeat");

    Fought{.message = msgid_P_REPLAY_ACK, .fallen = {1, 3}}.show(player);
    at("old-fight", 0.2);

    MenuM::clickEditor();
    hand::waitFor([] { return hand::see("Figures"); }, 20);
    at("figures", 0.5);
}
