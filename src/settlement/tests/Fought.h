#pragma once

#include "battle/BattleController.h"
#include "battle/BattleM.h"
#include "localworld/Progress.h"
#include "localworld/Rewards.h"
#include "messages/MsgID.h"
#include "settlement/BattleResult.h"
#include "tests/Playground.h"

#include <set>

/// A fight that has just been shown, for tests and the tour. The server grants its rewards as it does after real
/// fights.
struct Fought {
    int message = msgid_P_INSB_ACK;
    bool won = true;
    int battleId = 12;
    int stars = 3;
    std::size_t heroes = 5;          // of the player's line-up
    std::set<std::size_t> fallen{};  // among them, from 0
    localworld::Rewards rewards{{localworld::Kind::Coin, 1240}, {localworld::Kind::Exp, 120}};

    /// Gives the reply with which the server tells of the fight.
    Value reply(localworld::Player& player) const {
        using namespace localworld;
        const localworld::Progress before(player);
        Rewards all = rewards;
        Value own = Value::list(), foes = Value::list(), ownLife = Value::list(), foesLife = Value::list();
        std::set<int> dead;
        for (const auto& [place, id] : lineupOf(player, Formation::Normal).heroes) {
            if (own.size() == heroes) break;
            const Hero& hero = player.heroes.at(id);
            const bool fell = fallen.contains(own.size());
            if (fell) dead.insert(id);
            all.push_back({Kind::Exp, 90, id});
            ownLife.push({{"KindID", id}, {"FomtIdx", place}, {"HP", fell ? 0 : 80}});
            own.push(fighter(id, place, hero.level, hero.color, hero.star));
        }
        for (int place = 1; place <= 5; ++place) {
            foesLife.push({{"KindID", 20 + place}, {"FomtIdx", place}, {"HP", won || place == 2 ? 0 : 30}});
            foes.push(fighter(20 + place, place, 31, 3 * place - 1, place - 1));
        }
        Value wave{{"MyInfo", team("Tovo", player["Level"].integer(), own)}, {"EnInfo", team("Old Pim", 31, foes)}};
        wave.set("BRet", won ? 0 : 1).set("MyHeroInfo", ownLife).set("EnHeroInfo", foesLife);
        Value told{{"ErrCode", 0}, {"BattleNum", 1}, {"BattleIf", Value::list({wave})}};
        told.set("EncInfo", grant(player, all).EncInfo);
        before.settle(told, Formation::Normal, dead);
        if (message == msgid_P_INSB_ACK)
            told.set("InsInfo", {{"ID", battleId}, {"Score", stars}}).set("Score", won ? stars : 0);
        if (message == msgid_P_CHALLENGE_ACK) told.set("Rank", 128);
        Value shown = Value::list();  // smaller teams than the line-up
        for (std::size_t i = 0; i < heroes && i < told["MyInfo"]["ObjInfo"].size(); ++i)
            shown.push(told["MyInfo"]["ObjInfo"][i]);
        return told.set("MyInfo", {{"ObjInfo", shown}});
    }

    /// Hands the fight over to the game.
    void take(localworld::Player& player) const {
        BattleM::setBattleID(battleId);
        BattleM::onBattleMsg(message, reply(player).json());
    }
    /// Hands it over, and shows its result on the scene that is there.
    void show(localworld::Player& player) const {
        take(player);
        if (!getComponent<BattleResult>(SceneM::curScene())) addComponent<BattleResult>(SceneM::curScene());
        NotificationCenter::postEvent(BattleShown{won});
    }

private:
    static Value fighter(int kind, int place, int level, int color, int star) {
        return {{"KindID", kind}, {"FomtIdx", place}, {"Level", level},
                {"Color", color}, {"Star", star},     {"Attr2", {{"HP", 100}, {"FullHp", 100}}}};
    }
    static Value team(const char* name, int level, const Value& fighters) {
        return {{"DispName", name}, {"PlayerLevel", level}, {"PlayerPower", 400 * level}, {"ObjInfo", fighters}};
    }
};
