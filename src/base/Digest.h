#pragma once

#include <string>
#include <string_view>

/// Digests as hexadecimal text, in small letters.
namespace digest {

std::string hexadecimal(std::string_view bytes);
std::string md5(std::string_view text);
std::string sha256(std::string_view text);
/// SHA-256 of the text with a key: only who has the key can make it.
std::string keyed(std::string_view key, std::string_view text);

}  // namespace digest
