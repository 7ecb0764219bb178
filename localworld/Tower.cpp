// The tower: each floor is guarded by somebody's team, and chests stand between the floors. Who falls stays out until
// the player resets the tower, which begins again at its foot.

#include "localworld/Tower.h"

#include "base/Chance.h"
#include "db/DB.h"
#include "localworld/Buildings.h"
#include "localworld/Daily.h"
#include "localworld/Fight.h"
#include "localworld/Handlers.h"
#include "localworld/Odds.h"
#include "localworld/Prizes.h"
#include "localworld/Progress.h"
#include "localworld/Tasks.h"
#include "localworld/TowerGuards.h"
#include "localworld/Vip.h"
#include "messages/Constants.h"

namespace localworld {

namespace {

// The player's entries
constexpr const char *kFloor = "TowerFloor", *kHighest = "TowerHighest", *kTopWon = "TowerTopWon";
constexpr const char* kOpened = "TowerChest";   // the floor whose chest he has opened last
constexpr const char* kFallen = "TowerFallen";  // who has fallen, with the place where he stood
constexpr Daily kResets{"TowerResets"}, kPurchases{"TowerResetsBought"}, kFights{"TowerFights"};

constexpr int kResetGold = 50;  // for a reset that is neither free nor bought
constexpr std::size_t kMostHeroes = 5;

int topFloor() {
    return DB::getTable("towerbaseprop")[1]["MaxTowerNum"].integer();
}
int floorOf(const Player& player) {
    return std::max(player[kFloor].integer(), 1);
}
/// Guards and rewards of a floor are those of this team level.
int levelAt(const Player& player, int floor) {
    return player["Level"].integer() - topFloor() + floor;
}
bool hasWonTop(const Player& player) {
    return player[kTopWon].integer() == 1;
}

// ---- The guards

/// The block `CurTIF`: the floor and who guards it.
Value floorInfo(const World& world, const Player& player) {
    const Team guards = guardsOf(world, player, floorOf(player), levelAt(player, floorOf(player)));
    Value heroes = Value::list(), runes = Value::list();
    for (const Fighter& one : guards.fighters)
        heroes.push(
            {{"ID", one.kind}, {"Level", one.level}, {"Star", one.star}, {"FmtIdx", one.place}, {"Color", one.color}});
    for (const auto& [slot, rune] : guards.runes)
        runes.push({{"RuneID", rune.id}, {"RuneFomtID", slot}, {"RuneLevel", rune.level}});
    return {{"CurID", floorOf(player)},
            {"DispName", guards.name},
            {"Level", guards.level},
            {"Power", guards.power},
            {"MHero", guards.fighters.front().kind},
            {"FormtHero", heroes},
            {"RuneList", runes}};
}

// ---- Who fights

/// Takes those who fell out of the line-up, and remembers where they stood.
void bury(Player& player, const std::set<int>& fallen) {
    Value all = player[kFallen];
    std::map<int, int>& places = editLineup(player, Formation::Tower).heroes;
    for (const int hero : fallen) all.set(std::to_string(hero), placeOf(player, hero, Formation::Tower));
    std::erase_if(places, [&](const auto& place) { return fallen.contains(place.second); });
    player.set(kFallen, all);
}

/// Everybody who has fallen returns to his place, unless somebody else has it now.
void wakeTheFallen(Player& player) {
    std::map<int, int>& places = editLineup(player, Formation::Tower).heroes;
    for (const auto& [id, hero] : player.heroes)
        if (const int place = player[kFallen][std::to_string(id)].integer(); place != 0 && places.size() < kMostHeroes)
            places.emplace(place, id);
    player.set(kFallen, Value::object({}));
}

// ---- Chests and rewards

const Value& chestBelow(int floor) {
    return DB::getTable("towerboxbaseprop").find("Idx", floor);
}
bool hasChest(const Player& player) {
    return !chestBelow(floorOf(player)).isNothing() && player[kOpened].integer() < floorOf(player);
}

/// What lies in the chest this time: different things, by their weights.
Rewards contentOfChest(const Player& player) {
    const Value& chest = chestBelow(floorOf(player));
    const int level = player["Level"].integer();
    std::vector<Value> rows;
    for (const Value& row : DB::getTable("towerboxencprop"))
        if (row["Idx"].integer() == floorOf(player) && row["MinPlayerLevel"].integer() <= level &&
            level <= row["MaxPlayerLevel"].integer())
            rows.push_back(row);
    Rewards content;
    for (int i = 0; i < chest["GoodNum1"].integer() && !rows.empty(); ++i) {
        const Value drawn = drawOne(rows);
        for (const Reward& prize : prizesIn(drawn)) content.push_back(prize);
        std::erase_if(rows, [&](const Value& row) { return row["ID"].integer() == drawn["ID"].integer(); });
    }
    return content;
}

/// What a floor gives: coins, gem powder, and one of the things that it shows.
Rewards spoilsOf(const Player& player, int floor) {
    const Value& row = DB::getTable("towerencprop").find("Idx", levelAt(player, floor));
    Rewards spoils{{Kind::Coin, row["Item1Num"].integer()},
                   {Kind::Item, row["Item2Num"].integer(), row["Item2Id"].integer()}};
    std::vector<int> things;
    for (int slot = 1; slot <= 6; ++slot)
        if (const int thing = row[fmt::format("ItemProp{}", slot)].integer()) things.push_back(thing);
    const int drawn = chance::between(0, static_cast<int>(things.size()) - 1);
    spoils.push_back({Kind::Item, 1, things[static_cast<std::size_t>(drawn)]});
    return spoils;
}

void climb(Player& player) {
    const int floor = floorOf(player);
    if (floor == topFloor()) return player.set(kTopWon, 1);
    player.set(kFloor, floor + 1);
    player.set(kHighest, std::max(highestFloor(player), floor + 1));
}

// ---- Resets

int freeResets(const Player& player) {
    return vipRow(player)["TotemsFreeNum"].integer() + kPurchases.count(player);
}
int resetsLeft(const Player& player) {
    return std::max(freeResets(player) + vipRow(player)["TotemsNum"].integer() - kResets.count(player), 0);
}
int resetPrice(const Player& player) {
    return kResets.count(player) < freeResets(player) ? 0 : kResetGold;
}
int purchasePrice(const Player& player) {
    return kResetGold * (kPurchases.count(player) + 1);
}

/// Gives an error code when there is no reset left, or nothing to reset.
int resetRefusal(const Player& player) {
    const bool atTheFoot = floorOf(player) == 1 && player[kFallen].size() == 0;
    if (atTheFoot) return errcode::tower_no_need_reset;
    return resetsLeft(player) == 0 ? errcode::tower_reset_use_out : 0;
}

}  // namespace

int highestFloor(const Player& player) {
    return player[kHighest].integer();
}

bool hasFallen(const Player& player, int hero) {
    return player[kFallen].has(std::to_string(hero));
}

void setTowerTeam(Value& reply, const Player& player) {
    Value team = Value::list();
    for (const auto& [place, id] : lineupOf(player, Formation::Tower).heroes)
        if (const Hero* hero = findHero(player, id)) team.push(placedHero(player, *hero, Formation::Tower));
    for (const auto& [id, hero] : player.heroes)
        if (hasFallen(player, id)) team.push(placedHero(player, hero, Formation::Tower).set("IsDeath", 1));
    reply.set("MycNum", team.size()).set("MycInfo", team);
}

ANSWER(msgid_P_OPTOWER_REQ) {
    Value reply{{"CurTIF", floorInfo(request.world, player)},
                {"MyRuneList", runeList(player, Formation::Tower)},
                {"CanRNum", resetsLeft(player)},
                {"HasBox", hasChest(player) ? 1 : 0},
                {"OpenNum", hasChest(player) ? 1 : 0},
                {"HMaxC", hasWonTop(player) ? 1 : 0},
                {"MaxID", highestFloor(player)},
                {"CurCoin", player["Coin"]},
                {"CurGold", player["Gold"]}};
    setTowerTeam(reply, player);
    return reply;
}

ANSWER(msgid_P_CLIMBTOWER_REQ) {
    const int floor = floorOf(player);
    if (hasWonTop(player)) return refusal(errcode::tower_top_floor);
    if (request["ID"].integer() != floor || hasChest(player)) return refusal(errcode::param_err);
    const Team own = teamOf(player, Formation::Tower);
    if (own.fighters.empty()) return refusal(errcode::formation_no_hero);

    const auto seed = static_cast<std::uint32_t>(chance::between(1, 1 << 30));
    const Fight fight = decide(own, {guardsOf(request.world, player, floor, levelAt(player, floor))}, seed);
    kFights.add(player);
    did(player, G_DEF::ETT_TowerDay);
    const Progress before(player);
    Value reply = fight.record, gained = Value::list();
    if (fight.won) gained = grant(player, spoilsOf(player, floor)).EncInfo;
    before.settle(reply, Formation::Tower, fight.fallen);
    bury(player, fight.fallen);
    if (fight.won) climb(player);
    return reply.set("CurTIF", floorInfo(request.world, player))
        .set("EncNum", gained.size())
        .set("EncInfo", gained)
        .set("CurPower", powerOf(player));
}

ANSWER(msgid_P_OPBOXPROP_REQ) {
    if (request["ReOpenFlag"].integer() != 0) return refusal(errcode::param_err);
    if (!hasChest(player)) return refusal(errcode::tower_box_received);
    const Granted granted = grant(player, contentOfChest(player));
    player.set(kOpened, floorOf(player));
    const Value things = granted.things();
    return {{"EncNum", things.size()},
            {"EncInfo", things},
            {"HeroPopNum", granted.HeroPopInfo.size()},
            {"HeroPopInfo", granted.HeroPopInfo},
            {"CurCoin", player["Coin"]},
            {"CurGold", player["Gold"]}};
}

ANSWER(msgid_P_OPRESETTOWER_REQ) {
    if (const int error = resetRefusal(player)) return refusal(error);
    return {{"GoldNum", resetPrice(player)}};
}

ANSWER(msgid_P_RESETTOWER_REQ) {
    if (const int error = resetRefusal(player)) return refusal(error);
    if (const int missing = take(player, {{Kind::Gold, resetPrice(player)}})) return refusal(missing);
    kResets.add(player);
    player.add(kTowerClimb, 1);
    player.set(kFloor, 1);
    player.set(kOpened, 0);
    player.set(kTopWon, 0);
    wakeTheFallen(player);
    Value reply{
        {"CanRNum", resetsLeft(player)}, {"CurGold", player["Gold"]}, {"CurTIF", floorInfo(request.world, player)}};
    setTowerTeam(reply, player);
    return reply;
}

ANSWER(msgid_P_BUYRESET_TIPS_REQ) {
    return {{"NGold", purchasePrice(player)}};
}

ANSWER(msgid_P_BUYRESET_REQ) {
    if (const int missing = take(player, {{Kind::Gold, purchasePrice(player)}})) return refusal(missing);
    kPurchases.add(player);
    return {{"GNum", resetsLeft(player)}, {"CurGold", player["Gold"]}};
}

// The city marks the tower when a chest waits there, and each day until he has fought there.
ANSWER(msgid_P_TOCLIMB_PROMPT_REQ) {
    const bool waits = hasChest(player) || (kFights.count(player) == 0 && !hasWonTop(player));
    return {{"IsPrompt", isOpen(player, Building::Tower) && waits ? 1 : 0}};
}

}  // namespace localworld
