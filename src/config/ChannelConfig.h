#pragma once

#include <string>

/// The channel that the game is sold through. It has its say unless the game uses its own accounts.
namespace config {

// Channels with ways of their own; the others are all alike.
inline constexpr int kFacebookChannel = 1001;    // Facebook, and guests that the user centre makes
inline constexpr int kTwoLogOutsChannel = 2001;  // its store must be told twice that the player left

void applyChannel(const std::string& userCenter);

enum LoginModel { StoreButton = 1, OwnAccounts = 2, FacebookAndGuest = 3 };
/// Which log-in panel the build shows.
LoginModel getLoginModel();

/// Every endpoint lies under one address; the updates do too, on a path of their own.
void setUserCenter(const std::string& address, const std::string& updates);

}  // namespace config
