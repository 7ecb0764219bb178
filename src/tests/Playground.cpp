#include "tests/Playground.h"

#include "engine/Png.h"
#include "engine/Touch.h"
#include "localworld/Names.h"

#include <unistd.h>

#include <filesystem>

namespace {

constexpr timing::Date kMorning{2026, 5, 6, 10, 0, 0};

}  // namespace

Playground::Playground(std::initializer_list<Value::Entry> wishes, const std::string& language)
    : servers(world, language),
      settings(servers.settings),
      folder_((std::filesystem::temp_directory_path() / ("herogame" + std::to_string(getpid()))).string()) {
    settings.set("USER_CENTER", "http://center/UserCenter");
    settings.set("GAME_GUIDE", false);
    for (const auto& [name, value] : wishes) settings.set(name, value);
    files::setSearchFolders({".", "build/painted"});
    files::setWritableFolder(folder_);
    world.welcome = [this](localworld::Player& player) { name(player); };
    timing::stopAt(kMorning);
    Png::leavePixels(!readsAllPictures);
    // A small stage is drawn fast. The tour, which wants pictures, opens a larger one afterwards.
    stage::open({.title = "playground", .width = 240, .height = 160, .hidden = true});
    hand::begin();
    http::answerInside([this](const std::string& url, const http::Form& form) { return askCenter(url, form); });
    CQVNetModule::Instance().setTransport([this](const std::string& ip, int port) {
        return connectInside(port == 2 ? servers.second : servers.first)(ip, port);
    });
}

Playground::~Playground() {
    if (store) {
        hand::wait();  // a scene that is due would open in the next test
        game::exit();
    }
    SceneM::giveTouchesBack();  // for the next test
    stage::close();
    http::answerInside({});
    CQVNetModule::Instance().setTransport(connectTcp);
    timing::follow();
    Png::leavePixels(false);
    std::filesystem::remove_all(folder_);
}

void Playground::start() {
    stage::replace(nullptr);  // whoever waits for the first screen must not find that of the start before
    auto side = std::make_unique<Side>(settings);
    store = side.get();
    native::use(std::move(side));
    game::startup(settings);
}

localworld::Player& Playground::enter(Entries entries) {
    return enterAs([](localworld::Player&) {}, entries);
}

localworld::Player& Playground::enterAsVeteran(int level, Entries entries) {
    return enterAs([level](localworld::Player& player) { makeVeteran(player, level); }, entries);
}

localworld::Player& Playground::enterAs(const std::function<void(localworld::Player&)>& change, Entries entries) {
    world.welcome = [this, change, all = Value::object(entries)](localworld::Player& player) {
        name(player);
        change(player);
        for (const auto& [name, value] : all.entries()) player.set(name, value);
    };
    start();
    if (!atLogIn() || !hand::tap("loginLoginBtn") || !inGame()) throw std::runtime_error("no way into the game");
    return world.players.rbegin()->second;
}

bool Playground::loseAnswerTo(std::string_view widget) {
    bool tapped = false;
    return loseAnswerTo([&] { tapped = hand::tap(widget); }) && tapped;
}

bool Playground::loseAnswerTo(const std::function<void()>& deed) {
    servers.first.faults.drop = true;
    deed();
    hand::wait(0.7);
    servers.first.faults.drop = false;
    servers.first.cutAll();
    hand::wait(3);
    const bool back = hand::waitFor([] { return touches::enabled() && !SceneM::isNetLayerOpen(); });
    hand::wait(1.6);  // the player looks at what has changed
    return back;
}

bool Playground::giveUpWaiting() {
    return hand::waitFor([] { return hand::shows("SystemDlg/OkBtn"); }, 16) && hand::tap("SystemDlg/OkBtn") && inGame();
}

localworld::Player& Playground::enterAsNewcomer() {
    world.welcome = {};
    start();
    const auto story = [] { return hand::see("UIGGWordByWord") != nullptr; };
    if (!atLogIn() || !hand::tap("loginLoginBtn") || !hand::waitFor(story)) throw std::runtime_error("no story");
    hand::tap(Vec2{480, 320});
    if (!inGame()) throw std::runtime_error("no way into the game");
    return world.players.rbegin()->second;
}

void Playground::name(localworld::Player& player) const {
    player.set("DispName", localworld::freeName(world));
}

bool Playground::atLogIn() {
    return hand::waitFor([] { return hand::see("UILogin") && !LoginCycle::isOngoing(); });
}

bool Playground::inGame() {
    return hand::waitFor([] {
        return game::LoadComplete && !LoginCycle::isOngoing() && !SceneM::isNetLayerOpen() && touches::enabled();
    });
}

std::optional<http::Reply> Playground::askCenter(const std::string& url, const http::Form& form) {
    const std::string path = url.substr(url.find('/', std::string("http://").size()));
    if (watch && !form.empty())
        watch(path.substr(path.rfind('/') + 1), Value::parse(form.front().second).value_or(Value()));
    if (center == Center::SaysNothing) return {};
    if (center == Center::CantBeReached) return http::Reply{7, 0, {}};
    if (center == Center::SaysNonsense) return http::Reply{0, 200, "<html>"};
    localworld::HttpRequest request{form.empty() ? "GET" : "POST", path, {form.begin(), form.end()}};
    const localworld::HttpReply reply = servers.center.answer(request);
    return http::Reply{0, reply.status, reply.body};
}
