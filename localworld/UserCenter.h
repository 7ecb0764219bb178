#pragma once

#include "localworld/HttpDoor.h"
#include "localworld/World.h"

#include <map>
#include <optional>
#include <string>

namespace localworld {

/// The service beside the game servers: lists them, knows the newest version, signs accounts in and up, and believes
/// the store only when the store has vouched. Every request that must be signed is checked.
class UserCenter {
public:
    struct Keys {
        std::string app, store;  // shared with the game, and with the store
    };
    UserCenter(World& world, Keys keys) : world_(world), keys_(std::move(keys)) {}

    /// Addresses begin with "/UserCenter/".
    HttpReply answer(const HttpRequest& request);

    struct Update {
        std::string version;
        std::string folder;   // holds `res/`; its files are what the game downloads
        std::string package;  // or a web page, where the player gets it himself
        bool forced = false;
    };
    std::optional<Update> update;  // offered to every other version
    /// While it says something, nobody gets past the version check.
    std::string maintenance;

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
    Value takeError(const Value& param);

    HttpReply download(const std::string& path);
    Value listFiles() const;
    bool knowsDevice(const std::string& id) const;
    std::string nameOfStoreUser(const std::string& userId) const;
    void setStoreUser(const std::string& userId, const std::string& name);

    World& world_;
    const Keys keys_;
    std::map<std::string, std::string> tokens_;  // of those whom the store vouched for, by name
};

}  // namespace localworld
