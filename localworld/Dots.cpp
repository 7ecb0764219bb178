#include "localworld/Dots.h"

#include "localworld/Daily.h"
#include "localworld/Handlers.h"

#include <algorithm>

namespace localworld {

namespace {

const char* const kTold = "Dots";  // the player's entry: what his client shows, by the dots' numbers

std::map<Dot, std::vector<Waits>>& dots() {
    static std::map<Dot, std::vector<Waits>> all;
    return all;
}

enum class Which { All, OnlyNew };

void tellChanges(Player& player, Which which) {
    for (const auto& [dot, waits] : dots()) {
        const std::string number = std::to_string(static_cast<int>(dot));
        const Value shown(std::ranges::any_of(waits, [&](Waits one) { return one(player); }));
        if (player[kTold][number] == shown || (which == Which::OnlyNew && !shown.truth())) continue;
        player.set(kTold, Value(player[kTold]).set(number, shown));
        player.tell(msgid_P_GS_TIP_NTF, {{"ErrCode", 0}, {"TypeVec", dot}, {"ShowFlag", shown.truth() ? 0 : 1}});
    }
}

/// Whether the player's dots are looked at for the first time since midnight.
bool beginsDay(Player& player) {
    constexpr Daily kLooked{"DotsLooked"};
    if (kLooked.count(player) > 0) return false;
    kLooked.add(player);
    return true;
}

/// Clients ask for an open list of tasks anew when its dot changes. After a claim they have the whole list already.
AFTERWARDS(tellDots) {
    if (beginsDay(player) || request.id != msgid_P_RCV_TASK_ENC_REQ) tellChanges(player, Which::All);
}

/// Tells players which dots have appeared by themselves. Dots that have gone are only told at midnight or after a
/// request: a client asks for an open list of tasks anew when its dot changes, and after the last claim it has that
/// list already.
EVERY(30, lookAtTheClock) {
    for (Player* player : world.present()) tellChanges(*player, beginsDay(*player) ? Which::All : Which::OnlyNew);
}

}  // namespace

int addDot(Dot dot, Waits waits) {
    dots()[dot].push_back(waits);
    return static_cast<int>(dot);
}

void forgetDots(Player& player) {
    player.set(kTold, Value::object({}));
}

}  // namespace localworld
