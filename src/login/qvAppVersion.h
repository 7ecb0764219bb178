#pragma once

#include <string>

/// Which version is installed, and which the downloaded updates have made of it. Both stand in one-line records beside
/// the resources, which are read as data.
namespace qvAppVersion {

/// Decides whether the downloads of earlier updates are used: a newer package throws them away.
void checkVersion();
/// Of the package, and of the resources in use.
const std::string& VERSION_ROOT();
const std::string& VERSION_UP();

/// 1 when the first is newer, -1 when the second is, 0 for none: "1.0.10" is newer than "1.0.9".
int CompareVersions(const std::string& first, const std::string& second);

/// What a record of that name holds, and what it reads as.
std::string recordText(const std::string& name, const std::string& version);
std::string versionIn(const std::string& record);

}  // namespace qvAppVersion
