#include "login/ProtectedText.h"

#include "base/Digest.h"
#include "base/Files.h"
#include "base/Log.h"
#include "base/Text.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <charconv>
#include <memory>

namespace {

constexpr std::string_view kMark = "protected:";
constexpr std::size_t kKey = 32, kNonce = 12, kSeal = 16;

using Cipher = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

unsigned char* bytes(std::string& text) {
    return reinterpret_cast<unsigned char*>(text.data());
}
const unsigned char* bytes(const std::string& text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

std::string randomBytes(std::size_t count) {
    std::string made(count, '\0');
    return RAND_bytes(bytes(made), static_cast<int>(count)) == 1 ? made : std::string();
}

std::string fromHexadecimal(std::string_view text) {
    std::string made;
    for (std::size_t i = 0; i + 1 < text.size(); i += 2) {
        unsigned int byte = 0;
        const auto read = std::from_chars(text.data() + i, text.data() + i + 2, byte, 16);
        if (read.ptr != text.data() + i + 2) return {};
        made += static_cast<char>(byte);
    }
    return made;
}

std::string makeKey(const std::string& path) {
    const std::string made = randomBytes(kKey);
    if (!made.empty() && files::writePrivate(path, digest::hexadecimal(made) + "\n")) return made;
    echoError("no key can be kept in {}", path);
    return {};
}

std::string key() {
    const std::string path = files::writableFolder() + "key";
    const std::string known = fromHexadecimal(trim(files::read(path).value_or("")));
    return known.size() == kKey ? known : makeKey(path);
}

}  // namespace

bool ProtectedText::isProtected(const std::string& kept) {
    return kept.size() >= kMark.size() + 2 * (kNonce + kSeal) && kept.starts_with(kMark);
}

std::string ProtectedText::protect(const std::string& text) {
    const std::string secret = key(), nonce = randomBytes(kNonce);
    if (secret.empty() || nonce.empty()) return {};
    std::string hidden(text.size(), '\0'), seal(kSeal, '\0');
    int length = 0;
    const Cipher cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    const bool done =
        EVP_EncryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, bytes(secret), bytes(nonce)) == 1 &&
        EVP_EncryptUpdate(cipher.get(), bytes(hidden), &length, bytes(text), static_cast<int>(text.size())) == 1 &&
        EVP_EncryptFinal_ex(cipher.get(), bytes(hidden) + length, &length) == 1 &&
        EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, kSeal, seal.data()) == 1;
    return done ? std::string(kMark) + digest::hexadecimal(nonce + seal + hidden) : std::string();
}

std::optional<std::string> ProtectedText::reveal(const std::string& kept) {
    const std::string secret = key(), all = fromHexadecimal(std::string_view(kept).substr(kMark.size()));
    if (secret.empty() || all.size() < kNonce + kSeal) return {};
    const std::string nonce = all.substr(0, kNonce), hidden = all.substr(kNonce + kSeal);
    std::string seal = all.substr(kNonce, kSeal), text(hidden.size(), '\0');
    int length = 0;
    const Cipher cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    const bool done =
        EVP_DecryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, bytes(secret), bytes(nonce)) == 1 &&
        EVP_DecryptUpdate(cipher.get(), bytes(text), &length, bytes(hidden), static_cast<int>(hidden.size())) == 1 &&
        EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, kSeal, seal.data()) == 1 &&
        EVP_DecryptFinal_ex(cipher.get(), bytes(text) + length, &length) == 1;
    return done ? std::optional(text) : std::nullopt;
}
