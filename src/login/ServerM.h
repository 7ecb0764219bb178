#pragma once

#include <string>
#include <vector>

class Label;

/// A game server as the user centre lists it.
struct ServerEntry {
    int id = 0;
    int flag = 0;  // 1: the account played here last
    std::string server_name;
    int server_status = 0;  // 0 normal, 1 maintenance, 2 full
    std::string server_ip;
    int server_port = 0;
};

/// The game servers, and the one that the next log-in goes to. It lives for the whole run.
namespace ServerM {

void init();

/// The one that the next log-in goes to; nothing until a list has come that holds a server.
const ServerEntry* CullTouchServer();
std::string getCurServerName();
/// Those to choose from, beside the one the account played on last.
const std::vector<ServerEntry>& serverList();
/// Offered on top of them: the one that was current when the list came.
const ServerEntry* lastServer();
/// By its place in the list, from 0. Both post "setLoginDate".
void chooseServer(std::size_t place);
void chooseLastServer();
/// Whether the log-in has a banner that leads to the store's page.
bool isShowIDFA();
/// "（Smooth）" in its colour; a status that nobody knows leaves the label alone.
void setServerStateColor(Label& label, int status);

}  // namespace ServerM
