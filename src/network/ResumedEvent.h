#pragma once

/// Posted when the server has taken the player back after the connection was lost. Whatever waited for a reply may have
/// been interrupted. A screen that only has to ask anew says so by `Behavior::keepFresh` instead.
struct ResumedEvent {
    int sentAgain = 0;   // the request that was sent once more, because it had asked for a panel
    int unanswered = 0;  // the request whose answer got lost; the server may have done what it asked for
};
