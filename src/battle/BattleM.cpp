#include "battle/BattleM.h"

#include "base/Files.h"
#include "base/Log.h"
#include "battle/FightLog.h"
#include "framework/NotificationCenter.h"
#include "framework/SceneM.h"
#include "menu/TaskM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/EncourageM.h"
#include "player/Me.h"
#include "player/PlayerM.h"

#include <algorithm>
#include <array>

namespace {

constexpr std::array kSpeeds{2.5, 3.5};
constexpr int kFirstElite = 1000;  // strongholds from this number on are counted apart
constexpr int kMostStars = 3;
constexpr const char* kLastFight = "battlemsg.txt";

struct State {
    BattleM::BattleType battleType = BattleM::TYPE_INSTANCE;
    std::optional<int> battleID;
    bool battling = false;  // the fight hasn't been closed yet
    BattleRecord record;
    Value reply;
    std::map<FighterId, int> lifeAtEnd;

    int asked = 0;              // the request for a fight whose answer hasn't come yet
    std::optional<int> lastID;  // what was fought for before that request
    bool comes = false;         // the fight has been taken over, and its scene comes next
};
State state;
Owner started;
int speed = 1;

BattleM::BattleType typeOf(int messageId) {
    switch (messageId) {
        case msgid_P_INSB_ACK:
            return BattleM::TYPE_INSTANCE;
        case msgid_P_CHALLENGE_ACK:
            return BattleM::TYPE_ARENA;
        case msgid_P_REPLAY_ACK:
            return BattleM::TYPE_ARENA_PLAYBACK;
        case msgid_P_ROBARTIF_ACK:
            return BattleM::TYPE_SNATCH;
        case msgid_P_CLIMBTOWER_ACK:
            return BattleM::TYPE_TOWER;
        case msgid_P_YGOD_BATTLE_ACK:
            return BattleM::TYPE_YGOD;
        case msgid_P_OPBSWAR_ACK:
            return BattleM::TYPE_BOSS;
        case msgid_P_TEAM_BATTLE_ACK:
        case msgid_P_TEAM_BATTLE_NTF: {
            const int type = BattleM::above().getTeamType();
            if (type == 0) return BattleM::TYPE_TEAM_INSTANCE;
            if (type == 1) return BattleM::TYPE_TEAM_TOWER;
            break;
        }
        default:
            break;
    }
    return state.battleType;
}

/// The team's experience is granted as its level after the fight.
Value grantsOf(const Value& reply) {
    Value::List grants = reply["EncInfo"].items();
    auto experience = std::ranges::find_if(grants, [](const Value& grant) {
        return grant["ID"].integer() == EncourageM::ERK_Exp && grant["Param2"].integer() == 0;
    });
    if (experience != grants.end()) experience->set("Param3", reply["TargetPlayerLevel"]);
    return Value(std::move(grants));
}

/// Lets no total of the fight replace a newer one: a finished task pays while the fight is still being watched.
Value upToDate(Value::List grants) {
    for (Value& grant : grants) {
        const int kind = grant["ID"].integer();
        const int known = kind == EncourageM::ERK_Coin     ? PlayerM::getCoin()
                          : kind == EncourageM::ERK_Gold   ? PlayerM::getGold()
                          : kind == EncourageM::ERK_SkillP ? PlayerM::getSkillp()
                                                           : 0;
        if (known > grant["CurValue"].integer()) grant.set("CurValue", known);
    }
    return Value(std::move(grants));
}

/// Fights in the arena and against the boss pay coins, diamonds and skill points also when they are lost.
void takePay(const Value& grants) {
    for (const Value& grant : grants.items()) {
        const int kind = grant["ID"].integer();
        if (kind == EncourageM::ERK_Coin) PlayerM::setCoin(grant["CurValue"]);
        if (kind == EncourageM::ERK_Gold) PlayerM::setGold(grant["CurValue"]);
        if (kind == EncourageM::ERK_SkillP) PlayerM::setSkillp(grant["CurValue"]);
    }
    PlayerM::notifyPanelUpdate();
}

void openNextStronghold() {
    if (!state.battleID) return;
    const char* progress = *state.battleID < kFirstElite ? "NIID" : "EIID";
    if (*state.battleID > Me::gameData()[progress].integer()) Me::gameData().set(progress, *state.battleID);
}

template <class Entry>
void addOnce(std::vector<Entry>& list, const Entry& entry) {
    if (std::ranges::find(list, entry) == list.end()) list.push_back(entry);
}

bool takeOver(int messageId, const std::string& text, Value reply) {
    files::write(files::writableFolder() + kLastFight, text);
    std::optional<BattleRecord> record = BattleRecord::read(reply);
    if (!record) {
        echoError("the reply {} holds no fight that can be shown", messageId);
        return false;
    }
    if (!fightlog::CheckFightData(reply)) return false;
    if (reply.has("EncInfo")) reply.set("EncInfo", grantsOf(reply));

    state.battleType = typeOf(messageId);
    state.battling = true;
    state.lifeAtEnd = record->lifeAtEnd;
    state.record = std::move(*record);
    state.reply = std::move(reply);
    PlayerM::setPhyStrength(state.reply["PSIf"]);
    PlayerM::notifyPanelUpdate();
    return true;
}

/// The fight that was asked for doesn't come. The one that the player saw last may still be there, with its result.
void callOff() {
    if (std::exchange(state.asked, 0) == 0) return;
    state.battleID = state.lastID;
    TaskM::setDelay(false);
    NotificationCenter::postEvent(FightCalledOff{});
}

}  // namespace

