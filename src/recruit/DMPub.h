#pragma once

#include "base/Countdown.h"
#include "base/Value.h"

#include <vector>

/// A hero in the pub.
struct PubHero {
    const Value& db() const;     // the hero's row
    const Value& dbPos() const;  // his row in the pub: what he needs, how he grows, how he comes here
    int soulsNeeded() const;     // to join, or for his next star; 0 when he has them all

    int HeroID = 0;
    int Star = 0;
    int SoulNum = 0;    // towards joining, or towards his next star
    int Color = 0;      // quality step
    bool Pos = false;   // he has joined the player
    bool Lock = false;  // he hasn't come to the pub yet
};

/// The pub as the server last told it.
struct PubRecord {
    std::vector<PubHero> PubInfo = {};  // in the order of the carousel
    Countdown OCD{};                    // until souls can be gathered for coins again
    int PNum = 0, CPNum = 0;            // how often that is allowed in a day, and how often still today
    int QNum = 0;                       // how often souls were gathered for diamonds today
    int day = 0;                        // of the month, on which these numbers came
};

namespace DMPub {

/// Reads the pub's reply, and adds the heroes who haven't come yet. Heroes whom no table knows are left out.
PubRecord InitData(const Value& reply);
/// Takes over the counts of a later reply.
void takeCounts(PubRecord& pub, const Value& reply);
/// Takes over what has become of a hero. One that isn't this hero changes nothing.
void setHeroData(PubHero& hero, const Value& told);
/// The place in the list of the hero whom the player sees first; 0 when the list is empty.
int findDefaultHeroIdx(const PubRecord& pub);

}  // namespace DMPub
