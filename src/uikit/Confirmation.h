#pragma once

#include "base/Owner.h"

#include <functional>
#include <string>

// Questions above every scene. Each stands until it is answered, also when the scene changes. When who asked is gone by
// then, the answer does nothing.

/// Asks whether to do something.
void Confirmation(Owner& asks, const std::string& text, std::function<void()> ok, std::function<void()> cancel = {});
/// Tells something that the player has to read.
void SystemPrompt(const std::string& text);
void SystemPrompt(Owner& asks, const std::string& text, std::function<void()> read);
