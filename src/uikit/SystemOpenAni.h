#pragma once

#include "base/Value.h"

#include <functional>
#include <string>

/// What the banner announces.
struct SystemOpen {
    std::string str;             // the words, with "," between those that appear one after another
    std::string hero = {};       // a hero's figure beside the words,
    std::string buildName = {};  // or a building's,
    std::string pic = {};        // or the path of a picture
    /// Called when the player taps the banner away. Without it, the tap opens the feature `key`, a menu id of MenuM.
    std::function<void()> func = {};
    std::string key = {};
    Value value = {};
};

namespace UICommModule {

/// Announces over every scene that a feature has opened.
void createSystemOpenAni(SystemOpen opened);

}  // namespace UICommModule
