#pragma once

#include "base/Clock.h"
#include "base/Files.h"
#include "engine/Hand.h"
#include "engine/Http.h"
#include "engine/Stage.h"
#include "framework/SceneM.h"
#include "localworld/Servers.h"
#include "localworld/Veteran.h"
#include "login/LoginCycle.h"
#include "network/CQVNetModule.h"
#include "player/game.h"
#include "startup/Startup.h"
#include "store/DesktopSide.h"

/// Runs the game and all its servers in one process, for tests and the tour, with a hidden stage and no net. The clock
/// is turned by hand and begins on the same morning each time. The game's own files lie in a folder that is removed
/// with this object. New players have a name already, and no guide leads them unless the test wishes for
/// `{"GAME_GUIDE", true}`.
///
///     Playground play;
///     localworld::Player& player = play.enterAsVeteran(30, {{"Coin", 50}});
///     SceneM::open<UIBagController>();
///     play.world.answers[msgid_P_SELLITEM_REQ] = {{"ErrCode", errcode::item_err}};  // whatever the server would say
class Playground {
public:
    explicit Playground(std::initializer_list<Value::Entry> wishes = {}, const std::string& language = "CN");
    ~Playground();

    /// Starts the program from the beginning. It can be called again for another start.
    void start();

    using Entries = std::initializer_list<Value::Entry>;

    /// Starts the game and logs a new player in, up to the main city. The entries take the place of his usual ones
    /// before the game hears of him: `enter({{"Coin", 50}, {"Gold", 7}})` gives him 50 coins and 7 diamonds.
    /// `createPlayer` in `localworld/Entry.cpp` has the other names. Gives the player as the game server knows him.
    /// Called again, it starts the program anew and lets the same player in, as the server remembers him.
    localworld::Player& enter(Entries entries = {});
    /// Like enter(), for a player who has reached that team level. Veteran.h tells what he owns.
    localworld::Player& enterAsVeteran(int level, Entries entries = {});
    /// Like enter(), for a player whom the function has changed.
    localworld::Player& enterAs(const std::function<void(localworld::Player&)>& change, Entries entries = {});
    /// Taps on a widget and loses the server's answer together with the connection. Gives false when the player isn't
    /// taken back into the game.
    bool loseAnswerTo(std::string_view widget);
    bool loseAnswerTo(const std::function<void()>& deed);
    /// Waits until the player is told that the server doesn't answer, and lets him go on from the city.
    static bool giveUpWaiting();
    /// Like enter(), for somebody who has no name yet: he sees the opening story first. With `GAME_GUIDE` the tutorial
    /// leads him on.
    localworld::Player& enterAsNewcomer();
    static bool atLogIn();

    /// Tests look at few pictures, so files are only read for those. Benches, which measure how long loading takes, and
    /// tours, which show what a player sees, set this to true.
    static inline bool readsAllPictures = false;
    static bool inGame();

    /// The native side of a desktop, on which the process goes on after the game has ended.
    class Side : public DesktopSide {
    public:
        using DesktopSide::DesktopSide;
        void exitGame() override { left = true; }
        bool left = false;
    };

    localworld::World world;
    localworld::Servers servers;
    Value settings;
    Side* store = nullptr;

    enum class Center { Answers, CantBeReached, SaysNothing, SaysNonsense } center = Center::Answers;
    /// Called before every request to the user centre is answered: the last word of its address, and its fields.
    std::function<void(const std::string& endpoint, const Value& param)> watch;

private:
    void name(localworld::Player& player) const;
    std::optional<http::Reply> askCenter(const std::string& url, const http::Form& form);

    const std::string folder_;
};
