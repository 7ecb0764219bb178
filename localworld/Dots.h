#pragma once

#include "localworld/Player.h"

namespace localworld {

/// The red dots of the city, by the numbers that clients use.
enum class Dot { Mail = 1, Draws, Activities, SignIn, LineUp, SoulTree, Tasks, Runes, FirstTopUp };

/// Says for a feature whether something of it waits for the player. He is told of each change by itself:
///
///     DOT(Dot::Tasks, canClaimTask) { return ...; }
///
/// Several may stand behind one dot, which shines while any of them has something.
using Waits = bool (*)(Player& player);
int addDot(Dot dot, Waits waits);
#define DOT(dot, name)                               \
    static bool name(Player& player);                \
    static const int dot_##name = addDot(dot, name); \
    static bool name([[maybe_unused]] Player& player)

/// Lets the player be told of all dots again, because his client doesn't know them any more.
void forgetDots(Player& player);

}  // namespace localworld
