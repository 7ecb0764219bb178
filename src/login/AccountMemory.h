#pragma once

#include "login/LoginRequestM.h"

#include <string>

/// The accounts that this machine remembers: three with their passwords, the current one first, and the user centre's
/// number of every name that ever logged in.
namespace AccountMemory {

/// 1 to 3; empty when there is none.
Account get(int entry);
/// Puts it first, with this password.
void save(const Account& account);
void forget(const std::string& userName);

/// Who came last through the store. He has no password here.
void saveStoreName(const std::string& userName);
std::string getStoreName();

void saveId(const std::string& userName, int accountId);
/// -1 when the name never logged in here.
int getId(const std::string& userName);

}  // namespace AccountMemory
