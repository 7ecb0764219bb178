#pragma once

#include <string>
#include <vector>

class Label;

/// A game server as the user centre lists it.
struct ServerEntry {
    int id = 0;
    int flag = 0;  // 1 for the server that the account played on last
    std::string server_name;
    int server_status = 0;  // 0 normal, 1 maintenance, 2 full
    std::string server_ip;
    int server_port = 0;
};

/// Knows the game servers, and which of them the next log-in goes to.
namespace ServerM {

void init();

/// Gives the server that the next log-in goes to, or nothing before a server is known.
const ServerEntry* CullTouchServer();
std::string getCurServerName();
/// Gives the servers to choose from. The one with `flag` 1 isn't among them.
const std::vector<ServerEntry>& serverList();
/// Gives the server that was the current one when the list came. It is offered above the others.
const ServerEntry* lastServer();
/// Choose the server of the next log-in, by its place in `serverList` or as `lastServer`. Both post SetLoginDate.
void chooseServer(std::size_t place);
void chooseLastServer();
/// True when the log-in shows a banner that leads to the store's page.
bool isShowIDFA();
/// Writes a server's status in its colour, as "(Normal)" in green. An unknown status leaves the label as it is.
void setServerStateColor(Label& label, int status);

}  // namespace ServerM
