#pragma once

#include "base/Value.h"
#include "framework/SceneM.h"

#include <functional>
#include <string>
#include <type_traits>

/// Asks for a feature by its menu id: `postEvent(Menu{MenuM::eMenu_Bag})`.
struct Menu {
    std::string name;
};

/// A feature's window has closed, in which the player may have used or gained something.
struct ExitGUI {};

/// A screen needs the place in which the player's frame stands, or gives it back.
struct CloseRoleFrame {};
struct ShowRoleFrame {};

/// Opens every feature of the game by its menu id, and remembers the way back. It knows no screen: `startup/Rooms.cpp`
/// has a line for each menu id that opens something.
namespace MenuM {

// The ids of the city's buildings stand in the column `Name_EN` of the table `buildopenprop`, too.
inline constexpr const char* eMenu_Bag = "Bag";
inline constexpr const char* eMenu_Emb = "Embattle";
inline constexpr const char* eMenu_Soc = "Sociality";
inline constexpr const char* eMenu_Role = "Role";
inline constexpr const char* eMenu_Pub = "Bar";
inline constexpr const char* eMenu_Shop = "Shop";
inline constexpr const char* eMenu_Smi = "Smithy";
inline constexpr const char* eMenu_YGod = "Soul";
inline constexpr const char* eMenu_Arena = "Stadium";
inline constexpr const char* eMenu_Battle = "Trip";
inline constexpr const char* eMenu_Tower = "Tower";
inline constexpr const char* eMenu_Task = "Task";
inline constexpr const char* eMenu_THead = "TeamHead";
inline constexpr const char* eMenu_GSet = "GameSet";
inline constexpr const char* eMenu_DHero = "DrawHero";
inline constexpr const char* eMenu_Boss = "Boss";
inline constexpr const char* eMenu_Rune = "Rune";
// The arena's shop is no building: only the arena leads there.
inline constexpr const char* eMenu_ArenaShop = "ArenaShop";
// Tables use these as well. The purchases lead to no place that one could come back to.
inline constexpr const char* eMenu_Gcharge = "Gcharge";
inline constexpr const char* eMenu_Ccharge = "Ccharge";
inline constexpr const char* eMenu_NONE = "None";
inline constexpr const char* eMenu_Get = "Get";

void init();
void cleanup();

/// Opens a feature, and says whether it did. What doesn't open yet tells the player so. A feature that lies under
/// others opens anew, in front of them.
bool clickMenu(const std::string& menuId, const Value& params = {});
/// Opens a feature from a screen that the player will come back to. `oldState` is given to that screen then. The caller
/// closes its own screen. False when nothing opened: the player stays where he is.
bool gotoMenu(const std::string& menuId, Value oldState = {}, const Value& params = {});
/// Opens the screen from which `gotoMenu` has led to the screen of that name, which has just closed. Does nothing when
/// the player came there in another way.
void goBack(const std::string& screen);
/// Shows the developers' stage of figures. No button leads there.
void clickEditor();
/// Opens the purchase of diamonds, or of coins.
void buyMasory();
void buyCoin();

/// Opens a feature. False when nothing opened.
using Opener = std::function<bool(const Value& params)>;
void setOpener(const std::string& menuId, Opener opener);
/// Says which screen a feature shows, so that `goBack` knows it.
void nameScreen(const std::string& menuId, const std::string& screen);
/// For a feature whose screen opens in a way of its own.
template <class T>
void setScreen(const std::string& menuId, Opener opener) {
    setOpener(menuId, std::move(opener));
    nameScreen(menuId, T::kScreen.name);
}
/// For a feature that is one screen: `MenuM::setScreen<UIBagController>(MenuM::eMenu_Bag)`. A controller that can take
/// parameters gets them.
template <class T>
void setScreen(const std::string& menuId) {
    setScreen<T>(menuId, [](const Value& params) {
        if constexpr (std::is_constructible_v<T, const Value&>)
            return SceneM::open<T>(params) != nullptr;
        else
            return SceneM::open<T>() != nullptr;
    });
}

}  // namespace MenuM
