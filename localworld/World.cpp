#include "localworld/World.h"

#include "base/Files.h"
#include "base/Log.h"

#include <filesystem>
#include <stdexcept>

namespace localworld {

namespace {

constexpr int kFirstPlayer = 100001;

bool isId(const std::string& text) {
    const int id = Value(text).integer();
    return id > 0 && std::to_string(id) == text;
}

bool isPlayer(const Value::Entry& entry) {
    const Value& data = entry.second["data"];
    return isId(entry.first) && entry.second["account"].isNumber() && (data.isObject() || data.isNothing());
}

bool isAccount(const Value::Entry& entry) {
    return isId(entry.first) && entry.second["name"].isText();
}

bool hold(const Value& object, bool (*isRight)(const Value::Entry&)) {
    return object.isObject() && std::ranges::all_of(object.entries(), isRight);
}

/// Says whether the content of a file has the shape that save() writes.
bool isState(const Value& state) {
    const Value &accounts = state["accounts"], &shared = state["shared"];
    return hold(state["players"], isPlayer) && (accounts.isNothing() || hold(accounts, isAccount)) &&
           (shared.isNothing() || shared.isObject());
}

}  // namespace

World::World(std::string file) : file_(file.empty() ? file : std::filesystem::absolute(file).string()) {
    read();
}

World::~World() = default;

void World::read() {
    if (!std::filesystem::exists(file_)) return;
    const std::optional<Value> state = Value::parse(files::read(file_).value_or(""));
    if (!state || !isState(*state)) return setAside();
    accounts.data_ = accounts.saved_ = (*state)["accounts"];
    shared_ = savedShared_ = (*state)["shared"];
    for (auto& [id, kept] : (*state)["players"].entries()) {
        const int number = Value(id).integer();
        Player& player = players.try_emplace(number, number, kept["account"].integer()).first->second;
        player.data_ = kept["data"];
        static_cast<Belongings&>(player) = toBelongings(kept["belongings"]);
        player.saved_ = {player.data_, player};
    }
}

/// Renames a file that can't be understood, or a folder in its place, so that somebody can mend it and save() doesn't
/// overwrite it.
void World::setAside() const {
    std::string kept = file_ + ".broken";
    for (int number = 2; std::filesystem::exists(kept); ++number) kept = fmt::format("{}.broken{}", file_, number);
    std::filesystem::rename(file_, kept);
    echoError("{} can't be read; it is kept as {}", file_, kept);
}

Player& World::addPlayer(int account) {
    const int id = players.empty() ? kFirstPlayer : players.rbegin()->first + 1;
    return players.try_emplace(id, id, account).first->second;
}

std::vector<Player*> World::present() {
    std::vector<Player*> here;
    for (auto& [id, player] : players)
        if (player.isPresent()) here.push_back(&player);
    return here;
}

void World::setShared(std::string_view entry, Value value) {
    shared_.set(entry, std::move(value));
    sharedChanged_ = true;
}

Value World::state() const {
    Value::Entries kept;
    for (auto& [id, player] : players)
        kept.emplace_back(
            std::to_string(id),
            Value::object({{"account", player.account}, {"data", player.data_}, {"belongings", toValue(player)}}));
    return {{"accounts", accounts.data_}, {"shared", shared_}, {"players", Value::object(std::move(kept))}};
}

void World::save() {
    std::vector<Player*> changed;
    for (auto& [id, player] : players)
        if (!player.isSaved()) changed.push_back(&player);
    if (changed.empty() && !sharedChanged_ && !accounts.changed_) return;
    if (!file_.empty() && !files::writePrivate(file_, state().json())) throw std::runtime_error("can't write " + file_);
    for (Player* player : changed) {
        player->saved_ = {player->data_, *player};
        player->changed_ = false;
    }
    savedShared_ = shared_;
    accounts.saved_ = accounts.data_;
    sharedChanged_ = accounts.changed_ = false;
}

void World::takeBack() {
    std::erase_if(players, [](const auto& entry) { return !entry.second.saved_; });
    for (auto& [id, player] : players) {
        player.data_ = player.saved_->data;
        static_cast<Belongings&>(player) = player.saved_->belongings;
        player.changed_ = false;
        player.news_.clear();
    }
    shared_ = savedShared_;
    accounts.data_ = accounts.saved_;
    sharedChanged_ = accounts.changed_ = false;
}

void World::change(const std::function<void()>& deed) {
    save();  // so that only what the function changes is taken back
    try {
        deed();
        save();
    } catch (...) {
        takeBack();
        throw;
    }
}

}  // namespace localworld
