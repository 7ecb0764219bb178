#pragma once

#include "base/Value.h"

#include <functional>
#include <string>
#include <string_view>

/// The game's line to the store: accounts, payment, role reports and analytics. Requests carry no result; answers come
/// later, each to the handler of its name.
namespace AppCall {

void init();
/// Takes the place of an earlier handler of that answer.
void regFunc(std::string_view name, std::function<void(const Value& params)> handler);

/// The store shows its log-in screen.
void requestLogin();
/// With the store's last log-in if there is one; else it is asked for one.
void startLogin();
void dropOut();
/// What the store said isn't good any more.
void forgetLogin();
bool isLogin();

/// A product as the user centre lists it.
void pay(const Value& product, const std::string& extension = "1");

// What the store wants to know of the role
void submitExtraData_ChooseServer();
void submitExtraData_CreatePlayer();
void submitExtraData_EnterGame();
void submitExtraData_LevelUp();
void submitExtraData_ExitGame();

// Analytics
void td_Init(const std::string& appKey, const std::string& channelId);
void td_PageAction(std::string_view page, std::string_view action);
void td_SetAccount();
void td_SetLevel();

/// Who plays, as the store and the analytics want to know it.
struct Role {
    std::string id, name;
    int level = 0, coins = 0, vip = 0;
    int accountId = -1;  // of the user centre
    std::string accountName;
    int serverId = 0;
    std::string serverName;
};

/// What the store asks of the rooms above it. `startup/Rooms.cpp` fills it in.
struct RoomsAbove {
    std::function<Role()> role = [] { return Role(); };
    std::function<void(const std::string& userId, const std::string& token)> loggedIn = [](auto&, auto&) {};
    std::function<void()> purchaseEnded = [] {};
};
RoomsAbove& above();

}  // namespace AppCall
