// Measures a fight between two full teams.
#include "battle/BattleM.h"
#include "bench/Bench.h"
#include "engine/Stage.h"
#include "localworld/Fight.h"
#include "localworld/WorldBoss.h"
#include "messages/MsgID.h"
#include "tests/Playground.h"

BENCH(battle) {
    Playground play;
    stage::close();
    stage::open({.title = "battle"});  // what a hidden stage doesn't draw could be late for a player
    play.enterAsVeteran(60);
    localworld::neighbours(play.world);  // the server makes them once, and isn't measured here
    auto team = [](int first) {
        localworld::Team made;
        for (int place = 1; place <= 5; ++place) {
            localworld::Hero hero{first + place, 60, 0, 8, 4, {}, {}, false};
            for (const Value& skill : localworld::skillList(hero).items()) hero.skills[skill["ID"].integer()] = 60;
            made.fighters.push_back(localworld::heroAt(place, hero, localworld::strengthOf(hero)));
        }
        made.runes = {{1, {8107, 5}}, {2, {8207, 5}}};
        return made;
    };
    BattleM::onBattleMsg(msgid_P_CHALLENGE_ACK, localworld::decide(team(5), {team(20)}, 1).record.json());
    const double begun = workedTime();
    SceneM::run("battleScene");
    do stage::frame(1 / 60.0);
    while (SceneM::isChanging() || !hand::see("Battlefield"));
    figure("battle: from the reply to the first frame of the field", (workedTime() - begun) * 1000);

    int calls = 0;
    std::vector<double> frames;
    const double frame = median(1500, [&] {
        const double before = workedTime();
        stage::frame(1 / 60.0);
        calls = std::max(calls, stage::drawCalls());
        frames.push_back((workedTime() - before) * 1000);
        return frames.back();
    });
    figure("battle: a frame of the fight, our own work", stage::drawTime() * 1000);
    figure("battle: a frame of the fight with the driver", frame);
    figure("battle: the longest of a thousand frames", longestOfAThousand(frames));
    figure("battle: the most draw calls of a frame", calls);
}
