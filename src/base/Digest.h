#pragma once

#include <string>
#include <string_view>

/// Digests of texts, written as hexadecimal numbers in small letters.
namespace digest {

std::string hexadecimal(std::string_view bytes);
std::string md5(std::string_view text);
std::string sha256(std::string_view text);
/// SHA-256 of the text together with a key. Somebody without the key can't make it.
std::string keyed(std::string_view key, std::string_view text);

}  // namespace digest
