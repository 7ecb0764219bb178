// The lobby before the boss's lair, where players and neighbours meet, and what its panels tell.
#include "base/Chance.h"
#include "base/Clock.h"
#include "db/Cells.h"
#include "db/DB.h"
#include "localworld/Daily.h"
#include "localworld/Handlers.h"
#include "localworld/People.h"
#include "localworld/Rewards.h"
#include "localworld/Texts.h"
#include "localworld/WorldBoss.h"

#include <fmt/format.h>

#include <algorithm>

namespace localworld {

namespace {

constexpr std::size_t kFewest = 9, kMost = 15;  // neighbours who stand there
constexpr const char* kHere = "InBossLobby";    // the entry of a player who stands there
// When a player first heard of the last boss's fall. So many seconds later he hears of the next boss.
constexpr const char* kFallSeen = "BossFallSeen";
constexpr double kFallTakes = 3;

constexpr Words kWaiting[] = {{"它什么时候来？", "When will it come?"},
                              {"嘘，我听见翅膀声了。", "Shh, I hear wings."},
                              {"谁带了火把？", "Who has a torch?"},
                              {"我先喝杯茶。", "I'll have tea first."},
                              {"这次我一定进前十！", "Top ten this time!"}},
                kFighting[] = {{"打它的创可贴！", "Aim for the plaster!"},       {"冲啊！", "Charge!"},
                               {"我的眉毛烧焦了……", "It singed my eyebrows..."}, {"再来一次！", "Once more!"},
                               {"它掉了一颗牙！", "It lost a tooth!"},           {"别踩我的脚！", "Mind my feet!"}},
                kCheering[] = {{"我们赢了！！！", "We did it!!!"},
                               {"最后一下是谁打的？", "Whose was the last blow?"},
                               {"汤！大家都有汤！", "Soup! Soup for everybody!"},
                               {"那个创可贴归我！", "I'll keep the plaster!"}};

const Words& lineFor(const BossWar& war) {
    const auto any = [](const auto& lines) -> const Words& {
        return lines[chance::between(0, static_cast<int>(std::size(lines)) - 1)];
    };
    if (war.isOn()) return any(kFighting);
    return war.hasJustFallen() ? any(kCheering) : any(kWaiting);
}

std::string keyOf(int zone) {
    return fmt::format("BossLobby{}", zone);
}

std::vector<Player*> playersIn(World& world, int zone) {
    std::vector<Player*> here = world.present();
    std::erase_if(here, [zone](const Player* player) { return player->zone() != zone || !(*player)[kHere].truth(); });
    return here;
}

void tellLobby(World& world, int zone, int pushId, const Value& message, int butNot = 0) {
    for (Player* player : playersIn(world, zone))
        if (player->id != butNot) player->tell(pushId, message);
}

Value entryOf(int id, const std::string& name, int captain) {
    return {{"PlayerID", id}, {"Name", name}, {"SkinID", captain}};
}
Value entryOf(const Player& player) {
    return entryOf(player.id, player["DispName"].text(), player["MHero"].integer());
}
Value entryOf(const Neighbour& one) {
    return entryOf(one.id, one.name, one.captain);
}

/// The ids of the neighbours who are there. The first player of a server finds some who came before him.
Value::List guestsOf(World& world, int zone) {
    Value::List guests = world.shared(keyOf(zone)).items();
    if (!guests.empty()) return guests;
    const std::vector<const Neighbour*> all = BossWar(world, zone).raiders();
    for (std::size_t i = 0; i < all.size() && guests.size() < (kFewest + kMost) / 2; i += 1 + i % 2)
        guests.push_back(all[i]->id);
    world.setShared(keyOf(zone), guests);
    return guests;
}

/// One neighbour comes, or one who was there leaves. Of a full lobby that is the one who came first.
void comeOrGo(World& world, int zone) {
    Value::List guests = guestsOf(world, zone);
    const Neighbour& one = BossWar(world, zone).anyRaider();
    const auto place = guests.size() < kMost ? std::ranges::find(guests, Value(one.id)) : guests.begin();
    if (place == guests.end()) {
        guests.push_back(one.id);
        tellLobby(world, zone, msgid_P_OPBOSSMAPPLAYERIN_NTF, {{"ErrCode", 0}, {"PlayerInfo", entryOf(one)}});
    } else if (guests.size() > kFewest) {
        tellLobby(world, zone, msgid_P_OPBOSSMAPPLAYEROUT_NTF, {{"ErrCode", 0}, {"PlayerID", *place}});
        guests.erase(place);
    }
    world.setShared(keyOf(zone), guests);
}

void speak(World& world, int zone, int who, const std::string& content) {
    tellLobby(world, zone, msgid_P_OPBOSSMAPPLAYERSPEAK_NTF, {{"ErrCode", 0}, {"PlayerID", who}, {"Content", content}});
}

/// Says whether the player still sees the fall of the boss.
bool seesFall(Player& player) {
    if (player[kFallSeen].isNothing()) player.set(kFallSeen, timing::calendar());
    if (secondsUntil(player[kFallSeen].number() + kFallTakes) > 0) return true;
    player.set(kFallSeen, nullptr);
    return false;
}

void leave(World& world, Player& player) {
    if (!player[kHere].truth()) return;
    player.set(kHere, nullptr);
    tellLobby(world, player.zone(), msgid_P_OPBOSSMAPPLAYEROUT_NTF, {{"ErrCode", 0}, {"PlayerID", player.id}});
}

}  // namespace

ANSWER(msgid_P_OPBSMAP_REQ) {
    const BossWar war(request.world, player.zone());
    if (!player[kHere].truth()) {
        player.set(kHere, true);
        player.set(kFallSeen, nullptr);
        showBoss(war, player);  // only those who have been here before see the last boss fall
        tellLobby(request.world, player.zone(), msgid_P_OPBOSSMAPPLAYERIN_NTF,
                  {{"ErrCode", 0}, {"PlayerInfo", entryOf(player)}}, player.id);
    }
    Value queue = Value::list();
    for (const Player* other : playersIn(request.world, player.zone())) queue.push(entryOf(*other));
    for (const Value& id : guestsOf(request.world, player.zone()))
        if (const Neighbour* one = findNeighbour(request.world, id.integer())) queue.push(entryOf(*one));
    if (standingOf(war, player)["BossHp"].integer() > 0 || !seesFall(player)) showBoss(war, player);
    Value standing = standingOf(war, player);
    const bool hasFallen = standing["BossHp"].integer() == 0;
    const int damage = damageIn(hasFallen ? war.ranking() : war.hits(), player.id);
    return standing.set("PlayerCut", damage)
        .set("CutPercent", static_cast<int>(100.0 * damage / war.most()))
        .set("PlayerBossCoin", owned(player, Kind::BossCoin))
        .set("CurCoin", player["Coin"])
        .set("FailCD", beginRevival(player))
        .set("LastCDTime", hasFallen ? 0 : war.comesIn())
        .set("PlayerNum", queue.size())
        .set("PlayerQueue", queue);
}

ANSWER(msgid_P_OPBOSSOUTMAP_REQ) {
    leave(request.world, player);
    return refusal(0);
}

ANSWER(msgid_P_OPBOSSMAPPLAYERSPEAK_REQ) {
    const std::string content = request["Content"].text();
    if (!player[kHere].truth()) return refusal(errcode::server_cannot_do);
    if (const int fault = faultOfLine(content)) return refusal(fault);
    speak(request.world, player.zone(), player.id, content);
    return refusal(0);
}

ANSWER(msgid_P_OPBSSUPPORT_REQ) {
    const BossWar war(request.world, player.zone());
    const Value& ranking = war.ranking();
    return standingOf(war, player)
        .set("IsInWar", war.isOn() ? 0 : 1)
        .set("nNntNum", ranking.size())
        .set("BpSupport", ranking)
        .set("PlayerRank", rankIn(ranking, player.id))
        .set("CutLastHP", damageIn(ranking, player.id));
}

ANSWER(msgid_P_OPBOSSWARRULEPAGE_REQ) {
    const int boss = BossWar(request.world, player.zone()).boss();
    Value bands = Value::list();
    for (const Value& row : DB::getTable("bosslastencprop"))
        if (row["BossID"].integer() == boss) bands.push(row);
    return {{"EncNum", bands.size()}, {"EncData", bands}};
}

ANSWER(msgid_P_OPBOSSWARTIMEPAGE_REQ) {
    const ListCell times(DB::getTable("bosswarprop").find("FightOrder", 0)["WarTime"]);
    const auto written = [&times](int number) {
        std::string time = times.atStep(number).text();
        std::ranges::replace(time, '.', ':');
        return time;
    };
    return {{"TimeValue1", written(1)}, {"TimeValue2", written(2)}};
}

EVERY(3, mingle) {
    for (auto& [id, player] : world.players)
        if (!player.isPresent()) leave(world, player);
    for (int zone = 1; zone <= kBossZones; ++zone) {
        if (playersIn(world, zone).empty()) continue;
        comeOrGo(world, zone);
        const Value::List guests = guestsOf(world, zone);
        const int speaker =
            guests[static_cast<std::size_t>(chance::between(0, static_cast<int>(guests.size()) - 1))].integer();
        speak(world, zone, speaker, said(world, lineFor(BossWar(world, zone))));
    }
}

}  // namespace localworld
