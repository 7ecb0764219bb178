#include "battle/BattleM.h"
#include "db/DB.h"
#include "engine/Tour.h"
#include "localworld/Fight.h"
#include "localworld/Playground.h"
#include "messages/MsgID.h"

WALK(battle) {
    Playground play({}, language);
    localworld::Player& player = play.enterAsVeteran(40);
    const Value& stronghold = DB::getTable("instanceprop").find("Idx", 23);
    const localworld::Fight fight = localworld::decide(
        localworld::teamOf(player, localworld::Formation::Normal), localworld::wavesOf(stronghold), 3);
    BattleM::setBattleID(23);
    BattleM::onBattleMsg(msgid_P_INSB_ACK, fight.record.json());
    SceneM::run("battleScene");
    hand::waitFor([] { return SceneM::getCurSceneName() == "battleScene"; });
    hand::wait(0.4);
    picture("arrival");
    for (int i = 0; i < 40; ++i) {
        hand::wait(0.3);
        picture("moment");
    }
}
