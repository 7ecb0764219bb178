// Friendship. It is one-sided: who applies has the other among his friends at once, and stands among the other's
// applicants.

#include "db/DB.h"
#include "localworld/Daily.h"
#include "localworld/Handlers.h"
#include "localworld/Lineups.h"
#include "localworld/Mail.h"
#include "localworld/NeighbourDeeds.h"
#include "localworld/Neighbours.h"
#include "localworld/People.h"
#include "localworld/Strength.h"
#include "localworld/Tasks.h"
#include "messages/Constants.h"

#include <algorithm>
#include <cmath>

namespace localworld {

namespace {

constexpr std::size_t kMostFriends = 25, kMostApplicants = 20;
constexpr int kSuggestions = 6, kFirstApplicants = 3;
constexpr Daily kGifts{"StaminaGifts"};

/// The list of a reply, and how long it is.
Value listOf(World& world, const Player& player, const Value& ids) {
    Value entries = Value::list();
    for (const Value& id : ids.items())
        if (const auto person = findPerson(world, player, id.integer())) entries.push(personEntry(player, *person));
    return {{"TotalNum", entries.size()}, {"PlayerNum", entries.size()}, {"PlayerLst", entries}};
}

Player* findPlayer(World& world, int id) {
    const auto found = world.players.find(id);
    return found == world.players.end() ? nullptr : &found->second;
}

Value entryOf(World& world, const Player& seenBy, const Player& player) {
    const auto person = findPerson(world, seenBy, player.id);
    return person ? personEntry(seenBy, *person) : Value();
}

/// Neighbours of about the player's power whom he doesn't know yet. Another number gives others.
std::vector<const Neighbour*> strangersNear(const World& world, const Player& player, int number, int many) {
    std::vector<const Neighbour*> strangers;
    for (const Neighbour& one : neighbours(world))
        if (relationTo(player, one.id) == Relation::Stranger) strangers.push_back(&one);
    const int power = powerOf(player);
    std::ranges::sort(strangers, {},
                      [power](const Neighbour* one) { return std::pair(std::abs(one->power - power), one->id); });
    const std::size_t groups = std::max<std::size_t>(strangers.size() / static_cast<std::size_t>(many), 1);
    const std::size_t begin = static_cast<std::size_t>(number) % groups * static_cast<std::size_t>(many);
    strangers.erase(strangers.begin(), strangers.begin() + static_cast<std::ptrdiff_t>(begin));
    if (strangers.size() > static_cast<std::size_t>(many)) strangers.resize(static_cast<std::size_t>(many));
    return strangers;
}

/// A few neighbours have heard of the newcomer when he first looks at his friends.
void meetFirstApplicants(const World& world, Player& player) {
    if (player.add("FriendsOpened", 1) > 1) return;
    for (const Neighbour* one : strangersNear(world, player, 1, kFirstApplicants)) addTo(player, "Applicants", one->id);
}

void apply(World& world, Player& player, Player& other) {
    if (isIn(other, "Friends", player.id)) return;
    if (other["Applicants"].size() >= kMostApplicants)
        removeFrom(other, "Applicants", other["Applicants"][0].integer());
    addTo(other, "Applicants", player.id);
    other.tell(msgid_P_FRIEND_APPLY_NTF, {{"ApplyNtf", entryOf(world, other, player)}});
}

/// Takes the player out of a list of somebody else, who is told of it.
void leave(const Player& player, Player& other, const char* list, int flag) {
    if (removeFrom(other, list, player.id))
        other.tell(msgid_P_DEL_FRIEND_NTF, {{"ErrCode", 0}, {"PlayerID", player.id}, {"Flag", flag}});
}

void part(World& world, Player& player, int id) {
    removeFrom(player, "Friends", id);
    Player* other = findPlayer(world, id);
    if (!other) return;
    leave(player, *other, "Friends", 1);
    leave(player, *other, "Applicants", 2);
}

}  // namespace

ANSWER(msgid_P_OPEN_SOC_TAB_REQ) {
    meetFirstApplicants(request.world, player);
    return {{"Friends", listOf(request.world, player, player["Friends"])},
            {"Applyers", listOf(request.world, player, player["Applicants"])},
            {"Blacklist", listOf(request.world, player, player["Blacklist"])},
            {"HasPrePhyNum", kGifts.count(player)}};
}

ANSWER(msgid_P_GET_SOC_PLAYER_LST_REQ) {
    constexpr const char* kLists[] = {"Applicants", "Friends", "Blacklist"};
    const int type = request["LstType"].integer();
    if (type < 1 || type > 3) return refusal(errcode::param_err);
    return {{"LstType", type}, {"Players", listOf(request.world, player, player[kLists[type - 1]])}};
}

ANSWER(msgid_P_SEARCH_PLAYER_REQ) {
    const std::string text = request["DispName"].text();
    if (text.empty()) return refusal(errcode::dspname_null);
    const int size = std::clamp(request["PageSize"].integer(), 1, G_DEF::MAX_SOC_PLAYER_LST_NUM);
    const int page = std::clamp(request["PageNo"].integer(), 1, 1000);
    const std::vector<Person> found = findPeople(request.world, player, text);
    Value entries = Value::list();
    for (std::size_t i = static_cast<std::size_t>((page - 1) * size); i < found.size(); ++i)
        if (static_cast<int>(entries.size()) < size) entries.push(personEntry(player, found[i]));
    return {{"TotalNum", found.size()}, {"PageNo", page}, {"Players", Value::object({{"PlayerLst", entries}})}};
}

ANSWER(msgid_P_FRIEND_RECOMMEND_REQ) {
    Value ids = Value::list();
    const int number = static_cast<int>(player.add("Suggested", 1));
    for (const Neighbour* one : strangersNear(request.world, player, number, kSuggestions)) ids.push(one->id);
    return {{"Friends", listOf(request.world, player, ids)}};
}

ANSWER(msgid_P_SEND_FRIEND_APPLY_REQ) {
    const int id = request["PlayerID"].integer();
    if (id == player.id) return refusal(errcode::player_is_self);
    if (!findPerson(request.world, player, id)) return refusal(errcode::player_not_exist);
    if (isIn(player, "Friends", id)) return refusal(errcode::friend_is_exist);
    if (player["Friends"].size() >= kMostFriends) return refusal(errcode::friend_num_full);
    Player* other = findPlayer(request.world, id);
    if (other && isIn(*other, "Blacklist", player.id)) return refusal(errcode::friend_in_blacklist);
    removeFrom(player, "Blacklist", id);
    removeFrom(player, "Applicants", id);
    addTo(player, "Friends", id);
    other ? apply(request.world, player, *other) : plan(player, NeighbourDeed::Welcome, id);
    did(player, G_DEF::ETT_AddFriend);
    return {};
}

ANSWER(msgid_P_PROC_FRIEND_APPLY_REQ) {
    constexpr int kAccept = 1;
    const int id = request["PlayerID"].integer();
    if (!isIn(player, "Applicants", id)) return refusal(errcode::friend_not_exist);
    const bool accepted = request["ProcOpt"].integer() == kAccept;
    if (accepted && player["Friends"].size() >= kMostFriends) return refusal(errcode::friend_num_full);
    removeFrom(player, "Applicants", id);
    if (!accepted) return {};
    addTo(player, "Friends", id);
    did(player, G_DEF::ETT_AddFriend);
    if (Player* other = findPlayer(request.world, id))
        other->tell(msgid_P_FRIEND_APPLY_PASS_NTF, {{"PassNtf", entryOf(request.world, *other, player)}});
    else
        plan(player, NeighbourDeed::Greet, id);
    return {};
}

ANSWER(msgid_P_DEL_FRIEND_REQ) {
    const int id = request["PlayerID"].integer();
    if (!isIn(player, "Friends", id)) return refusal(errcode::friend_not_exist);
    part(request.world, player, id);
    return {};
}

ANSWER(msgid_P_MVTO_BLACKLIST_REQ) {
    const int id = request["PlayerID"].integer();
    if (!isIn(player, "Friends", id)) return refusal(errcode::friend_not_exist);
    part(request.world, player, id);
    addTo(player, "Blacklist", id);
    return {};
}

ANSWER(msgid_P_MVFR_BLACKLIST_REQ) {
    if (!removeFrom(player, "Blacklist", request["PlayerID"].integer())) return refusal(errcode::friend_not_exist);
    return {};
}

ANSWER(msgid_P_PRESENTPHY_REQ) {
    const int id = request["PlayerID"].integer();
    if (!isIn(player, "Friends", id)) return refusal(errcode::friend_not_exist);
    if (Daily{giftsTo(id)}.count(player) > 0) return refusal(errcode::friend_phy_have_send);
    if (kGifts.count(player) >= DB::getTable("commonprop")[1]["PresentPhyMaxNum"].integer())
        return refusal(errcode::friend_phy_use_out);
    Daily{giftsTo(id)}.add(player);
    kGifts.add(player);
    if (Player* other = findPlayer(request.world, id))
        sendStamina(request.world, *other, player["DispName"].text());
    else
        plan(player, NeighbourDeed::GiveBack, id);
    return {};
}

/// The card of another player. It stands in the reply twice: as an entry like those of the lists, and with the
/// attributes of his best hero.
ANSWER(msgid_P_GET_PLAYER_INFO_REQ) {
    const int id = request["PlayerID"].integer();
    const auto person = findPerson(request.world, player, id);
    if (!person) return refusal(errcode::player_not_exist);
    Value attributes;
    if (const Neighbour* neighbour = findNeighbour(request.world, id)) {
        const Team team = neighbour->team();
        if (!team.fighters.empty()) attributes = team.fighters.front().attributes.block();
    } else if (const Player* other = findPlayer(request.world, id)) {
        if (const Hero* captain = findHero(*other, person->captain))
            attributes = strengthOf(*other, *captain).total().block();
    }
    return {{"PlayerIF", personEntry(player, *person)},
            {"PlayerID", id},
            {"DispName", person->name},
            {"CHeroID", person->captain},
            {"Level", person->level},
            {"SocType", relationTo(player, id)},
            {"Rank", person->rank},
            {"FacName", ""},
            {"BTAttr2", attributes}};
}

}  // namespace localworld
