#pragma once

/// How a reward looks and what it is called when it is no thing but a number that the player has, such as his coins.
struct Money {
    int kind;                 // of RewardEntry
    const char* picture;      // on a slot
    const char* sign;         // beside a number
    const char* name;         // a prompt
    const char* description;  // a prompt
};
/// Gives nothing for kinds that are things or heroes.
const Money* moneyOf(int rewardKind);
