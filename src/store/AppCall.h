#pragma once

#include "base/Value.h"

#include <functional>
#include <string>
#include <string_view>

/// Talks to the store: accounts, payment, reports about the player, and analytics. A request gives nothing back. Its
/// answer comes later, to the handler that is registered for the answer's name.
namespace AppCall {

void init();
/// Registers the handler of an answer, in place of an earlier one.
void regFunc(std::string_view name, std::function<void(const Value& params)> handler);

/// Lets the store show its log-in screen.
void requestLogin();
/// Logs in with what the store said last, or asks the store for a log-in if it has said nothing.
void startLogin();
/// Logs the player out of the store.
void dropOut();
/// Forgets the store's last log-in, which isn't valid any more.
void forgetLogin();
bool isLogin();

/// Lets the player buy a product, which has the fields that the user centre lists. What he has paid for comes as the
/// notice "IapResult". Screens call `RechargM::buy` instead.
void pay(const Value& product, const std::string& extension = "1");

// Reports to the store about the player
void submitExtraData_ChooseServer();
void submitExtraData_CreatePlayer();
void submitExtraData_EnterGame();
void submitExtraData_LevelUp();
void submitExtraData_ExitGame();

// Reports to the analytics service
void td_Init(const std::string& appKey, const std::string& channelId);
void td_PageAction(std::string_view page, std::string_view action);
void td_SetAccount();
void td_SetLevel();

/// Describes the player for the store and the analytics service.
struct Role {
    std::string id, name;
    int level = 0, coins = 0, vip = 0;
    int accountId = -1;  // the user centre's number
    std::string accountName;
    int serverId = 0;
    std::string serverName;
};

/// The functions of higher rooms that the store needs. `startup/Rooms.cpp` sets them.
struct RoomsAbove {
    std::function<Role()> role = [] { return Role(); };
    std::function<void(const std::string& userId, const std::string& token)> loggedIn = [](auto&, auto&) {};
    std::function<void()> purchaseEnded = [] {};  // and nothing was paid
};
RoomsAbove& above();

}  // namespace AppCall
