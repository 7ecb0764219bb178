#include "config/ChannelConfig.h"

#include "config/GlobalConfig.h"
#include "engine/Device.h"

namespace config {

void applyChannel(const std::string& userCenter) {
    CHANNEL_ID = 6;
    CHANNEL_NAME = "185";
    PLATFORM_TYPE = device::platform();
    PLATFORM_ID = PLATFORM_TYPE == "android" ? 1 : 0;
    const bool phone = PLATFORM_TYPE == "ios" || PLATFORM_TYPE == "android";
    setUserCenter(userCenter, "/upload/" + (phone ? PLATFORM_TYPE : ""));
}

LoginModel getLoginModel() {
    if (OPEN_LOCAL_lOGIN) return OwnAccounts;
    return CHANNEL_ID == kFacebookChannel ? FacebookAndGuest : StoreButton;
}

}  // namespace config
