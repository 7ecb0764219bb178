// Players bring others into the game: each has a code, which newcomers enter.

#include "localworld/Invitations.h"

#include "base/Chance.h"
#include "base/Digest.h"
#include "base/Text.h"
#include "db/DB.h"
#include "localworld/Activity.h"
#include "localworld/Daily.h"
#include "localworld/Dots.h"
#include "localworld/Handlers.h"
#include "localworld/Neighbours.h"
#include "localworld/People.h"
#include "localworld/Tasks.h"

#include <algorithm>
#include <set>

namespace localworld {

namespace {

// The player's entries
constexpr const char* kInvited = "Invited";             // the ids of those who came with his code
constexpr const char* kInvitedBy = "InvitedBy";         // whose code he has entered
constexpr const char* kShown = "InvitationShown";       // whether he has ever looked at his code
constexpr const char* kCounted = "InvitationsCounted";  // what his tasks know already, by their events

constexpr std::size_t kMostInvited = 20, kCodeLength = 8;
constexpr Daily kNewcomers{"InvitedNeighbours"};
constexpr int kMostNewcomers = 2;  // neighbours who follow a player's code in one day
constexpr int kPatience = 3;       // one in so many rounds brings somebody

enum Event { Came = 50, ReachedLevel, BecameVip };

/// The code as it is compared: people type it in small letters, too, and copy blanks along.
std::string tidied(std::string code) {
    std::erase_if(code, [](unsigned char letter) { return std::isspace(letter) != 0; });
    return lower(code);
}

std::string serverOf(const World& world, int zone) {
    for (const Value& server : world.servers.items())
        if (server["id"].integer() == zone) return server["server_name"].text();
    return {};
}

/// Tells the tasks what those whom the player has invited have reached since he asked last.
void countDeeds(World& world, Player& player) {
    const std::vector<Invited> all = invitedBy(world, player);
    for (const Event event : {Came, ReachedLevel, BecameVip}) {
        const int goal = DB::getTable("taskprop").find("TaskType", event)["FinishConditionParam2"].integer();
        const auto now = std::ranges::count_if(all, [&](const Invited& one) {
            return event == Came || (event == ReachedLevel ? one.level : one.vip) >= goal;
        });
        const std::string key = std::to_string(event);
        const int fresh = static_cast<int>(now) - player[kCounted][key].integer();
        if (fresh <= 0) continue;
        player.set(kCounted, Value(player[kCounted]).set(key, now));
        did(player, event, fresh);
    }
}

/// The next task of each line that pays for invitations.
std::vector<Value> openTasks(const Player& player) {
    std::set<int> lines;
    for (const Value& row : DB::getTable("taskprop"))
        if (row["IsInviteTask"].integer() != 0) lines.insert(row["LineID"].integer());
    std::vector<Value> tasks;
    for (const int line : lines)
        if (const Value& next = nextTask(player, line); !next.isNothing()) tasks.push_back(next);
    return tasks;
}

void bring(World& world, Player& inviter, int newcomer) {
    addTo(inviter, kInvited, newcomer);
    countDeeds(world, inviter);
}

/// Whose code that is, or 0.
int ownerOf(const World& world, const std::string& code) {
    const auto fits = [&](int id) { return tidied(invitationCode(id)) == code; };
    for (const auto& [id, player] : world.players)
        if (fits(id)) return id;
    for (const Neighbour& neighbour : neighbours(world))
        if (fits(neighbour.id)) return neighbour.id;
    return 0;
}

}  // namespace

std::string invitationCode(int id) {
    return upper(digest::sha256("invitation" + std::to_string(id)).substr(0, kCodeLength));
}

std::vector<Invited> invitedBy(World& world, const Player& player) {
    std::vector<Invited> all;
    for (const Value& id : player[kInvited].items()) {
        const auto found = world.players.find(id.integer());
        const Player& at = found == world.players.end() ? player : found->second;  // a neighbour lives beside him
        if (const auto person = findPerson(world, at, id.integer()))
            all.push_back({person->name, serverOf(world, at.zone()), person->captain, person->level, person->vip});
    }
    return all;
}

/// The page lists tasks, which are claimed as such, and none of the activity's own items.
ACTIVITY(Activity::Invitation, invitation) {
    return {ItemState::NotYet};
}

DOT(Dot::Activities, canClaimInvitation) {
    const std::vector<Value> tasks = openTasks(player);
    return std::ranges::any_of(tasks,
                               [&](const Value& task) { return taskState(player, task) == TaskState::Finished; });
}

/// Now and then a neighbour follows the code of a player who has looked at it, and so may have told it.
EVERY(20, followCodes) {
    const std::vector<Neighbour>& all = neighbours(world);
    for (Player* player : world.present()) {
        if (all.empty() || !(*player)[kShown].truth() || (*player)[kInvited].size() >= kMostInvited ||
            kNewcomers.count(*player) >= kMostNewcomers || chance::between(1, kPatience) > 1)
            continue;
        kNewcomers.add(*player);
        const int last = static_cast<int>(all.size()) - 1;  // a newcomer isn't among the best yet
        bring(world, *player, all[static_cast<std::size_t>(chance::between(last / 2, last))].id);
    }
}

ANSWER(msgid_P_OPACTIVITYINVITATIONCODE_REQ) {
    player.set(kShown, true);
    return {{"InvitationCode", invitationCode(player.id)}};
}

ANSWER(msgid_P_INPUTINVITATIONCODE_REQ) {
    World& world = request.world;
    const int inviter = ownerOf(world, tidied(request["InvitationCode"].text()));
    if (!player[kInvitedBy].isNothing()) return refusal(errcode::Activity_beActivationed);
    if (inviter == 0) return refusal(errcode::Activity_Activation_code_Err);
    if (inviter == player.id) return refusal(errcode::Activity_Activation_self_Err);
    const auto found = world.players.find(inviter);
    if (found != world.players.end()) {
        if (inviter > player.id) return refusal(errcode::Activity_Activation_Time_Err);  // ids grow with time
        if (found->second[kInvited].size() >= kMostInvited) return refusal(errcode::Activity_ActivationToMux);
        bring(world, found->second, player.id);
    }
    player.set(kInvitedBy, inviter);
    const Neighbour* neighbour = findNeighbour(world, inviter);
    return {{"PlayerName", neighbour ? Value(neighbour->name) : found->second["DispName"]}};
}

ANSWER(msgid_P_OPINVITATIONTASK_REQ) {
    countDeeds(request.world, player);
    Value tasks = Value::list();
    for (const Value& task : openTasks(player)) tasks.push(taskRecord(player, task));
    return {{"TaskNum", tasks.size()}, {"TaskInfo", tasks}};
}

}  // namespace localworld
