#pragma once

#include "localworld/Player.h"

#include <string>
#include <vector>

namespace localworld {

/// Something that the store sells for real money.
struct Product {
    std::string id;
    int yuan;
    int diamonds;  // the first purchase of a product brings as many again; a month card brings none by itself
    const char* icon;
    bool recommended = false;
    bool monthCard = false;
};
const std::vector<Product>& products();
const Product* findProduct(const std::string& id);
bool hasBought(const Player& player, const Product& product);

/// Gives the player what he has paid for, and tells him.
void credit(Player& player, const Product& product);

/// How many days his month card still runs, today included; 0 without one. Each card adds 30.
int monthCardDays(const Player& player);
/// How many month cards he has bought in all.
int monthCards(const Player& player);

}  // namespace localworld
