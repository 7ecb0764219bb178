#pragma once

#include "base/Value.h"

#include <optional>
#include <string>
#include <string_view>

namespace localworld {

/// Who may log in. The user centre signs accounts on; the game server asks whether somebody is signed on. Passwords and
/// sign-on ids are kept only as digests.
class Accounts {
public:
    /// The new account's id; nothing when the name is taken.
    std::optional<int> create(std::string_view name, std::string_view password);
    /// The account's id, when name and password are right.
    std::optional<int> check(std::string_view name, std::string_view password) const;
    std::optional<int> find(std::string_view name) const;

    /// A new sign-on id, which ends the account's earlier one.
    std::string signOn(int account);
    bool isSignedOn(int account, std::string_view signOnId) const;

    /// What else the user centre wants to remember of an account, such as the device.
    const Value& notes(int account) const;
    void setNotes(int account, Value notes);

private:
    friend class World;
    Value& changed();

    Value data_;  // by account id
    bool changed_ = false;
};

}  // namespace localworld
