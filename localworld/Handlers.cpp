#include "localworld/Handlers.h"

#include "base/Clock.h"

#include <unordered_map>

namespace localworld {

namespace {

std::unordered_map<int, Handler>& handlers() {
    static std::unordered_map<int, Handler> all;
    return all;
}

struct Every {
    double seconds;
    Round round;
};

std::vector<Every>& rounds() {
    static std::vector<Every> all;
    return all;
}

std::vector<Sequel>& sequels() {
    static std::vector<Sequel> all;
    return all;
}

}  // namespace

Value refusal(int errorCode) {
    return {{"ErrCode", errorCode}};
}

Handler findHandler(int requestId) {
    auto found = handlers().find(requestId);
    return found == handlers().end() ? nullptr : found->second;
}

int addHandler(int requestId, Handler handler) {
    handlers()[requestId] = handler;
    return requestId;
}

int addSequel(Sequel sequel) {
    sequels().push_back(sequel);
    return static_cast<int>(sequels().size());
}

void goOnAfter(const Request& request, Player& player) {
    for (const Sequel sequel : sequels()) sequel(request, player);
}

int addRound(double seconds, Round round) {
    rounds().push_back({seconds, round});
    return static_cast<int>(rounds().size());
}

void goRounds(World& world) {
    const double now = timing::now();
    for (std::size_t i = 0; i < rounds().size(); ++i) {
        const Every& every = rounds()[i];
        if (world.rounds_.size() == i) world.rounds_.push_back(now + every.seconds);
        if (world.rounds_[i] > now) continue;
        world.rounds_[i] = now + every.seconds;
        world.change([&] { every.round(world); });
    }
}

}  // namespace localworld
