#pragma once

namespace config {

enum LoginModel { StoreButton = 1, OwnAccounts = 2, FacebookAndGuest = 3 };
/// Which log-in panel the build shows.
LoginModel getLoginModel();

}  // namespace config
