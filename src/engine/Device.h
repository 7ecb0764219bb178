#pragma once

#include <string>
#include <string_view>

/// What the machine tells of itself and does for us.
namespace device {

std::string platform();  // "linux"
std::string model();
/// The language it is set to, as "zh" or "en".
std::string language();
std::string osVersion();
/// Stays the same on this machine for this user; made when first asked for.
std::string id();

std::string clipboard();
void copy(std::string_view text);
/// Only http and https, without a shell. False when it isn't such an address or nothing opened it.
bool openAddress(std::string_view url);

}  // namespace device
