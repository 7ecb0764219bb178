#pragma once

#include "framework/Reply.h"

/// Lets a shop ask for one purchase or refresh at a time, and remembers what it was for. The server's replies don't
/// name the goods, and may come after the player has left the shop.
class Purchase {
public:
    /// The goods by a number of the shop's own, 0 for none, and how many.
    struct Of {
        int what = 0, count = 0;
    };
    /// Sends the request, unless an earlier one waits for its reply.
    void ask(int messageId, const Value& message, int what = 0, int count = 1);
    /// Tells what was bought or refused with this reply, and lets the player ask again.
    Of answered(const Reply& reply);
    /// Lets the player ask again although no reply came, for a shop that opens anew. A late reply still finds what it
    /// was for.
    void letGo() { waiting_ = false; }

private:
    int messageId_ = 0;
    Of of_;
    bool waiting_ = false;
};
