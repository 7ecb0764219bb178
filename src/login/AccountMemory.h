#pragma once

#include "login/LoginRequestM.h"

#include <string>

/// Keeps on this machine the last three accounts with their passwords, the current one first, and for every name that
/// ever logged in the number that the user centre knows it by.
namespace AccountMemory {

/// Gives entry 1, 2 or 3, or an empty account when there are fewer.
UserAccount get(int entry);
/// Remembers the account as the current one, with this password.
void save(const UserAccount& account);
void forget(const std::string& userName);

/// Remembers the name of the last player who came through a store. Such players have no password here.
void saveStoreName(const std::string& userName);
std::string getStoreName();

void saveId(const std::string& userName, int accountId);
/// Gives the user centre's number of the name, or -1 when that name never logged in on this machine.
int getId(const std::string& userName);

}  // namespace AccountMemory
