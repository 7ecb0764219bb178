#include "login/AccountMemory.h"

#include "engine/Preferences.h"
#include "login/ProtectedText.h"

#include <vector>

namespace {

constexpr int kEntries = 3;

std::string nameKey(int entry) {
    return "ACCOUNT" + std::to_string(entry);
}
std::string passwordKey(int entry) {
    return "PASSWORD" + std::to_string(entry);
}
std::string idKey(const std::string& userName) {
    return userName + "_IdxAccountId";
}

std::string readPassword(int entry) {
    const std::string kept = preferences::text(passwordKey(entry));
    if (ProtectedText::isProtected(kept)) return ProtectedText::reveal(kept).value_or("");
    if (kept.empty()) return {};
    // Earlier versions wrote passwords in the clear, so this one is encrypted now.
    preferences::set(passwordKey(entry), ProtectedText::protect(kept));
    preferences::flush();
    return kept;
}

std::vector<UserAccount> others(const std::string& userName) {
    std::vector<UserAccount> accounts;
    for (int entry = 1; entry <= kEntries; ++entry)
        if (UserAccount account = AccountMemory::get(entry); !account.UserName.empty() && account.UserName != userName)
            accounts.push_back(std::move(account));
    return accounts;
}

void write(std::vector<UserAccount> accounts) {
    accounts.resize(kEntries);
    for (int entry = 1; entry <= kEntries; ++entry) {
        const UserAccount& account = accounts[static_cast<std::size_t>(entry - 1)];
        preferences::set(nameKey(entry), account.UserName);
        preferences::set(passwordKey(entry), account.Password.empty() ? "" : ProtectedText::protect(account.Password));
    }
    preferences::flush();
}

}  // namespace

UserAccount AccountMemory::get(int entry) {
    const std::string userName = preferences::text(nameKey(entry));
    return userName.empty() ? UserAccount() : UserAccount{userName, readPassword(entry)};
}

void AccountMemory::save(const UserAccount& account) {
    std::vector<UserAccount> accounts = others(account.UserName);
    accounts.insert(accounts.begin(), account);
    write(std::move(accounts));
}

void AccountMemory::forget(const std::string& userName) {
    write(others(userName));
}

void AccountMemory::saveStoreName(const std::string& userName) {
    preferences::set("STORE_ACCOUNT", userName);
    preferences::flush();
}
std::string AccountMemory::getStoreName() {
    return preferences::text("STORE_ACCOUNT");
}

void AccountMemory::saveId(const std::string& userName, int accountId) {
    preferences::set(idKey(userName), std::to_string(accountId));
    preferences::flush();
}

int AccountMemory::getId(const std::string& userName) {
    return userName.empty() ? -1 : preferences::integer(idKey(userName), -1);
}
