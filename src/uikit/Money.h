#pragma once

/// How a reward looks and is called that is a number of the player's and no thing.
struct Money {
    int kind;                 // of RewardEntry
    const char* picture;      // on a slot
    const char* sign;         // beside a number
    const char* name;         // a prompt
    const char* description;  // a prompt
};
/// Gives nothing for kinds that are things or heroes.
const Money* moneyOf(int rewardKind);
