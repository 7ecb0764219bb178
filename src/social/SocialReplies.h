#pragma once

#include "framework/Reply.h"

/// Stand in the rows of managers whose replies tell little more than whether the server agreed.
namespace SocialReplies {

/// Posts the reply's number with `ErrCode`.
void tell(const Reply& reply);
/// Tells the player why the server refused, and does the same, so that a screen that waits can stop waiting.
void refuse(const Reply& reply);

}  // namespace SocialReplies
