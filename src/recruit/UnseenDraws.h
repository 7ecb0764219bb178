#pragma once

#include "framework/Reply.h"
#include "player/RewardEntry.h"
#include "recruit/DrawMgr.h"

#include <vector>

/// Remembers each draw until the player has seen all of its prizes. Most draws are shown by the altar. But an answer
/// may come after the player has left the altar, or get lost with the connection. Then a window tells him what he has
/// won, as soon as he stands in the city and no guide leads him.
namespace UnseenDraws {

/// Keeps what the same player has drawn before he had to log in again.
void init();
void cleanup();

/// Notes what the player owns. The altar calls this when it opens. The difference tells later what a draw has
/// brought whose answer got lost.
void count();
/// Call this when the server has just been asked for a draw.
void asked(DrawMgr::DrawType type);
/// Call this for each answer. Gives the draw that it answers, which isn't always the last one.
DrawMgr::DrawType answered(const Reply& reply);

/// Remembers the prizes of an answer.
void keep(std::vector<RewardEntry> prizes);
/// Gives the number of the prizes that were remembered last.
int latest();
/// Forgets the prizes of that number, because the player has seen them.
void forget(int number);

}  // namespace UnseenDraws
