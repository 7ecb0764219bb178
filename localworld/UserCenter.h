#pragma once

#include "localworld/HttpRequest.h"
#include "localworld/World.h"

#include <map>
#include <optional>
#include <string>

namespace localworld {

/// The service beside the game servers. It lists them, offers updates, and signs accounts up and in. It checks every
/// signature, and lets customers of the store in only with the store's own token.
class UserCenter {
public:
    struct Keys {
        std::string app, store;  // the secrets that it shares with the game and with the store
    };
    UserCenter(World& world, Keys keys) : world_(world), keys_(std::move(keys)) {}

    /// Answers a request whose path begins with "/UserCenter/".
    HttpReply answer(const HttpRequest& request);

    struct Update {
        std::string version;
        std::string folder;   // the game downloads the files of its `res/`
        std::string package;  // or the web page where the player gets the update himself
        bool forced = false;
    };
    std::optional<Update> update;  // offered to every game of another version
    /// A text here stops every player at the version check, and is shown to him.
    std::string maintenance;
    /// The lines of a notice, which each player sees once after his log-in.
    std::string announcement;

private:
    struct Endpoint;
    static const std::map<std::string, Endpoint>& endpoints();

    Value listServers(const Value& param);
    Value checkVersion(const Value& param);
    Value checkStoreUser(const Value& param);
    Value bindGuest(const Value& param);
    Value logIn(const Value& param);
    Value signUp(const Value& param);
    Value makeGuest(const Value& param);
    Value rememberDevice(const Value& param);
    Value tellNotice(const Value& param);
    Value listInvited(const Value& param);
    Value takeError(const Value& param);
    Value listGoods(const Value& param);
    Value checkReceipt(const Value& param);

    HttpReply download(const std::string& path);
    Value listFiles() const;
    bool knowsDevice(const std::string& id) const;
    std::string nameOfStoreUser(const std::string& userId) const;
    void setStoreUser(const std::string& userId, const std::string& name);

    World& world_;
    const Keys keys_;
    std::map<std::string, std::string> tokens_;  // what lets customers of the store in, by their names
    int reports_ = 0;                            // of errors in games
};

}  // namespace localworld
