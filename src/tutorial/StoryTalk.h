#pragma once

#include <functional>
#include <optional>

/// What people say on the player's way through the campaign. Each talk is shown once; then, or if there is nothing to
/// say, `callback` is called.
namespace StoryTalk {

/// Shows what is said before a wave of a fight, or after it. Each account on each server sees it once.
void createInstanceDialog(std::optional<int> battleId, bool after, int group, std::function<void()> callback);
/// Greets the player in a chapter that he has just reached.
void createChapterDialog(std::function<void()> callback);

}  // namespace StoryTalk
