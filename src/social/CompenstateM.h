#pragma once

#include "player/RewardEntry.h"

#include <string>
#include <vector>

/// What the game's operators offer the player to make up for a fault.
struct CompensationOffer {
    int EncID = 0;         // a claim names the offer by it
    double StartTime = 0;  // a moment of the calendar; 0 when it isn't known
    std::string Issuer, EName, EDsc;
    std::vector<RewardEntry> rewards;
};

/// Posted when the player has got what he claimed. When other offers are left, the event `msgid_P_MAKEUP_ENC_NTF`
/// follows, as after each notice of the server.
struct CloseComBtn {};

/// The compensation offers that the player hasn't claimed yet.
namespace CompenstateM {

void init();
void cleanup();

const std::vector<CompensationOffer>& getOffers();
/// The names and descriptions of all offers, in one text.
std::string getDesc();
/// Claims the first offer. It goes when the server has granted it.
void claim();

}  // namespace CompenstateM
