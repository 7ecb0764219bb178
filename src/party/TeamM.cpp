#include "party/TeamM.h"

#include "battle/BattleM.h"
#include "campaign/Strongholds.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "party/UITeamController.h"
#include "player/PlayerM.h"
#include "uikit/Confirmation.h"

#include <algorithm>

namespace {

using TeamM::Member;
using TeamM::PlayerId;
using TeamM::Team;

enum TeamType { Stronghold, Tower };

struct State {
    int teamType = -1, insID = 0;
    std::string teamName;  // the name that the player gave his own party
    PlayerId leaderID = 0;
    std::vector<Team> teamList;
    std::vector<Member> playerList;
};
State state;
Owner started;

auto findTeam(PlayerId leader) {
    return std::ranges::find(state.teamList, leader, &Team::leaderID);
}

bool isIn(const Team& team, PlayerId player) {
    return std::ranges::any_of(team.memberList, [player](const Member& one) { return one.id == player; });
}

Member memberOf(const Value& entry) {
    return {.id = entry["PlayerID"].whole(),
            .dispName = entry["DispName"].text(),
            .level = entry["Level"].amount(),
            .captain = entry["MHeroID"].integer(),
            .pos = entry["Pos"].integer()};
}

void createMemberList(Team& team, const Value& members) {
    team.memberList.clear();
    for (const Value& entry : members.items()) {
        const Member& member = team.memberList.emplace_back(memberOf(entry));
        if (member.id == team.leaderID) team.leaderCaptain = member.captain;
        if (member.id == TeamM::myId()) state.leaderID = team.leaderID;
    }
}

void addTeam(const Value& party) {
    const PlayerId leader = party["LeaderID"].whole();
    auto known = findTeam(leader);
    Team& team = known != state.teamList.end() ? *known : state.teamList.emplace_back();
    team.name = party["TName"].text();
    team.leaderID = leader;
    createMemberList(team, party["TeamIf"]);
}

void updateTeamList(const Value& parties) {
    for (const Value& party : parties.items()) addTeam(party);
}

void delMember(PlayerId leader, PlayerId player) {
    const auto team = findTeam(leader);
    if (team == state.teamList.end()) return;
    std::vector<Member>& members = team->memberList;
    const auto found = std::ranges::find(members, player, &Member::id);
    if (found != members.end()) members.erase(found);
}

/// Forgets the player's party when it is gone, or doesn't list him any more.
void updateLeader() {
    if (state.leaderID == 0) return;
    const Team* team = TeamM::getTeam(state.leaderID);
    if (!team || !isIn(*team, TeamM::myId())) state.leaderID = 0;
}

void createMyTeam() {
    const Player& me = PlayerM::getBaseData();
    const Member leader{
        .id = TeamM::myId(), .dispName = me.dispName, .level = me.level, .captain = me.captain, .pos = 1};
    state.teamList.push_back(
        {.leaderID = leader.id, .name = state.teamName, .leaderCaptain = me.captain, .memberList = {leader}});
}

void createPlayerList(const Value& players) {
    state.playerList.clear();
    for (const Value& entry : players.items())
        if (entry["PlayerID"].whole() != TeamM::myId()) state.playerList.push_back(memberOf(entry));
}

void takeHall(const Value& hall) {
    state.teamType = hall["IType"].integer();
    state.insID = hall["ID"].integer();
    state.teamList.clear();
    updateTeamList(hall["TeamIfLst"]);
}

void onHall(const Reply& reply) {
    takeHall(reply["TabIf"]);
    SceneM::open<UITeamController>(false);
}

void onCreated(const Reply& reply) {
    state.teamType = reply["IType"].integer();
    state.insID = reply["ID"].integer();
    state.teamName = reply["TName"].text();
    state.leaderID = TeamM::myId();
    createPlayerList(reply["PlayLst"]);
    createMyTeam();
    NetController::tell(reply);
}

void onDisbanded(const Reply& reply) {
    state.leaderID = 0;
    state.teamList.clear();
    updateTeamList(reply["TeamIfLst"]);
    NetController::tell(reply);
}

void onJoined(const Reply& reply) {
    if (reply["NeedTab"].integer() == 1) {
        takeHall(reply["TabIf"][0]);
        addTeam(reply["TeamIf"]);
        SceneM::open<UITeamController>(true);
    } else {
        addTeam(reply["TeamIf"]);
    }
    NetController::tell(reply);
}

void onQuit(const Reply& reply) {
    state.leaderID = 0;
    delMember(reply["LeaderID"].whole(), TeamM::myId());
    NetController::tell(reply);
}

void onKicked(const Reply& reply) {
    delMember(TeamM::myId(), reply["TargetID"].whole());
    NetController::tell(reply);
}

/// The leader hears of the fight by a reply, and the others by a notice. Who isn't in the hall stays where he is, and
/// asks for his new state, because the fight may have paid him.
void onFight(const Reply& reply) {
    if (reply.id == msgid_P_TEAM_BATTLE_NTF) state.leaderID = 0;
    const bool shown = SceneM::isOpen<UITeamController>() && BattleM::begin(reply);
    shown ? NetController::tell(reply) : NetController::RequestNewDataToServer();
}

void onChanged(const Reply& news) {
    updateTeamList(news["CInfo"]);
    const bool had = TeamM::haveTeam();
    updateLeader();
    if (had && !TeamM::haveTeam()) SystemPrompt(getTips("您被队长移出了队伍。"));
    NetController::tell(news);
}

std::string invitation(const Value& news) {
    const Value &leader = news["LeaderName"], &type = news["IType"];
    if (type.integer(-1) == Stronghold) {
        const Site site = siteOf(Idx{news["ID"].integer()});
        return getTips("%s邀请你组队副本关卡%s。是否同意？", {leader, fmt::format("{}-{}", site.chapter, site.place)});
    }
    return getTips(type.integer() == Tower ? "%s邀请你组队爬塔。是否同意？" : "%s邀请你组队。是否同意？", {leader});
}

void onInvited(const Reply& news) {
    Confirmation(started, invitation(news.data), [leader = news["LeaderID"]] {
        const bool needsHall = !SceneM::isOpen<UITeamController>();
        NetController::sendMsg(msgid_P_JOIN_TEAM_REQ,
                               {{"LeaderID", leader}, {"Pos", 0}, {"NeedTab", needsHall ? 1 : 0}});
    });
    NetController::tell(news);
}

void onPartyGone(const Reply& news) {
    const PlayerId leader = news["LeaderID"].whole();
    if (leader != 0) {
        if (state.leaderID == leader) state.leaderID = 0;
        std::erase_if(state.teamList, [leader](const Team& team) { return team.leaderID == leader; });
    }
    if (news["NewFlag"].integer() == 1) addTeam(news["TeamIf"]);
    NetController::tell(news);
}

const NetController::Handlers kHandlers{
    {msgid_P_OP_TEAM_TAB_ACK, onHall},       {msgid_P_CREATE_TEAM_ACK, onCreated},
    {msgid_P_DISBAND_TEAM_ACK, onDisbanded}, {msgid_P_JOIN_TEAM_ACK, onJoined},
    {msgid_P_QUIT_TEAM_ACK, onQuit},         {msgid_P_EMBLATE_TEAM_ACK, NetController::tell},
    {msgid_P_KICK_TEAM_ACK, onKicked},       {msgid_P_INVITE_TEAM_ACK, NetController::tell},
    {msgid_P_TEAM_BATTLE_ACK, onFight},      {msgid_P_TEAM_CHANGE_NTF, onChanged},
    {msgid_P_TEAM_BATTLE_NTF, onFight},      {msgid_P_INVITE_TEAM_NTF, onInvited},
    {msgid_P_DISBAND_TEAM_NTF, onPartyGone}};

}  // namespace

