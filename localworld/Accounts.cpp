#include "localworld/Accounts.h"

#include "base/Digest.h"
#include "base/Ids.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>

#include <stdexcept>

namespace {

constexpr int kFirstId = 10001;

/// This is slow on purpose, so that a thief of the state file can't try out many passwords.
std::string passwordDigest(std::string_view password, std::string_view salt) {
    std::string bytes(32, '\0');
    constexpr std::uint64_t kWork = 1 << 14, kBlock = 8, kMemory = 64 << 20;
    if (EVP_PBE_scrypt(password.data(), password.size(), reinterpret_cast<const unsigned char*>(salt.data()),
                       salt.size(), kWork, kBlock, 1, kMemory, reinterpret_cast<unsigned char*>(bytes.data()),
                       bytes.size()) != 1)
        throw std::runtime_error("no digest of a password");
    return digest::hexadecimal(bytes);
}

bool same(const std::string& a, const std::string& b) {
    return !a.empty() && a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

}  // namespace

namespace localworld {

Value& Accounts::changed() {
    changed_ = true;
    return data_;
}

std::optional<int> Accounts::find(std::string_view name) const {
    for (auto& [id, account] : data_.entries())
        if (account["name"].text() == name) return std::stoi(id);
    return {};
}

std::optional<int> Accounts::create(std::string_view name, std::string_view password) {
    if (name.empty() || find(name)) return {};
    const int id = kFirstId + static_cast<int>(data_.size());
    const std::string salt = genUUID();
    changed().set(std::to_string(id), {{"name", name}, {"salt", salt}, {"password", passwordDigest(password, salt)}});
    return id;
}

std::optional<int> Accounts::check(std::string_view name, std::string_view password) const {
    const std::optional<int> id = find(name);
    if (!id) return {};
    const Value& account = data_[std::to_string(*id)];
    return same(account["password"].text(), passwordDigest(password, account["salt"].text())) ? id : std::nullopt;
}

std::string Accounts::signOn(int account) {
    const std::string key = std::to_string(account), signOnId = genUUID();
    Value entry = data_[key];
    if (entry.isNothing()) return {};
    changed().set(key, entry.set("signedOn", digest::sha256(signOnId)));
    return signOnId;
}

bool Accounts::isSignedOn(int account, std::string_view signOnId) const {
    return same(data_[std::to_string(account)]["signedOn"].text(), digest::sha256(signOnId));
}

const Value& Accounts::notes(int account) const {
    return data_[std::to_string(account)]["notes"];
}

void Accounts::setNotes(int account, Value notes) {
    const std::string key = std::to_string(account);
    Value entry = data_[key];
    if (!entry.isNothing()) changed().set(key, entry.set("notes", std::move(notes)));
}

}  // namespace localworld
