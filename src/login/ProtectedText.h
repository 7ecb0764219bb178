#pragma once

#include <optional>
#include <string>

/// Encrypts texts that are kept on this machine, such as passwords. The key lies in a file that only the player's own
/// user account can read.
namespace ProtectedText {

/// Gives the encrypted text. It is empty when no key can be made; then the text must not be kept at all.
std::string protect(const std::string& text);
bool isProtected(const std::string& kept);
/// Gives the text back, or nothing when it was encrypted with another key or has been changed.
std::optional<std::string> reveal(const std::string& kept);

}  // namespace ProtectedText
