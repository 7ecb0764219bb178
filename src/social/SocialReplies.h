#pragma once

#include "framework/Reply.h"

namespace SocialReplies {

/// Tells the player why the server refused, and the screens as well, so that one that waits can stop waiting.
void refuse(const Reply& reply);

}  // namespace SocialReplies
