#pragma once

#include "base/Owner.h"
#include "menu/TaskM.h"

#include <string>
#include <vector>

/// Posted when the user centre has told whom the player has invited.
struct OpenInvitaionedList {};

/// Somebody who came into the game with the player's code.
struct InvitedPlayer {
    std::string dspName, channelName, serverName;
    int level = 0, vipLevel = 0;
    int mhero = 0;  // hero kind
};

/// The invitations: the player's own code, the tasks that pay for newcomers, and who they are. It keeps what the last
/// replies said until the next log-in, and tells of each by the reply's event.
namespace DMActInvitation {

void init();
void cleanup();

// What the page asks for

void requestTasks();
void requestCode();
/// Enters the code of the player who has invited this one. The activity centre then names him.
void sendCode(const std::string& code);
/// Asks the user centre whom the player has invited. Without an answer nothing happens.
Handle requestInvited(Owner& asks);

/// The tasks in the order in which they are shown: first those that can be claimed. Claimed ones are left out.
const std::vector<Task>& getTasks();
/// Marks a task as claimed, until the next list comes without it.
void setClaimed(int line, int idx);
/// Whether a task can be claimed.
bool getInvitationTip();

/// The player's own code; empty until it has come.
const std::string& getCode();
const std::vector<InvitedPlayer>& getInvited();

}  // namespace DMActInvitation