void TeamM::init() {
    state = {};
    NetController::registerMsg(started, kHandlers);
}

void TeamM::cleanup() {
    started.endAll();
    state.leaderID = 0;
    state.teamList.clear();
    state.playerList.clear();
}

PlayerId TeamM::myId() {
    return Value(PlayerM::getPlayerId()).whole();
}
bool TeamM::haveTeam() {
    return state.leaderID != 0;
}
bool TeamM::isLeader() {
    return haveTeam() && state.leaderID == myId();
}
PlayerId TeamM::getLeaderID() {
    return state.leaderID;
}
int TeamM::getTeamType() {
    return state.teamType;
}
int TeamM::getInsID() {
    return state.insID;
}
const std::vector<Team>& TeamM::getTeamList() {
    return state.teamList;
}
const Team* TeamM::getTeam(PlayerId leader) {
    const auto team = findTeam(leader);
    return team == state.teamList.end() ? nullptr : &*team;
}
std::vector<Member> TeamM::getPlayerList() {
    std::vector<Member> free = state.playerList;
    if (const Team* team = getTeam(state.leaderID))
        std::erase_if(free, [team](const Member& one) { return isIn(*team, one.id); });
    return free;
}

void TeamM::changeSeat(PlayerId player, int seat) {
    const auto team = findTeam(myId());
    if (team == state.teamList.end()) return;
    std::vector<Member>& members = team->memberList;
    const auto mover = std::ranges::find(members, player, &Member::id);
    if (mover == members.end()) return;
    for (Member& other : members)
        if (other.pos == seat) other.pos = mover->pos;
    mover->pos = seat;
}
