#pragma once

#include "db/DB.h"
#include "localworld/Player.h"

/// Gives a player so many kinds of things, some of each kind of goods among them.
inline void fillBag(localworld::Player& player, std::size_t kinds) {
    for (const char* table : {"goodsprop", "equipprop"})
        for (const Value& row : DB::getTable(table))
            if (player.bag.size() < kinds) player.bag[row["ID"].integer()] = 1 + row["ID"].integer() % 150;
}
