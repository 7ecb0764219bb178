#include "localworld/World.h"

#include "base/Files.h"
#include "base/Log.h"

#include <filesystem>
#include <stdexcept>

namespace localworld {

namespace {

constexpr int kFirstPlayer = 100001;

}  // namespace

World::World(std::string file) : file_(file.empty() ? file : std::filesystem::absolute(file).string()) {
    read();
}

void World::read() {
    if (!files::exists(file_)) return;
    const std::optional<Value> state = Value::parse(files::read(file_).value_or(""));
    if (!state) {
        // It was whole when we wrote it, so somebody may want to mend it.
        std::filesystem::rename(file_, file_ + ".broken");
        echoError("{} can't be read; it is kept as {}.broken", file_, file_);
        return;
    }
    accounts.data_ = (*state)["accounts"];
    shared_ = (*state)["shared"];
    for (auto& [id, kept] : (*state)["players"].entries()) {
        const int number = std::stoi(id);
        Player& player = players.try_emplace(number, number, kept["account"].integer()).first->second;
        player.data_ = kept["data"];
    }
}

Player& World::addPlayer(int account) {
    const int id = players.empty() ? kFirstPlayer : players.rbegin()->first + 1;
    Player& player = players.try_emplace(id, id, account).first->second;
    player.changed_ = true;
    return player;
}

void World::setShared(std::string_view entry, Value value) {
    shared_.set(entry, std::move(value));
    sharedChanged_ = true;
}

bool World::changed() {
    bool any = std::exchange(sharedChanged_, false);
    any |= std::exchange(accounts.changed_, false);
    for (auto& [id, player] : players) any |= std::exchange(player.changed_, false);
    return any;
}

void World::save() {
    if (!changed() || file_.empty()) return;
    Value::Entries kept;
    for (auto& [id, player] : players)
        kept.emplace_back(std::to_string(id), Value::object({{"account", player.account}, {"data", player.data_}}));
    const Value state =
        Value::object({{"accounts", accounts.data_}, {"shared", shared_}, {"players", Value::object(std::move(kept))}});
    if (files::writePrivate(file_, state.json())) return;
    sharedChanged_ = true;  // it goes out with the next attempt
    throw std::runtime_error("can't write " + file_);
}

}  // namespace localworld
