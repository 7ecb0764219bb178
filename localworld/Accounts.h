#pragma once

#include "base/Value.h"

#include <optional>
#include <string>
#include <string_view>

namespace localworld {

/// Knows who may log in. The user centre signs accounts on, and the game server asks whether an account is signed on.
/// Passwords and sign-on ids are kept only as digests.
class Accounts {
public:
    /// Gives the new account's id, or nothing when the name is taken.
    std::optional<int> create(std::string_view name, std::string_view password);
    /// Gives the account's id when name and password are right.
    std::optional<int> check(std::string_view name, std::string_view password) const;
    std::optional<int> find(std::string_view name) const;

    /// Gives a new sign-on id. The account's earlier one is no longer good.
    std::string signOn(int account);
    bool isSignedOn(int account, std::string_view signOnId) const;

    /// The user centre keeps here what else it remembers of an account, such as the device.
    const Value& notes(int account) const;
    void setNotes(int account, Value notes);

private:
    friend class World;
    Value& changed();

    Value data_, saved_;  // by account id
    bool changed_ = false;
};

}  // namespace localworld
