#pragma once

#include "network/UIModalLayer.h"

/// Covers the game while the store or the user centre is asked about a purchase, or uncovers it. No message of the game
/// server has this number, so none of them uncovers the game too early.
inline void purchaseWait(bool on) {
    constexpr int kRequest = 9921;
    UIModalLayer::ChangeState(on, on ? kRequest : kRequest + 1);
}
