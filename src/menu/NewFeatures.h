#pragma once

#include <string>
#include <vector>

/// A building or feature of whose opening the player is told, because his team has reached a new level.
struct NewFeature {
    int buildId = 0, level = 0;
    std::string name;      // "Arena"
    std::string subject;   // "The Arena", which begins a sentence
    std::string building;  // the figure of its building in the city
};
/// Gives all that opens above one level of the team and up to another, the lowest level first.
std::vector<NewFeature> newFeatures(int above, int upTo);

/// Gives the name in a text that begins a sentence: "Arena" for "The Arena".
std::string withoutArticle(const std::string& subject);
