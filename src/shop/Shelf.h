#pragma once

#include "engine/ListView.h"
#include "engine/Slider.h"
#include "framework/Behavior.h"

#include <functional>
#include <string>

/// What lies on a shop's shelf. All shops of the game show it alike, in copies of the layout template "ware".
struct Ware {
    int id = 0;                       // of goods, equipment, or a hero whose souls are sold
    std::string count;                // "5", or "3/5" for what is left of it
    const char* money = "comm_gold";  // the key of the sign beside the price
    double price = 0;                 // what the player pays
    int tenths = 10;                  // what part of the full price that is
    bool isHot = false;               // praised by the shop; a lower price is told instead
    bool isSold = false;
};

namespace shelf {

/// Fills a shelf with places for so many wares, five in a row, from the top. `show` fills each of them. The shelf has
/// full rows, so that some places at its end may stay empty. The player keeps his place.
void fill(ListView& list, Slider& slider, int wares, std::function<void(Node& place, int index)> show);
/// Shows a ware in its place, also over another one. What isn't sold yet calls the function when it is tapped.
void show(Behavior& screen, Node& place, const Ware& ware, std::function<void()> tapped);
/// Leaves a place without a ware.
void clear(Node& place);
/// Turns the price tags over, one after another from the top, as the shop does when the player has paid for new goods.
void turnTags(ListView& list);

/// The name of a ware, and the colour in which it is written on a dark ground.
std::string nameOf(int id);
Color colorOf(int id);
/// What a ware is good for.
std::string descriptionOf(int id);

}  // namespace shelf
