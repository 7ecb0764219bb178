#pragma once

#include "activity/ActivityMainController.h"
#include "engine/Tour.h"
#include "framework/SceneM.h"
#include "tests/Playground.h"

#include <string>

/// For tests and tours of the activity centre's pages. Each page has files of its own, such as `Sign_test.cpp` and
/// `Sign_tour.cpp`.
namespace centre {

/// Opens the activity centre, anew if it is open, and turns to a page by its name: `centre::open("Sign")`.
void open(const std::string& page);
/// Leaves the game until the clock shows that time, today or tomorrow, and comes back.
void waitUntil(int hour, int minute);
/// Closes the panel that shows what was claimed.
void closeReward();

using PageTour = void (*)(Walk& walk, Playground& play, localworld::Player& player);
int addTour(PageTour tour);
/// Goes through the tours of all pages, with a player in the game.
void tourAll(Walk& walk, Playground& play, localworld::Player& player);

}  // namespace centre

/// A page's part of the tour:
///
///     PAGE_TOUR(Share) {
///         centre::open("Share");
///         walk.picture("share");
///     }
#define PAGE_TOUR(page)                                                                    \
    static void page##Tour(Walk& walk, Playground& play, localworld::Player& player);      \
    static const int page##Added = centre::addTour(page##Tour);                            \
    static void page##Tour([[maybe_unused]] Walk& walk, [[maybe_unused]] Playground& play, \
                           [[maybe_unused]] localworld::Player& player)
