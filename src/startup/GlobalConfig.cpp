#include "startup/GlobalConfig.h"

namespace config {

int DEBUG = 0;
bool EDITOR = false;
int CONFIG_SCREEN_WIDTH = 960, CONFIG_SCREEN_HEIGHT = 640;
std::string CONFIG_SCREEN_AUTOSCALE = "EXACT_FIT";
std::string LANGUAGE = "CN";
std::string FONT_NAME_CN = "res/asset/fonts/simhei.ttf", FONT_NAME = FONT_NAME_CN;

bool OPEN_LOCAL_lOGIN = false, OPEN_VIP = true, OPEN_RECHAGE = true, OPEN_REGISTER = false;
bool GAME_GUIDE = true, RANDOM_NAME = true, POS_ADJUST = true, GIVE_PHY = true;
int INTRANET = 0;

int CHANNEL_ID = 1, PLATFORM_ID = 1, APP_ID = 1;
std::string CHANNEL_NAME = "Dwex", PLATFORM_TYPE, APP_KEY;

std::string SERVER_URL, VERSION_URL, CHECK_URL, BIND_ACCOUNT_URL, LOGIN_URL, REGISTRATION_URL, FAST_REGISTER_URL,
    SUBMIT_DATA_URL, IAP_Address, VIP_LIST, NOTICE_URL, INVITATIONLIST_URL, Error_Record_URL, VERSION_UPDATA;

int SERVER_ID = -1, ACCOUNT_ID = -1;
std::string PLAYERID;

}  // namespace config
