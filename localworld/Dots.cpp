#include "localworld/Dots.h"

#include "localworld/Handlers.h"

namespace localworld {

namespace {

const char* const kTold = "Dots";  // the player's entry: what his client shows, by the dots' numbers

std::map<Dot, Waits>& dots() {
    static std::map<Dot, Waits> all;
    return all;
}

void tellChanges(Player& player) {
    for (const auto& [dot, waits] : dots()) {
        const std::string number = std::to_string(static_cast<int>(dot));
        const Value shown(waits(player));
        if (player[kTold][number] == shown) continue;
        player.set(kTold, Value(player[kTold]).set(number, shown));
        player.tell(msgid_P_GS_TIP_NTF, {{"ErrCode", 0}, {"TypeVec", dot}, {"ShowFlag", shown.truth() ? 0 : 1}});
    }
}

/// Clients open their task window anew when its dot changes. After a claim they have the whole list already.
AFTERWARDS(tellDots) {
    if (request.id != msgid_P_RCV_TASK_ENC_REQ) tellChanges(player);
}

/// A new day brings new tasks, whatever the player does.
EVERY(30, lookAtTheClock) {
    for (Player* player : world.present()) tellChanges(*player);
}

}  // namespace

int addDot(Dot dot, Waits waits) {
    dots()[dot] = waits;
    return static_cast<int>(dot);
}

void forgetDots(Player& player) {
    player.set(kTold, Value::object({}));
}

}  // namespace localworld
