#pragma once

#include <string>

/// Settings of the channel that the game is sold through. They count only when the game doesn't use its own accounts.
namespace config {

// The channels that need special treatment
inline constexpr int kFacebookChannel = 1001;    // offers Facebook, and guests that the user centre makes
inline constexpr int kTwoLogOutsChannel = 2001;  // its store must be told twice that the player has logged out

/// Sets the channel's own settings.
void applyChannel(const std::string& userCenter);

enum LoginModel { StoreButton = 1, OwnAccounts = 2, FacebookAndGuest = 3 };
/// Tells which log-in panel is shown.
LoginModel getLoginModel();

/// Sets the addresses of all endpoints of the user centre. `updates` is the path under which updates lie there.
void setUserCenter(const std::string& address, const std::string& updates);

}  // namespace config
