#include "menu/MenuM.h"
#include "tests/Playground.h"
#include "uikit/InfoPanels.h"

#include <gtest/gtest.h>

namespace {

constexpr int kAbsent = 7;  // a hero who hasn't come to the tavern

/// A way from one screen into another.
struct Jump {
    const char *menu, *screen;  // where it begins
    std::function<void()> deed;
    const char* target;  // the screen that it leads to
};

std::function<void()> taps(std::vector<std::string> widgets) {
    return [widgets = std::move(widgets)] {
        for (const std::string& widget : widgets) {
            EXPECT_TRUE(hand::waitFor([&] { return hand::shows(widget); })) << widget;
            EXPECT_TRUE(hand::tap(widget)) << widget;
            hand::wait(0.5);
        }
    };
}

/// What the buttons "Where to find" do in several windows.
void lookForThing() {
    NotificationCenter::postEvent(OnJumpToInstance{.nType = 2});
}

/// Turns the tavern's guests until it is the turn of one who is won at the altar.
void askGuest() {
    for (int guest = 0; guest < 40 && !hand::shows("Btn_SoulOk"); ++guest) {
        hand::drag({100, 300}, {700, 300});
        hand::wait(1);
    }
    EXPECT_TRUE(hand::tap("Btn_SoulOk"));
}

const Jump kJumps[] = {
    {MenuM::eMenu_Role, "UIRole", taps({"Btn_Pub"}), "UIDrawHero"},
    {MenuM::eMenu_Role, "UIRole", taps({"Btn_Emb"}), "UIEmbattle"},
    {MenuM::eMenu_Role, "UIRole", taps({"Btn_Copy"}), "UIStrongholdMap"},
    {MenuM::eMenu_Role, "UIRole", lookForThing, "UIStrongholdMap"},
    {MenuM::eMenu_Smi, "uiSmithy", lookForThing, "UIStrongholdMap"},
    {MenuM::eMenu_Pub, "UIPub", askGuest, "UIDrawHero"},
    {MenuM::eMenu_YGod, "UIYGod", taps({"Button_Adjust"}), "UIEmbattle"},
    {MenuM::eMenu_Arena, "uiArena", taps({"Btn_Log"}), "uiArenaShop"},
};

bool goBack(const std::string& screen) {
    const bool left = hand::tap(screen + "/BackBtn") && hand::waitFor([&] { return !SceneM::isOpen(screen); });
    hand::wait(0.5);
    return left;
}

}  // namespace

TEST(Jumps, EachLeadsBackToItsBeginningAndNoOtherScreenDoes) {
    Playground play;
    localworld::Player& player = play.enterAsVeteran(42);
    player.heroes.erase(kAbsent);
    player.set("Stars", Value::object({}));
    for (const Jump& jump : kJumps) {
        SCOPED_TRACE(std::string(jump.screen) + " to " + jump.target);
        ASSERT_TRUE(MenuM::clickMenu(jump.menu));
        hand::wait(1);
        jump.deed();
        ASSERT_TRUE(hand::waitFor([&] { return SceneM::isOpen(jump.target); }));
        hand::wait(0.5);
        EXPECT_FALSE(SceneM::isOpen(jump.screen));

        const std::string menu = std::string(jump.target) + "/ImageView_Menu";
        if (hand::see(menu)) {
            taps({menu, std::string(jump.target) + "/" + MenuM::eMenu_Soc})();
            ASSERT_TRUE(goBack("UIFriend"));
            EXPECT_TRUE(SceneM::isOpen(jump.target));
            EXPECT_FALSE(SceneM::isOpen(jump.screen)) << "the friends weren't reached from there";
        }

        ASSERT_TRUE(goBack(jump.target));
        EXPECT_TRUE(SceneM::isOpen(jump.screen));
        ASSERT_TRUE(goBack(jump.screen));
        EXPECT_FALSE(SceneM::isOpen(jump.target));
        EXPECT_FALSE(SceneM::isOpen(jump.screen));
    }
}