void BattleM::init() {
    state.battling = state.comes = false;
    state.asked = 0;
    NotificationCenter::listen<AnsweredEvent>(started, [](const AnsweredEvent& answered) {
        if (answered.messageId == state.asked + 1) callOff();  // else `begin` has taken the fight over
    });
    NotificationCenter::listen<NetConnectEvent>(started, callOff);  // the answer got lost with the old connection
    NotificationCenter::listen<LeavingScene>(started, [] {
        callOff();
        if (!std::exchange(state.comes, false)) TaskM::setDelay(false);  // the player leaves a fight, if there was one
    });
}

void BattleM::cleanup() {
    started.endAll();
}

void BattleM::request(int message, const Value& body, std::optional<int> id) {
    state.lastID = std::exchange(state.battleID, id);
    state.asked = message;
    TaskM::setDelay(true);
    NetController::sendMsg(message, body);
}

bool BattleM::begin(const Reply& reply) {
    if (!takeOver(reply.id, reply.text, reply.data)) return false;
    state.asked = 0;
    state.comes = true;
    TaskM::setDelay(true);
    SceneM::run("battleScene");
    return true;
}

void BattleM::resultSeen() {
    TaskM::setDelay(false);
}

bool BattleM::onBattleMsg(int messageId, const std::string& text) {
    return takeOver(messageId, text, Value::parse(text).value_or(Value()));
}

void BattleM::setBattleID(std::optional<int> id) {
    state.battleID = id;
}
std::optional<int> BattleM::getBattleID() {
    return state.battleID;
}
BattleM::BattleType BattleM::getBattleType() {
    return state.battleType;
}
const BattleRecord& BattleM::record() {
    return state.record;
}
const Value& BattleM::reply() {
    return state.reply;
}
int BattleM::getScore() {
    return state.reply.has("InsInfo") ? state.reply["Score"].within(0, kMostStars) : 0;
}
const std::map<FighterId, int>& BattleM::loadFightOverData() {
    return state.lifeAtEnd;
}
void BattleM::saveFightOverDataByClient(std::map<FighterId, int> life) {
    state.lifeAtEnd = std::move(life);
}

void BattleM::battleEnd(bool win) {
    if (!std::exchange(state.battling, false)) return;
    if (state.battleType == TYPE_ARENA_PLAYBACK) return;  // an old fight paid when it was fought
    const Value grants = upToDate(state.reply["EncInfo"].items());
    if (win) {
        EncourageM::createEncourage(grants);
        PlayerM::growMissedStamina();
        PlayerM::setCurPower(state.reply["CurPower"]);
        if (state.battleType == TYPE_INSTANCE) openNextStronghold();
    } else if (state.battleType == TYPE_ARENA || state.battleType == TYPE_BOSS) {
        takePay(grants);
    }
}

void BattleM::reBattle() {
    if (state.battleType == TYPE_INSTANCE && state.battleID)
        request(msgid_P_INSB_REQ, {{"ID", *state.battleID}}, state.battleID);
}

void BattleM::replay() {
    if (state.record.waves.empty()) return;
    state.lifeAtEnd = state.record.lifeAtEnd;
    NotificationCenter::postEvent(ReplayBattle{});
}

int BattleM::speedIndex() {
    return speed;
}
void BattleM::nextSpeed() {
    speed = speed % static_cast<int>(kSpeeds.size()) + 1;
}
double BattleM::getSpeed() {
    return kSpeeds[static_cast<std::size_t>(speed) - 1];
}

BattleM::Members BattleM::getAllMemberID() {
    Members members;
    for (const BattleRecord::Wave& wave : state.record.waves) {
        for (const BattleRecord::Fighter& fighter : wave.own.fighters) addOnce(members.own, fighter.kind);
        for (const BattleRecord::Fighter& fighter : wave.foes.fighters) addOnce(members.foes, fighter.kind);
    }
    return members;
}

std::vector<int> BattleM::getAllSkillID() {
    std::vector<int> skills;
    for (const BattleRecord::Wave& wave : state.record.waves)
        for (const BattleRecord::Step& step : wave.steps)
            if (step.type == BattleRecord::Step::Type::Skill) addOnce(skills, step.skill);
    return skills;
}

std::vector<int> BattleM::getAllBuffID() {
    std::vector<int> buffs;
    for (const BattleRecord::Wave& wave : state.record.waves) {
        for (const BattleRecord::Buff& buff : wave.standing) addOnce(buffs, buff.buff);
        for (const BattleRecord::Step& step : wave.steps) {
            for (const BattleRecord::Buff& buff : step.buffs) addOnce(buffs, buff.buff);
            for (const BattleRecord::Hit& hit : step.hits)
                for (int buff : hit.buffs) addOnce(buffs, buff);
            for (const BattleRecord::Passive& passive : step.passives)
                for (const BattleRecord::Buff& buff : passive.buffs) addOnce(buffs, buff.buff);
        }
    }
    return buffs;
}

BattleM::RoomsAbove& BattleM::above() {
    static RoomsAbove rooms;
    return rooms;
}
