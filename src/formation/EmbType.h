#pragma once

/// The line-ups of a player. Each has its own heroes and runes.
enum class EmbType { None, Normal, Tower, SoulTree };

/// The numbers of the requests about one line-up.
struct EmbRequests {
    int open, save, runeEdit, runeLoad;
};
const EmbRequests& requestsOf(EmbType type);
