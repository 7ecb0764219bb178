#pragma once

#include "base/Countdown.h"
#include "base/Value.h"
#include "engine/Geometry.h"

#include <map>
#include <optional>
#include <string>

// The server marks a feature as new, or takes the mark back. `GameM` posts the event of that feature.
struct OnTipNtf {
    bool show = false;
};
struct OnTipNtfEmail : OnTipNtf {};
struct OnTipNtfDrawHero : OnTipNtf {};
struct OnTipNtfActivity : OnTipNtf {};
struct OnTipNtfSign : OnTipNtf {};
struct OnTipNtfEmbattle : OnTipNtf {};
struct OnTipNtfSoulTree : OnTipNtf {};
struct OnTipNtfTask : OnTipNtf {};
struct OnTipNtfRune : OnTipNtf {};
struct OnFirstRecharge : OnTipNtf {};

/// The player's state was loaded anew after a lost connection: all red dots are to be drawn again.
struct UpdateMainTip {};
/// A building of the main city has opened. Without an id, `GameM` knows which one.
struct UnlockBuilding {
    int buildingID = 0;
    bool playAni = false;
};

/// What many screens share from one log-in to the next: the way back through the screens, the red dots that the server
/// has set, and the bonuses that run.
namespace GameM {

void init();
void cleanup();
/// From now on the server's news of red dots and bonuses are heard. The main city calls it when it is first shown.
void InitGlobalMsg();
bool isInit();
/// After a reconnection inside the game, the next loaded state posts UpdateMainTip.
void setAgain(bool reconnected);

// The way back: each screen that leads to another one leaves its menu id and its state here

struct Visited {
    std::string key;     // a menu id
    Value value;         // what the screen needs to look as it did
    std::string opened;  // the feature that leads back here; none when the main city does, as after a fight
};
/// Changes nothing when that menu id waits already for the same feature. The older state stays.
void pushScene(const std::string& menuId, Value state = {}, const std::string& opened = {});
/// Gives where that feature leads back to, or nothing when the player came to it in another way. The feature closes, so
/// everything that waited for it ends.
std::optional<Visited> popScene(const std::string& opened = {});
void ClearAllScene();
int getSceneStackNum();

// Red dots

enum Tip { Email = 1, DrawHero, Activity, Sign, Embattle, SoulTree, Task, Rune, FirstRecharge };
/// Whether the server has marked that feature.
bool getIsTipsInfo(Tip tip);
/// Forgets all marks, so that each is told again.
void cleanTipList();

/// A bonus that helps the player for a while, or for a number of uses.
struct Bonus {
    bool TimeFlag = false;  // it runs out with the time, and not with its uses
    Countdown RestTime{};
    int UseNum = 0, NumLimit = 0;
    int GoodID = 0;
};
/// The bonuses that the player has, by their types.
const std::map<int, Bonus>& PlusLst();

/// The building that the main city unlocks when it is shown next. 0 stands for none.
const ::UnlockBuilding& getUnlockBuilding();
void setUnlockBuilding(int buildingId, bool playAni);

// What this build of the game offers
bool isUsedVip();
bool isRandomName();
/// Whether longer, translated texts need other places.
bool isPosAdjust();
/// Whether friends can give each other stamina.
bool isGivePhy();
/// Whether the player is asked to tell his friends elsewhere of the game.
bool useFaceBookSDK();

}  // namespace GameM
