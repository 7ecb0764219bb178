#pragma once

#include "social/Friend.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>

/// The player's private conversations. Messages that came while he was away are held back until he opens the
/// conversation, because the server tells them again until then.
class Conversations {
public:
    /// Each partner with what was said, by his id.
    const std::map<PlayerId, Friend>& all() const { return all_; }
    /// Gives nothing when there is no conversation with him.
    const Friend* find(PlayerId partner) const;

    /// Adds a message to the conversation with that player, behind those that were held back.
    void add(const Friend& partner, PrivateMsg message);
    /// Holds a message back that has just come, and marks its sender unread.
    void hold(const Friend& sender, PrivateMsg message);
    /// Holds all back that the server told of the time when the player was away, which may be known from before.
    void holdAll(const Friend& sender, std::vector<PrivateMsg> messages);
    /// Moves what was held back into the conversation, without the messages that it has already. Says whether there
    /// was anything new.
    bool merge(PlayerId partner);
    /// Forgets what was held back from those whom the function doesn't know.
    void forgetHeld(const std::function<bool(PlayerId)>& known);
    void mark(PlayerId partner, bool unread);

    /// The conversations as a file keeps them: the last 50 messages of each.
    std::string write() const;
    /// Takes over what a file kept. Refuses a file that isn't whole.
    bool read(std::string_view file);

private:
    Friend& with(const Friend& partner);

    std::map<PlayerId, Friend> all_;
    std::map<PlayerId, std::vector<PrivateMsg>> held_;
};
