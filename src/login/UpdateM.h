#pragma once

#include "base/Value.h"

#include <string>
#include <vector>

/// Keeps what the user centre's version check said. `UIUpdateController` acts on it.
namespace UpdateM {

enum UpdateFlag { Forced = 0, Optional = 1, NoUpdate = 2 };
enum UpdateType { Resources = 1, NewPackage = 2 };

struct Update {
    int updateFlag = NoUpdate;
    std::vector<std::string> updateList;  // web pages of the new package
    std::string version;
    double packageSize = 0;  // kilobytes
    std::string url;
    int UpdateType = Resources;
};

void init();
/// Takes the reply of a version check. When it offers an update, this posts ShowUpdatePlane and gives false: the log-in
/// must wait.
bool changeData(const Value& reply);
/// Lets the player play without an update that isn't forced. The next start of the game offers it again.
void decline();
/// Gives what the last reply said.
const Update& M();
/// Gives the address from which the update's resources are downloaded.
std::string getUpdateURL();

}  // namespace UpdateM
