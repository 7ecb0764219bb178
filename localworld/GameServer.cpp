#include "localworld/GameServer.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "db/DB.h"
#include "localworld/Buildings.h"
#include "localworld/Entry.h"
#include "localworld/GuideTasks.h"
#include "localworld/Guides.h"
#include "localworld/Handlers.h"
#include "localworld/Pub.h"
#include "messages/Constants.h"

namespace localworld {

namespace {

constexpr int kFirstCaptain = 7;
constexpr int kMostStrangers = 50;

bool isRequest(int messageId) {
    return messageName(messageId).ends_with("_REQ");
}

}  // namespace

GameServer::GameServer(World& world, int zone) : world_(world), zone_(zone) {}

GameServer::~GameServer() = default;

/// Somebody who opens connections without logging in keeps nobody else out: the oldest such connection makes room.
void GameServer::connected(int client, Line line) {
    const auto isStranger = [](const auto& entry) { return entry.second.player == 0; };
    if (std::ranges::count_if(clients_, isStranger) >= kMostStrangers)
        hangUp(std::ranges::find_if(clients_, isStranger)->first);
    clients_[client].line = std::move(line);
}

void GameServer::disconnected(int client) {
    const auto found = clients_.find(client);
    if (found == clients_.end()) return;
    const int player = found->second.player;
    clients_.erase(found);
    noticePresence(player);
}

void GameServer::noticePresence(int player) {
    const auto found = world_.players.find(player);
    if (found != world_.players.end()) found->second.present_ = !clientsOf(player).empty();
}

void GameServer::hangUp(int client) {
    auto found = clients_.find(client);
    if (found == clients_.end()) return;
    const Line line = std::move(found->second.line);
    disconnected(client);
    line.hangUp();
}

void GameServer::cutAll() {
    while (!clients_.empty()) hangUp(clients_.begin()->first);
}

void GameServer::received(int client, std::string_view bytes) {
    auto found = clients_.find(client);
    if (found == clients_.end()) return;
    std::vector<wire::Message> messages;
    const bool sound = found->second.reader.read(bytes, messages);
    for (const wire::Message& message : messages)
        if (clients_.contains(client)) handle(client, message);
    if (!sound) hangUp(client);
}

void GameServer::handle(int client, const wire::Message& message) {
    if (!isRequest(message.id)) return hangUp(client);
    if (message.id == msgid_P_HEARTBEAT_REQ) return say(client, msgid_P_HEARTBEAT_ACK, message.serial, refusal(0));
    const std::optional<Value> request = Value::parse(message.text);
    if (watch) watch(message.id, request.value_or(Value()));
    Value reply = refusal(errcode::param_err);
    const int player = clients_[client].player;
    try {
        if (request && request->isObject()) world_.change([&] { reply = answer(client, message.id, *request); });
    } catch (const std::exception& failure) {
        echoError("{}: {}", messageName(message.id), failure.what());
        reply = refusal(errcode::server_data_err);
        seat(client, player);
    }
    if (!reply.has("ErrCode")) reply.set("ErrCode", 0);
    say(client, message.id + 1, message.serial, reply);
    tellNews();
}

Value GameServer::answer(int client, int requestId, const Value& request) {
    if (const auto instead = world_.answers.find(requestId); instead != world_.answers.end()) return instead->second;
    if (requestId == msgid_P_GET_PLAYER_LST_REQ) return listPlayers(request);
    if (requestId == msgid_P_ENTERGS_REQ) return enter(client, request);
    if (requestId == msgid_P_RECONNECT_REQ) return reconnect(client, request);
    auto player = world_.players.find(clients_[client].player);
    if (player == world_.players.end()) return refusal(errcode::relogin_need);
    if (isClosed(player->second, requestId)) return refusal(errcode::not_unlock_err);
    if (const Handler handler = findHandler(requestId)) {
        Request asked{requestId, request, world_};
        const Value reply = handler(asked, player->second);
        asked.granted = reply["ErrCode"].integer() == 0;
        goOnAfter(asked, player->second);
        return reply;
    }
    if (unanswered_.insert(requestId).second)
        echoInfo("no feature of the local world answers {}", messageName(requestId));
    return refusal(errcode::server_cannot_do);
}

bool GameServer::isSignedOn(const Value& request) const {
    return world_.accounts.isSignedOn(request["UserID"].integer(), request["SID"].text());
}

Value GameServer::listPlayers(const Value& request) const {
    if (!isSignedOn(request)) return refusal(errcode::login_token_err);
    Value players = Value::list();
    for (auto& [id, player] : world_.players)
        if (player.account == request["UserID"].integer() && isHere(player)) players.push({{"PlayerID", id}});
    return {{"PlayerLst", players}};
}

Value GameServer::enter(int client, const Value& request) {
    if (!isSignedOn(request)) return refusal(errcode::login_token_err);
    const int account = request["UserID"].integer();
    if (const int id = request["PlayerID"].integer()) {
        auto player = world_.players.find(id);
        if (player == world_.players.end() || player->second.account != account || !isHere(player->second))
            return refusal(errcode::player_not_exist);
        // Worlds of earlier versions have players without heroes, some who never saw a guide, and other ways to the
        // pub.
        giveFirstHero(player->second);
        passGuides(player->second);
        keepGuests(player->second);
        occupy(client, player->second, true);
        tellGuideTasks(player->second);
        return entryOf(player->second);
    }
    if (static_cast<int>(listPlayers(request)["PlayerLst"].size()) >= G_DEF::PLAYER_NUM_PER_USER)
        return refusal(errcode::player_num_full);
    const int wanted = request["MHero"].integer();
    const int captain = DB::getTable("heroprop")[wanted].isNothing() ? kFirstCaptain : wanted;
    Player& player = createPlayer(world_, account, captain, request["ChannelID"].integer());
    player.set("Zone", zone_);
    occupy(client, player, true);
    tellGuideTasks(player);
    return entryOf(player);
}

Value GameServer::reconnect(int client, const Value& request) {
    auto player = world_.players.find(request["PlayerID"].integer());
    if (player == world_.players.end() || !isHere(player->second) ||
        !world_.accounts.isSignedOn(player->second.account, request["SID"].text()))
        return refusal(errcode::relogin_need);
    occupy(client, player->second, false);
    return refusal(0);
}

void GameServer::occupy(int client, Player& player, bool tellOther) {
    for (int other : clientsOf(player.id)) {
        if (other == client) continue;
        if (tellOther) say(other, msgid_P_KICKOUT_NTF, 0, {{"Reason", G_DEF::SAME_ACCOUNT_LOGIN}});
        hangUp(other);
    }
    seat(client, player.id);
    world_.accounts.setNotes(player.account, Value(world_.accounts.notes(player.account)).set("server", zone_));
}

/// Notes who plays over this connection.
void GameServer::seat(int client, int player) {
    const int before = std::exchange(clients_[client].player, player);
    noticePresence(before);
    noticePresence(player);
}

std::vector<int> GameServer::clientsOf(int player) const {
    std::vector<int> found;
    for (auto& [client, entry] : clients_)
        if (entry.player == player) found.push_back(client);
    return found;
}

void GameServer::tellNews() {
    for (auto& [id, player] : world_.players) {
        if (!isHere(player)) continue;
        const auto news = std::exchange(player.news_, {});
        for (auto& [pushId, message] : news)
            for (int client : clientsOf(id)) say(client, pushId, 0, message);
    }
}

void GameServer::say(int client, int messageId, int serial, const Value& message) {
    std::string bytes = wire::pack(messageId, serial, (faults.lie ? faults.lie(message) : message).json());
    if (faults.drop) return;
    if (faults.delay <= 0) return deliver(client, std::move(bytes));
    delayed_.push_back({timing::now() + faults.delay, client, std::move(bytes)});
}

void GameServer::deliver(int client, std::string bytes) {
    auto found = clients_.find(client);
    if (found == clients_.end()) return;
    if (!std::exchange(faults.cut, false)) return found->second.line.send(std::move(bytes));
    found->second.line.send(bytes.substr(0, bytes.size() / 2));
    hangUp(client);
}

void GameServer::goOn() {
    try {
        goRounds(world_);
    } catch (const std::exception& failure) {
        echoError("what happens every few seconds failed: {}", failure.what());
    }
    tellNews();
}

void GameServer::tick() {
    goOn();
    // Messages arrive in the order in which they were sent, even if the delay has become shorter meanwhile.
    while (!delayed_.empty() && delayed_.front().due <= timing::now()) {
        Delayed next = std::move(delayed_.front());
        delayed_.erase(delayed_.begin());
        deliver(next.client, std::move(next.bytes));
    }
}

}  // namespace localworld
