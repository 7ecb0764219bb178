#include "framework/functions.h"

#include "base/Log.h"
#include "config/GlobalConfig.h"
#include "framework/ccs.h"
#include "messages/CliPrompt.h"

#include <gtest/gtest.h>

TEST(Functions, TellTime) {
    EXPECT_EQ(formatTime_M_S(59.9), "00:59");
    EXPECT_EQ(formatTime_M_S(3600), "60:00");
    EXPECT_EQ(formatTime_H_M_S(3661), "01:01:01");
    EXPECT_EQ(formatTime_H_M_S(360000), "100:00:00");
}

TEST(Functions, FindTextsAndPicturesOfTheLanguage) {
    const std::string before = std::exchange(config::LANGUAGE, "CN");
    EXPECT_EQ(getTips("no such text"), "no such text");
    EXPECT_EQ(getLanguagePath("a_cn.png"), "a_cn.png");
    EXPECT_EQ(getTips(987654), getTips("error_code") + "：987654");

    config::LANGUAGE = "EN";
    const int errors = logs::errorCount();
    EXPECT_EQ(getLanguagePath("missing_cn.png"), "res/asset/common/textures/comm_chipicon.png");
    EXPECT_EQ(logs::errorCount(), errors + 1);
    EXPECT_EQ(ccs::imageText("missing_cn.png")->size(), Size()) << "a picture with text has no stand-in";
    EXPECT_THROW(getLanguagePath("no language.png"), std::invalid_argument);
    EXPECT_THROW(getLanguagePath("a_cn.png_cn.png"), std::invalid_argument);
    config::LANGUAGE = before;
}

TEST(Functions, StripOnlyTheLastExtension) {
    EXPECT_EQ(stripExtension("hero.role.xml"), "hero.role");
    EXPECT_EQ(stripExtension(".xml"), ".xml");
    EXPECT_EQ(stripExtension("v1.2 beta"), "v1.2 beta");
}
