#pragma once

#include <string>
#include <vector>

class Value;

/// The settings of the game. They are set at the start; only those of the player's log-in change while the game runs.
namespace config {

/// Sets everything to its default, then to what the channel wants, then to what the settings file says. Addresses and
/// keys have no default.
void load(const Value& settings);

extern int DEBUG;
extern bool EDITOR, DEBUG_FPS, DEBUG_MEM;
extern float CONFIG_SCREEN_WIDTH, CONFIG_SCREEN_HEIGHT;  // the size of the design, in points
extern std::string CONFIG_SCREEN_AUTOSCALE;
/// Lists folders of pictures with the largest scale that each is good for, the smallest first. An example:
/// `[{"path": "res/small", "scale": 1}]`
extern Value CONFIG_RESOURCE_SIZE;
extern std::string LANGUAGE;  // "CN", "TW" or "EN"
extern std::string FONT_NAME_CN, FONT_NAME;

extern bool OPEN_LOCAL_lOGIN, OPEN_VIP, OPEN_RECHAGE, OPEN_REGISTER;
extern bool GAME_GUIDE, RANDOM_NAME, POS_ADJUST, GIVE_PHY, USE_FACEBOOK_SDK;
extern int INTRANET;

extern int CHANNEL_ID, PLATFORM_ID, APP_ID;
extern std::string CHANNEL_NAME, PLATFORM_TYPE;
extern std::string APP_KEY;  // a secret for signatures, which is never sent, shown or logged
extern std::string ANALYTICS_KEY;
extern std::string STORE_PAGE;  // the page that the log-in's banner opens

extern std::string SERVER_URL, VERSION_URL, CHECK_URL, BIND_ACCOUNT_URL, LOGIN_URL, REGISTRATION_URL, FAST_REGISTER_URL,
    SUBMIT_DATA_URL, IAP_Address, VIP_LIST, NOTICE_URL, INVITATIONLIST_URL, Error_Record_URL, VERSION_UPDATA;

extern int SERVER_ID, ACCOUNT_ID;
extern std::string PLAYERID;

}  // namespace config
