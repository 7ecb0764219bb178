#pragma once

#include <string>
#include <string_view>

/// Facts about the player's machine, and services of its system.
namespace device {

std::string platform();  // "linux"
std::string model();
/// The language of the system, such as "zh" or "en".
std::string language();
std::string osVersion();
/// An id for this user on this machine, which never changes.
std::string id();

std::string clipboard();
void copy(std::string_view text);
/// Opens a web address in the browser. Only http and https are allowed. Gives false when the address is another one or
/// nothing opened it.
bool openAddress(std::string_view url);

}  // namespace device
