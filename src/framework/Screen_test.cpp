#include "framework/Screen.h"

#include "base/Files.h"
#include "base/Value.h"
#include "config/GlobalConfig.h"
#include "engine/OnStage.h"

class ScreenTest : public OnStage {};

TEST_F(ScreenTest, FitsTheDesignToTheWindow) {
    struct Case {
        const char* mode;
        int wide, high;
        float width, height;
    };
    for (const Case& one : std::initializer_list<Case>{
             {"EXACT_FIT", 1136, 640, 960, 640},
             {"NO_BORDER", 1200, 640, 960, 512},
             {"FIXED_HEIGHT", 1136, 640, 1136, 640},
             {"fixed_width", 1024, 768, 960, 720},
             {"FIXED_WIDTH_PRIOR", 1024, 768, 853.333f, 640},
             {"FIXED_HEIGHT_PRIOR", 1024, 768, 960, 720},
             {"FIXED_WIDTH_PRIOR", 1920, 1080, 960, 540},
             {"FIXED_HEIGHT_PRIOR", 1920, 1080, 1137.777f, 640},
             {"sideways", 1024, 768, 853.333f, 640},
         }) {
        stage::close();
        stage::open({.width = one.wide, .height = one.high, .hidden = true});
        config::CONFIG_SCREEN_WIDTH = 960;
        config::CONFIG_SCREEN_HEIGHT = 640;
        config::CONFIG_SCREEN_AUTOSCALE = one.mode;
        setUpScreen();
        EXPECT_NEAR(Screen.width, one.width, 0.01) << one.mode;
        EXPECT_NEAR(Screen.height, one.height, 0.01) << one.mode;
        EXPECT_EQ(Screen.cx, Screen.width / 2);
    }
    EXPECT_EQ(newErrors(), 1) << "there is no such mode as sideways";

    setUpScreen([](Size pixels) { config::CONFIG_SCREEN_WIDTH = pixels.width / 2; });
    EXPECT_EQ(Screen.size, (Size{512, 384}));

    const auto folders = files::searchFolders();
    config::CONFIG_SCREEN_AUTOSCALE = "FIXED_WIDTH";
    config::CONFIG_RESOURCE_SIZE = *Value::parse(R"([{"path": "small", "scale": 1}, {"path": "large", "scale": 4}])");
    setUpScreen();
    EXPECT_EQ(files::searchFolders().size(), folders.size() + 1);
    EXPECT_NE(files::searchFolders().back().find("large"), std::string::npos);
    EXPECT_EQ(Screen.size, (Size{512, 384}));
    EXPECT_EQ(Screen.contentScaleFactor, 4) << "that of the pictures";
    files::setSearchFolders(folders);
    config::CONFIG_RESOURCE_SIZE = {};

    config::CONFIG_SCREEN_AUTOSCALE = "EXACT_FIT";
    config::CONFIG_SCREEN_WIDTH = 960;
    config::CONFIG_SCREEN_HEIGHT = 640;
    stage::close();
    stage::open({.hidden = true});
    setUpScreen();
}
