#include "base/Digest.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

namespace {

std::string of(const EVP_MD* kind, std::string_view text) {
    unsigned char bytes[EVP_MAX_MD_SIZE];
    unsigned int length = 0;
    EVP_Digest(text.data(), text.size(), bytes, &length, kind, nullptr);
    return digest::hexadecimal({reinterpret_cast<const char*>(bytes), length});
}

}  // namespace

std::string digest::hexadecimal(std::string_view bytes) {
    constexpr char kDigits[] = "0123456789abcdef";
    std::string text;
    for (const unsigned char byte : bytes) {
        text += kDigits[byte >> 4];
        text += kDigits[byte & 15];
    }
    return text;
}

std::string digest::md5(std::string_view text) {
    return of(EVP_md5(), text);
}
std::string digest::sha256(std::string_view text) {
    return of(EVP_sha256(), text);
}

std::string digest::keyed(std::string_view key, std::string_view text) {
    unsigned char bytes[EVP_MAX_MD_SIZE];
    unsigned int length = 0;
    HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()), reinterpret_cast<const unsigned char*>(text.data()),
         text.size(), bytes, &length);
    return hexadecimal({reinterpret_cast<const char*>(bytes), length});
}
