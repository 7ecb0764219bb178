// Parties of up to three players. Everybody but the player himself is made up, and does what he is asked for.

#include "localworld/Parties.h"

#include "base/Chance.h"
#include "base/Clock.h"
#include "db/DB.h"
#include "localworld/Daily.h"
#include "localworld/Fight.h"
#include "localworld/Handlers.h"
#include "localworld/People.h"
#include "localworld/Prizes.h"
#include "localworld/Progress.h"
#include "localworld/Texts.h"

#include <algorithm>
#include <vector>

namespace localworld {

namespace {

constexpr int kFighters = 3, kSeats = 4;
constexpr const char* kHall = "PartyHall";        // the player's entry: `IType`, `ID` and the parties, `TeamIfLst`
constexpr const char* kSetsOut = "PartySetsOut";  // when the leader of his party begins the fight
constexpr double kGathers = 8;                    // seconds from the player's coming until then

struct Somebody {
    int id;
    Words name;
    int level, captain;
};
constexpr Somebody kLeaders[] = {{900001, {"莉奥拉", "Liora"}, 42, 7}, {900002, {"葫芦", "Marrow"}, 41, 12}};
constexpr Words kParties[] = {{"浓汤", "Soup"}, {"苔藓", "Moss"}};
constexpr Somebody kOthers[] = {{900011, {"老皮姆", "Old Pim"}, 43, 13}, {900012, {"刺莓", "Bramble"}, 44, 10},
                                {900013, {"杜松", "Juniper"}, 40, 3},    {900014, {"托沃", "Tovo"}, 41, 11},
                                {900015, {"塞拉", "Sella"}, 45, 26},     {900016, {"阿莫", "Mo"}, 39, 37},
                                {900017, {"茴香", "Fennel"}, 42, 2},     {900018, {"娜娜", "Nana"}, 47, 5},
                                {900019, {"豆豆", "Pip"}, 38, 6}};

Value memberOf(const World& world, const Somebody& one, int seat) {
    return {{"PlayerID", one.id},
            {"DispName", said(world, one.name)},
            {"Level", one.level},
            {"MHeroID", one.captain},
            {"Pos", seat}};
}
Value memberOf(const Player& player, int seat) {
    return {{"PlayerID", player.id},
            {"DispName", player["DispName"]},
            {"Level", player["Level"]},
            {"MHeroID", player["MHero"]},
            {"Pos", seat}};
}

/// The parties of the hall as the player knows them. Changes are kept when this ends.
struct Hall {
    explicit Hall(Player& who) : player(who), parties(who[kHall]["TeamIfLst"].items()) {}
    ~Hall() { player.set(kHall, Value(player[kHall]).set("TeamIfLst", Value(parties))); }

    Value* led(int leader) {
        const auto found =
            std::ranges::find_if(parties, [leader](const Value& one) { return one["LeaderID"].integer() == leader; });
        return found == parties.end() ? nullptr : &*found;
    }
    void disband(int leader) {
        std::erase_if(parties, [leader](const Value& one) { return one["LeaderID"].integer() == leader; });
    }

