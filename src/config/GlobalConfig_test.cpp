#include "config/GlobalConfig.h"

#include "base/Value.h"
#include "config/ChannelConfig.h"

#include <gtest/gtest.h>

TEST(GlobalConfig, SettingsWinOverTheChannelAndTheChannelOverDefaults) {
    const struct {
        const char* settings;
        int channel;
        std::string name, updates;
        int model;
    } cases[] = {
        {R"({})", 6, "185", "http://u/upload/", config::StoreButton},
        {R"({"CHANNEL_ID": 2001})", 2001, "185", "http://u/upload/", config::StoreButton},
        {R"({"CHANNEL_ID": 1001})", 1001, "185", "http://u/upload/", config::FacebookAndGuest},
        {R"({"OPEN_LOCAL_lOGIN": true})", 1, "Dwex", "http://u/upload/ios", config::OwnAccounts},
        {R"({"OPEN_LOCAL_lOGIN": "1", "CHANNEL_ID": "1001"})", 1001, "Dwex", "http://u/upload/ios",
         config::OwnAccounts},
        {R"({"CHANNEL_USER_CENTER": "http://c"})", 6, "185", "http://c/upload/", config::StoreButton},
    };
    for (const auto& one : cases) {
        config::load(Value::parse(one.settings)->set("USER_CENTER", "http://u"));
        EXPECT_EQ(config::CHANNEL_ID, one.channel) << one.settings;
        EXPECT_EQ(config::CHANNEL_NAME, one.name) << one.settings;
        EXPECT_EQ(config::VERSION_UPDATA, one.updates) << one.settings;
        EXPECT_EQ(config::getLoginModel(), one.model) << one.settings;
    }
    for (const auto& [wish, language] : {std::pair{"en", "EN"}, {"DE", "CN"}}) {
        config::load({{"LANGUAGE", wish}});
        EXPECT_EQ(config::LANGUAGE, language);
    }
    config::load({});
}
