#pragma once

#include "framework/Reply.h"

namespace SocialReplies {

/// Tells the player why the server refused, and posts the reply, so that a screen can stop waiting for it.
void refuse(const Reply& reply);

}  // namespace SocialReplies
