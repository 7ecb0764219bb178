#pragma once

#include <string>

/// Knows the version of the installed package, and the one that downloaded updates have made of it. Each stands in a
/// file of one line beside the resources.
namespace qvAppVersion {

/// Reads both versions. Downloaded updates are used unless the package is newer; then they are deleted.
void checkVersion();
/// Give the version of the package, and that of the resources in use.
const std::string& VERSION_ROOT();
const std::string& VERSION_UP();

/// Gives 1 when the first version is newer, -1 when the second is, and 0 when they are the same. "1.0.10" is newer than
/// "1.0.9".
int CompareVersions(const std::string& first, const std::string& second);

/// Write a version as it stands in its file, and read it from there.
std::string recordText(const std::string& name, const std::string& version);
std::string versionIn(const std::string& record);

}  // namespace qvAppVersion
