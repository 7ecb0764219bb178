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

#include <unistd.h>

#include <filesystem>

/// Runs the game and all its servers in one process, for tests and the tour, with a hidden stage, a clock that is
/// turned by hand, and no net. The game's own files lie in a folder that is removed with this object.
///
///     Playground play;
///     localworld::Player& player = play.enterAsVeteran(30, {{"Coin", 50}});
///     SceneM::open<UIBagController>();
class Playground {
public:
    explicit Playground(std::initializer_list<Value::Entry> wishes = {}, const std::string& language = "CN")
        : servers(world, language), settings(servers.settings) {
        settings.set("USER_CENTER", "http://center/UserCenter");
        for (const auto& [name, value] : wishes) settings.set(name, value);
        files::setSearchFolders({".", "build/painted"});
        files::setWritableFolder(folder_);
        // A small stage is drawn fast. The tour, which wants pictures, opens a larger one afterwards.
        stage::open({.title = "playground", .width = 240, .height = 160, .hidden = true});
        hand::begin();
        http::answerInside([this](const std::string& url, const http::Form& form) { return askCenter(url, form); });
        CQVNetModule::Instance().setTransport([this](const std::string& ip, int port) {
            return connectInside(port == 2 ? servers.second : servers.first)(ip, port);
        });
    }
    ~Playground() {
        if (store) game::exit();
        SceneM::giveTouchesBack();  // for the next test
        stage::close();
        http::answerInside({});
        CQVNetModule::Instance().setTransport(connectTcp);
        timing::follow();
        std::filesystem::remove_all(folder_);
    }

    /// Starts the program from the beginning. It can be called again for another start.
    void start() {
        stage::replace(nullptr);  // whoever waits for the first screen must not find that of the start before
        auto side = std::make_unique<Side>(settings);
        store = side.get();
        native::use(std::move(side));
        game::startup(settings);
    }

    using Entries = std::initializer_list<Value::Entry>;

    /// Starts the game and logs a new player in, up to the main city. The entries take the place of his usual ones
    /// before the game hears of him. Gives the player as the game server knows him.
    localworld::Player& enter(Entries entries = {}) {
        return enterAs([](localworld::Player&) {}, entries);
    }
    /// Like enter(), for a player who has reached that team level. Veteran.h tells what he owns.
    localworld::Player& enterAsVeteran(int level, Entries entries = {}) {
        return enterAs([level](localworld::Player& player) { makeVeteran(player, level); }, entries);
    }
    /// Like enter(), for a player whom the function has changed.
    localworld::Player& enterAs(const std::function<void(localworld::Player&)>& change, Entries entries = {}) {
        world.welcome = [change, all = Value::object(entries)](localworld::Player& player) {
            change(player);
            for (const auto& [name, value] : all.entries()) player.set(name, value);
        };
        start();
        if (!atLogIn() || !hand::tap("loginLoginBtn") || !inGame()) throw std::runtime_error("no way into the game");
        return world.players.rbegin()->second;
    }
    static bool atLogIn() {
        return hand::waitFor([] { return hand::see("UILogin") && !LoginCycle::isOngoing(); });
    }
    static bool inGame() {
        return hand::waitFor([] {
            return game::LoadComplete && !LoginCycle::isOngoing() && !SceneM::isNetLayerOpen() && touches::enabled();
        });
    }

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
    /// Called with every request to the user centre: the last word of its address, and its fields.
    std::function<void(const std::string& endpoint, const Value& param)> watch;

private:
    std::optional<http::Reply> askCenter(const std::string& url, const http::Form& form) {
        if (center == Center::SaysNothing) return {};
        if (center == Center::CantBeReached) return http::Reply{7, 0, {}};
        if (center == Center::SaysNonsense) return http::Reply{0, 200, "<html>"};
        const std::string path = url.substr(url.find('/', std::string("http://").size()));
        if (watch && !form.empty())
            watch(path.substr(path.rfind('/') + 1), Value::parse(form.front().second).value_or(Value()));
        localworld::HttpRequest request{form.empty() ? "GET" : "POST", path, {form.begin(), form.end()}};
        const localworld::HttpReply reply = servers.center.answer(request);
        return http::Reply{0, reply.status, reply.body};
    }

    const std::string folder_ =
        (std::filesystem::temp_directory_path() / ("herogame" + std::to_string(getpid()))).string();
};
