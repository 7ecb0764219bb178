#pragma once

#include "base/Clock.h"
#include "base/Files.h"
#include "engine/Hand.h"
#include "engine/Http.h"
#include "engine/Stage.h"
#include "localworld/Servers.h"
#include "login/LoginCycle.h"
#include "network/CQVNetModule.h"
#include "player/game.h"
#include "startup/Startup.h"
#include "store/DesktopSide.h"

#include <unistd.h>

#include <filesystem>

/// The game and all its servers in one process, for tests and the tour: a hidden stage, a clock turned by hand, no net.
/// What the game remembers lies in a folder that goes with this.
///
///     Playground play;
///     play.enter().set("Coin", 50);
///     SceneM::open<UIBagController>("res/asset/common/atlas/bag/uiBag.json", "UIBagTab");
class Playground {
public:
    explicit Playground(std::initializer_list<Value::Entry> wishes = {}, const std::string& language = "CN")
        : servers(world, language), settings(servers.settings) {
        settings.set("USER_CENTER", "http://center/UserCenter");
        for (const auto& [name, value] : wishes) settings.set(name, value);
        files::setSearchFolders({".", "build/painted"});
        files::setWritableFolder(folder_);
        // Tests draw few pixels, which takes little time. Who wants pictures opens the stage himself.
        stage::open({.title = "playground", .width = 240, .height = 160, .hidden = true});
        hand::begin();
        http::answerInside([this](const std::string& url, const http::Form& form) { return askCenter(url, form); });
        CQVNetModule::Instance().setTransport([this](const std::string& ip, int port) {
            return connectInside(port == 2 ? servers.second : servers.first)(ip, port);
        });
    }
    ~Playground() {
        if (store) game::exit();
        stage::close();
        http::answerInside({});
        CQVNetModule::Instance().setTransport(connectTcp);
        timing::follow();
        std::filesystem::remove_all(folder_);
    }

    /// The program, from the beginning. It may be started again.
    void start() {
        auto side = std::make_unique<Side>(settings);
        store = side.get();
        native::use(std::move(side));
        game::startup(settings);
    }

    /// As a new player into the main city, by the usual way. Gives him as the game server knows him.
    localworld::Player& enter() {
        start();
        if (!atLogIn() || !hand::tap("loginLoginBtn") || !inGame()) throw std::runtime_error("no way into the game");
        return world.players.rbegin()->second;
    }
    static bool atLogIn() {
        return hand::waitFor([] { return hand::see("UILogin") && !LoginCycle::isOngoing(); });
    }
    static bool inGame() {
        return hand::waitFor([] { return game::LoadComplete && !LoginCycle::isOngoing(); });
    }

    /// Stays open when the game ends, and tells.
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
    /// What the game asked of the user centre: the last word of the address, and the fields.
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