    Player& player;
    Value::List parties;
};

bool sitsOn(const Value& party, int seat) {
    const Value::List members = party["TeamIf"].items();
    return std::ranges::any_of(members, [seat](const Value& one) { return one["Pos"].integer() == seat; });
}
int freeSeat(const Value& party, int wanted) {
    if (party["TeamIf"].size() >= kFighters) return 0;
    for (int seat = 1; seat <= kSeats; ++seat)
        if ((wanted == 0 || wanted == seat) && !sitsOn(party, seat)) return seat;
    return 0;
}
void add(Value& party, Value member) {
    party.set("TeamIf", Value(party["TeamIf"]).push(std::move(member)));
}
void remove(Value& party, int id) {
    Value::List members = party["TeamIf"].items();
    std::erase_if(members, [id](const Value& one) { return one["PlayerID"].integer() == id; });
    party.set("TeamIf", Value(std::move(members)));
}

/// Takes the player out of all parties. He may sit in one without knowing it, when an answer got lost.
void leave(Hall& hall) {
    hall.disband(hall.player.id);
    for (Value& party : hall.parties) remove(party, hall.player.id);
}

/// Lets the captain of a member fight beside the others. Where there is no room, or where they have the same hero, the
/// stronger one fights.
void addCaptain(std::vector<Fighter>& fighters, const Value& member) {
    Fighter captain = guardAt(0, member["MHeroID"].integer(), member["Level"].integer());
    auto rival = std::ranges::find(fighters, captain.kind, &Fighter::kind);
    if (rival == fighters.end() && std::ssize(fighters) == kPlaces)
        rival = std::ranges::min_element(fighters, {}, [](const Fighter& one) { return powerOf(one); });
    if (rival != fighters.end()) {
        if (powerOf(*rival) >= powerOf(captain)) return;
        fighters.erase(rival);
    }
    captain.place = freePlace(fighters);
    fighters.push_back(captain);
}

/// The player's heroes, and the captains of the others in his party.
Team partyOf(const Player& player) {
    Team team = teamOf(player, Formation::Normal);
    for (const Value& party : player[kHall]["TeamIfLst"].items()) {
        const Value::List& members = party["TeamIf"].items();
        const auto isPlayer = [&player](const Value& one) { return one["PlayerID"].integer() == player.id; };
        if (std::ranges::none_of(members, isPlayer)) continue;
        for (const Value& member : members)
            if (!isPlayer(member)) addCaptain(team.fighters, member);
    }
    return team;
}

/// The first victory after an invitation brings what lies in the stronghold.
Value fightOf(Player& player) {
    const int wanted = player[kHall]["ID"].integer();
    const Value& stronghold = DB::getTable("instanceprop").find("Idx", std::max(wanted, 1));
    const Progress before(player);
    const auto seed = static_cast<std::uint32_t>(chance::between(1, 1'000'000));
    const Fight fight = decide(partyOf(player), wavesOf(stronghold), seed);
    Value reply = fight.record, gained = Value::list();
    if (constexpr const char* kPaid = "Paid"; fight.won && !player[kHall][kPaid].truth()) {
        player.set(kHall, Value(player[kHall]).set(kPaid, true));
        gained = grant(player, dropsOf(stronghold)).EncInfo;
    }
    before.settle(reply, Formation::Normal, fight.fallen);
    return reply.set("EncInfo", gained).set("Score", fight.stars);
}

}  // namespace

void inviteToParty(const World& world, Player& player, PartyGoal goal, int stronghold) {
    Value parties = Value::list();
    for (std::size_t i = 0; i < std::size(kLeaders); ++i) {
        Value party{{"TName", said(world, kParties[i])}, {"LeaderID", kLeaders[i].id}, {"TeamIf", Value::list()}};
        add(party, memberOf(world, kLeaders[i], 1));
        if (i == 0) add(party, memberOf(world, kOthers[0], 2));
        parties.push(party);
    }
    player.set(kHall, {{"IType", goal}, {"ID", stronghold}, {"TeamIfLst", parties}});
    player.tell(msgid_P_INVITE_TEAM_NTF, {{"LeaderName", said(world, kLeaders[0].name)},
                                          {"LeaderID", kLeaders[0].id},
                                          {"IType", goal},
                                          {"ID", stronghold}});
}

ANSWER(msgid_P_JOIN_TEAM_REQ) {
    Hall hall(player);
    leave(hall);
    Value* party = hall.led(request["LeaderID"].integer());
    const int seat = party ? freeSeat(*party, request["Pos"].integer()) : 0;
    if (seat == 0) return refusal(errcode::server_cannot_do);
    const Value before = Value(player[kHall]).set("TeamIfLst", Value(hall.parties));
    add(*party, memberOf(player, seat));
    player.set(kSetsOut, timing::calendar() + kGathers);
    return {{"NeedTab", request["NeedTab"].integer()}, {"TabIf", Value::list({before})}, {"TeamIf", *party}};
}

ANSWER(msgid_P_QUIT_TEAM_REQ) {
    Hall hall(player);
    if (Value* party = hall.led(request["LeaderID"].integer())) remove(*party, player.id);
    player.set(kSetsOut, nullptr);
    return {{"LeaderID", request["LeaderID"].integer()}};
}

ANSWER(msgid_P_LEAVE_TEAM_TAB_REQ) {
    player.set(kSetsOut, nullptr);
    return {};
}

ANSWER(msgid_P_CREATE_TEAM_REQ) {
    const std::string name = request["TName"].text();
    if (const int fault = faultOfName(name)) return refusal(fault);
    Hall hall(player);
    leave(hall);
    Value party{{"TName", name}, {"LeaderID", player.id}, {"TeamIf", Value::list()}};
    add(party, memberOf(player, 1));
    hall.parties.push_back(party);
    Value others = Value::list();
    for (const Somebody& one : kOthers) others.push(memberOf(request.world, one, 0));
    return {
        {"IType", request["IType"].integer()}, {"ID", request["ID"].integer()}, {"TName", name}, {"PlayLst", others}};
}

ANSWER(msgid_P_DISBAND_TEAM_REQ) {
    Hall hall(player);
    hall.disband(player.id);
    return {{"TeamIfLst", Value(hall.parties)}};
}

ANSWER(msgid_P_KICK_TEAM_REQ) {
    Hall hall(player);
    if (Value* party = hall.led(player.id)) remove(*party, request["TargetID"].integer());
    return {{"TargetID", request["TargetID"].integer()}};
}

ANSWER(msgid_P_INVITE_TEAM_REQ) {
    Hall hall(player);
    Value* party = hall.led(player.id);
    const auto who = std::ranges::find(kOthers, request["InviteID"].integer(), &Somebody::id);
    const int seat = party ? freeSeat(*party, 0) : 0;
    if (seat == 0 || who == std::end(kOthers)) return refusal(errcode::server_cannot_do);
    add(*party, memberOf(request.world, *who, seat));
    player.tell(msgid_P_TEAM_CHANGE_NTF, {{"CInfo", Value::list({*party})}});
    return {};
}

ANSWER(msgid_P_EMBLATE_TEAM_REQ) {
    Hall hall(player);
    Value* party = hall.led(player.id);
    if (!party) return refusal(errcode::server_cannot_do);
    const int mover = request["TargetID"].integer(), seat = request["Pos"].integer();
    Value::List members = (*party)["TeamIf"].items();
    const auto moved =
        std::ranges::find_if(members, [mover](const Value& one) { return one["PlayerID"].integer() == mover; });
    if (moved == members.end()) return refusal(errcode::server_cannot_do);
    const Value left = (*moved)["Pos"];
    for (Value& other : members)
        if (other["Pos"].integer() == seat) other.set("Pos", left);
    moved->set("Pos", seat);
    party->set("TeamIf", Value(std::move(members)));
    return {};
}

ANSWER(msgid_P_TEAM_BATTLE_REQ) {
    return fightOf(player);
}

/// In a quiet world the player sits in the party for as long as he likes.
EVERY(1, setOut) {
    if (!world.isLively) return;
    for (Player* player : world.present()) {
        const Value& moment = (*player)[kSetsOut];
        if (moment.isNothing() || secondsUntil(moment.number()) > 0) continue;
        player->set(kSetsOut, nullptr);
        player->tell(msgid_P_TEAM_BATTLE_NTF, fightOf(*player));
    }
}

}  // namespace localworld
