#include "config/GlobalConfig.h"

#include "base/Log.h"
#include "base/Text.h"
#include "base/Value.h"
#include "config/ChannelConfig.h"

#include <variant>

namespace config {

int DEBUG;
bool EDITOR, DEBUG_FPS, DEBUG_MEM;
float CONFIG_SCREEN_WIDTH, CONFIG_SCREEN_HEIGHT;
Value CONFIG_RESOURCE_SIZE;
std::string CONFIG_SCREEN_AUTOSCALE, LANGUAGE, FONT_NAME_CN, FONT_NAME;

bool OPEN_LOCAL_lOGIN, OPEN_VIP, OPEN_RECHAGE, OPEN_REGISTER, GAME_GUIDE, RANDOM_NAME, POS_ADJUST, GIVE_PHY,
    USE_FACEBOOK_SDK;
int INTRANET;

int CHANNEL_ID, PLATFORM_ID, APP_ID;
std::string CHANNEL_NAME, PLATFORM_TYPE, APP_KEY, ANALYTICS_KEY, STORE_PAGE;

std::string SERVER_URL, VERSION_URL, CHECK_URL, BIND_ACCOUNT_URL, LOGIN_URL, REGISTRATION_URL, FAST_REGISTER_URL,
    SUBMIT_DATA_URL, IAP_Address, VIP_LIST, NOTICE_URL, INVITATIONLIST_URL, Error_Record_URL, VERSION_UPDATA;

int SERVER_ID = -1, ACCOUNT_ID = -1;
std::string PLAYERID;

namespace {

struct Setting {
    const char* name;
    std::variant<int*, bool*, std::string*, Value*> place;
};

// The names that a settings file can use. It also has "USER_CENTER" and "CHANNEL_USER_CENTER", the addresses of the
// user centre.
const Setting kSettings[] = {
    {"DEBUG", &DEBUG},
    {"EDITOR", &EDITOR},
    {"DEBUG_FPS", &DEBUG_FPS},
    {"DEBUG_MEM", &DEBUG_MEM},
    {"CONFIG_SCREEN_AUTOSCALE", &CONFIG_SCREEN_AUTOSCALE},
    {"CONFIG_RESOURCE_SIZE", &CONFIG_RESOURCE_SIZE},
    {"LANGUAGE", &LANGUAGE},
    {"OPEN_LOCAL_lOGIN", &OPEN_LOCAL_lOGIN},
    {"OPEN_VIP", &OPEN_VIP},
    {"OPEN_RECHAGE", &OPEN_RECHAGE},
    {"GAME_GUIDE", &GAME_GUIDE},
    {"RANDOM_NAME", &RANDOM_NAME},
    {"POS_ADJUST", &POS_ADJUST},
    {"GIVE_PHY", &GIVE_PHY},
    {"USE_FACEBOOK_SDK", &USE_FACEBOOK_SDK},
    {"INTRANET", &INTRANET},
    {"CHANNEL_ID", &CHANNEL_ID},
    {"CHANNEL_NAME", &CHANNEL_NAME},
    {"APP_ID", &APP_ID},
    {"APP_KEY", &APP_KEY},
    {"ANALYTICS_KEY", &ANALYTICS_KEY},
    {"STORE_PAGE", &STORE_PAGE},
};

void apply(const Value& settings) {
    for (const Setting& setting : kSettings) {
        const Value& said = settings[setting.name];
        if (said.isNothing()) continue;
        if (auto* number = std::get_if<int*>(&setting.place)) **number = said.integer();
        if (auto* truth = std::get_if<bool*>(&setting.place))
            **truth = said.isText() ? said.text() == "1" : said.truth();
        if (auto* text = std::get_if<std::string*>(&setting.place)) **text = said.text();
        if (auto* value = std::get_if<Value*>(&setting.place)) **value = said;
    }
}

void checkLanguage() {
    LANGUAGE = upper(LANGUAGE);
    if (LANGUAGE == "CN" || LANGUAGE == "TW" || LANGUAGE == "EN") return;
    echoError("no language '{}'", LANGUAGE);  // no picture has texts in that language
    LANGUAGE = "CN";
}

void setDefaults() {
    DEBUG = 0;
    EDITOR = DEBUG_FPS = DEBUG_MEM = false;
    CONFIG_SCREEN_WIDTH = 960;
    CONFIG_SCREEN_HEIGHT = 640;
    CONFIG_SCREEN_AUTOSCALE = "EXACT_FIT";
    CONFIG_RESOURCE_SIZE = {};
    LANGUAGE = "CN";
    FONT_NAME = FONT_NAME_CN = "res/asset/fonts/simhei.ttf";

    OPEN_LOCAL_lOGIN = OPEN_REGISTER = false;
    OPEN_VIP = OPEN_RECHAGE = GAME_GUIDE = RANDOM_NAME = POS_ADJUST = GIVE_PHY = true;
    USE_FACEBOOK_SDK = false;
    INTRANET = 0;

    CHANNEL_ID = PLATFORM_ID = APP_ID = 1;
    CHANNEL_NAME = "Dwex";
    PLATFORM_TYPE.clear();
    APP_KEY.clear();
    ANALYTICS_KEY.clear();
    STORE_PAGE.clear();
}

const bool ready = (setDefaults(), true);  // code that runs before `load` finds the defaults

}  // namespace

void setUserCenter(const std::string& address, const std::string& updates) {
    SERVER_URL = address + "/serverList.action";
    VERSION_URL = address + "/checkSelServer.action";
    CHECK_URL = address + "/channelLogin.action";
    BIND_ACCOUNT_URL = address + "/bindAccount.action";
    LOGIN_URL = address + "/login.action";
    REGISTRATION_URL = address + "/reg.action";
    FAST_REGISTER_URL = address + "/quickReq.action";
    SUBMIT_DATA_URL = address + "/recordDeviceInfo.action";
    IAP_Address = address + "/iosPay.action";
    VIP_LIST = address + "/goodList.action";
    NOTICE_URL = address + "/queryNotice.action";
    INVITATIONLIST_URL = address + "/invitationList.action";
    Error_Record_URL = address + "/deviceError.action";
    VERSION_UPDATA = address + updates;
}

void load(const Value& settings) {
    setDefaults();
    const std::string address = settings["USER_CENTER"].text();
    setUserCenter(address, "/upload/ios");
    apply(settings);
    if (!OPEN_LOCAL_lOGIN) {
        applyChannel(settings["CHANNEL_USER_CENTER"].text(address));
        apply(settings);
    }
    checkLanguage();
}

}  // namespace config
