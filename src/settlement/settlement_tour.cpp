#include "config/GlobalConfig.h"
#include "db/DB.h"
#include "engine/Tour.h"
#include "localworld/Fight.h"
#include "menu/MenuM.h"
#include "player/PlayerM.h"
#include "settlement/tests/Fought.h"

namespace {

using localworld::Kind;

/// Sends the player's line-up into a real fight.
void fight(localworld::Player& player) {
    using namespace localworld;
    constexpr int kStronghold = 32;
    const localworld::Progress before(player);
    const Fight fought =
        decide(teamOf(player, Formation::Normal), wavesOf(DB::getTable("instanceprop").find("Idx", kStronghold)), 7);
    Value reply = fought.record;
    reply.set("EncInfo", grant(player, {{Kind::Coin, 640}, {Kind::Exp, 90}, {Kind::Item, 2, 21001}}).EncInfo);
    before.settle(reply, Formation::Normal, fought.fallen);
    reply.set("InsInfo", {{"ID", kStronghold}}).set("Score", fought.stars);
    BattleM::setBattleID(kStronghold);
    if (BattleM::onBattleMsg(msgid_P_INSB_ACK, reply.json())) SceneM::run("battleScene");
}

const localworld::Rewards kSpoils{{Kind::Coin, 12480},   {Kind::Exp, 224},       {Kind::Item, 3, 21001},
                                  {Kind::Item, 1, 1102}, {Kind::Item, 2, 53101}, {Kind::Item, 8, 20001},
                                  {Kind::Item, 1, 5102}, {Kind::Item, 1, 4106},  {Kind::Item, 12, 21401}};

}  // namespace

WALK(settlement) {
    Playground play({}, language);
    localworld::Player& player = play.enterAsVeteran(40);
    const auto at = [&](const char* name, double seconds) {
        hand::wait(seconds);
        picture(name);
    };
    const auto end = [&](const char* name) {
        hand::waitFor([] { return hand::shows("BackBtn"); }, 20);
        at(name, 2.5);
    };

    fight(player);
    hand::waitFor([] { return hand::see("PassBtn"); }, 20);
    at("fight", 2);
    hand::tap("PassBtn");
    end("fight-skipped");

    Fought{.stars = 2, .fallen = {4}, .rewards = kSpoils}.show(player);
    at("title", 1);
    at("coins", 0.6);
    at("heroes", 1.6);
    at("experience", 1.2);
    at("stars-fly", 0.2);
    at("stars-land", 0.4);
    at("rewards", 1.5);
    end("victory");

    Fought{.heroes = 1, .rewards = {{Kind::Coin, 90}, {Kind::Exp, 6000}, {Kind::Exp, 9000, 7}}}.show(player);
    end("new-level");
    hand::tap(Vec2{480, 320});
    at("one-hero-no-rewards", 1);
    Fought{.rewards = kSpoils}.show(player);
    hand::wait(1);
    hand::tap("JumpBtn");
    at("just-skipped", 0.5);
    at("skipped", 5);
    config::CHANNEL_ID = 1001;
    Fought{.rewards = {}}.show(player);
    hand::tap("JumpBtn");
    at("can-be-shared", 5);
    config::CHANNEL_ID = 1;
    Fought{.message = msgid_P_CHALLENGE_ACK, .rewards = {{Kind::Coin, 500}, {Kind::Feats, 40}}}.show(player);
    end("arena-victory");

    Fought{.won = false, .rewards = {{Kind::Item, 3, 20001}, {Kind::Item, 1, 21001}}}.show(player);
    at("defeat-title", 1.2);
    end("defeat");
    Fought{.message = msgid_P_CHALLENGE_ACK, .won = false, .fallen = {4}, .rewards = {{Kind::Feats, 10}}}.show(player);
    end("arena-defeat");
    player.set("Level", 3);
    PlayerM::setPlayLevel(3);
    Fought{.message = msgid_P_CLIMBTOWER_ACK, .won = false, .rewards = {}}.show(player);
    end("young-team-defeat");
    player.set("Level", 40);

    Fought{.message = msgid_P_REPLAY_ACK, .fallen = {1, 3}}.show(player);
    at("old-fight", 0.2);

    MenuM::clickEditor();
    hand::waitFor([] { return hand::see("Figures"); }, 20);
    at("figures", 0.5);
    hand::drag({100, 60}, {250, 300});
    at("figure-chosen", 0.5);
    hand::tap("confirmBtn");
    hand::tap("Play");
    at("target-comes", 7);
    at("figure-attacks", 3.3);
}
