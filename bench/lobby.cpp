// Measures what a frame of the boss's lobby costs when a hundred players walk there.
#include "base/Chance.h"
#include "bench/Bench.h"
#include "catalogue/HeroM.h"
#include "engine/Core.h"
#include "engine/Stage.h"
#include "localworld/WorldBoss.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "tests/Playground.h"
#include "worldboss/BossCrowd.h"
#include "worldboss/BossSceneM.h"

namespace {

constexpr int kPlayers = 100, kFirstId = 5000;

std::string idOf(int number) {
    return std::to_string(kFirstId + number);
}

void letEverybodyWalk(BossCrowd& crowd) {
    for (int i = 0; i < kPlayers; ++i)
        crowd.playerMove(idOf(i), {float(chance::between(50, 806)), float(chance::between(50, 245))});
}

}  // namespace

BENCH(lobby) {
    Playground play;
    localworld::Player& player = play.enterAsVeteran(60);
    localworld::neighbours(play.world);  // the server makes them once, and isn't measured here
    localworld::BossWar(play.world, 1).begin();
    MenuM::clickMenu(MenuM::eMenu_Boss);
    hand::waitFor([] { return hand::see("Merchant"); }, 20);
    for (const BossLobbyPlayer& guest : std::vector(BossSceneM::data().otherPlayer))
        player.tell(msgid_P_OPBOSSMAPPLAYEROUT_NTF, {{"PlayerID", guest.PlayerID}});
    const std::vector<int>& heroes = HeroM::heroIDList();
    for (int i = 0; i < kPlayers; ++i) {
        const int hero = heroes[static_cast<std::size_t>(i) % heroes.size()];
        player.tell(msgid_P_OPBOSSMAPPLAYERIN_NTF,
                    {{"PlayerInfo", {{"PlayerID", idOf(i)}, {"Name", "Player " + idOf(i)}, {"SkinID", hero}}}});
    }
    hand::wait(1);
    hand::waitFor([] { return !core::working(); }, 30);
    BossCrowd& crowd = *getComponent<BossCrowd>(*hand::see("Field"));
    int frames = 0;
    const auto frame = [&] {
        if (frames++ % 15 == 0) letEverybodyWalk(crowd);
        const double begun = workedTime();
        stage::frame(1 / 60.0);
        return (workedTime() - begun) * 1000;
    };
    figure("lobby: a frame with a hundred walking players", median(200, frame));
    figure("lobby: memory", residentMemory());
    figure("lobby: draw calls", stage::drawCalls());
}
