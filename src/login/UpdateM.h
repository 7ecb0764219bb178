#pragma once

#include "base/Value.h"

#include <string>
#include <vector>

/// What the user centre said about the version, and what follows from it. The update screen does the rest.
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
/// True when the log-in may go on; else "showUpdatePlane" was posted.
bool changeData(const Value& reply);
/// The player wants to play without an update that isn't forced. It is offered again with the next start.
void decline();
/// As the last reply told it.
const Update& M();
/// Where the resources of the update lie.
std::string getUpdateURL();

}  // namespace UpdateM
