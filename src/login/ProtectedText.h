#pragma once

#include <optional>
#include <string>

/// Texts that the machine keeps for the player but shows to nobody else: encrypted with a key from a file that only its
/// owner can read.
namespace ProtectedText {

/// Empty when there can be no key: then it must not be kept.
std::string protect(const std::string& text);
bool isProtected(const std::string& kept);
/// Nothing when it was protected with another key, or changed since.
std::optional<std::string> reveal(const std::string& kept);

}  // namespace ProtectedText
