#pragma once

#include "base/Countdown.h"

#include <string>

/// The artifact is a prize that one player holds at a time. Others can take it from him in a fight, once its protection
/// has run out. When it changes hands, a notice crosses the screen.
namespace ArtifactM {

void init();
void cleanup();

enum ObsvType { Nobody = 0, SomebodyElse, ThePlayer };
struct Holder {
    ObsvType type = Nobody;
    std::string name;
    int hero = 0, level = 0;
    int recall = 0;          // seconds until it is taken back from him
    Countdown protection{};  // until others can take it
};
Holder& getHolder();

}  // namespace ArtifactM
