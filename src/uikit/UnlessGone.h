#pragma once

#include "base/Owner.h"

#include <functional>

/// Wraps an answer so that it does nothing once the owner who waits for it is destroyed. The answer may be missing.
inline std::function<void()> unlessGone(Owner& asks, std::function<void()> answer) {
    return [asks = Ref<Owner>(asks), answer = std::move(answer)] {
        if (asks && answer) answer();
    };
}
