#pragma once

#include "base/Value.h"

#include <cstdint>
#include <string>
#include <vector>

/// Parties: a few players who fight together. The server keeps them; this knows the parties of the hall, the one that
/// the player is in, and whom he can invite. After each message it posts the message's number, for the open hall.
namespace TeamM {

/// 0 stands for nobody.
using PlayerId = std::int64_t;

struct Member {
    PlayerId id = 0;
    std::string dispName;
    int level = 0;
    int captain = 0;  // the hero whose head is shown
    int pos = 0;      // the seat, 1 to 4; 0 for a player in the hall
};
struct Team {
    PlayerId leaderID = 0;
    std::string name;
    int leaderCaptain = 0;
    std::vector<Member> memberList;
};

void init();
/// Leaves the hall: no message about parties is heard any more until the next log-in.
void cleanup();

PlayerId myId();
bool haveTeam();
bool isLeader();
/// The leader of the party that the player is in.
PlayerId getLeaderID();
/// What the hall's parties fight for: 0 a stronghold, 1 the tower.
int getTeamType();
int getInsID();
const std::vector<Team>& getTeamList();
/// Gives nothing when no party has that leader.
const Team* getTeam(PlayerId leader);
/// Whom the leader can invite: nobody who is in his party already.
std::vector<Member> getPlayerList();

/// Gives a member of the player's own party another seat. Whoever sits there takes his.
void changeSeat(PlayerId player, int seat);

}  // namespace TeamM
