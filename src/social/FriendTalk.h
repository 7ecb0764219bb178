#pragma once

#include "framework/Behavior.h"
#include "social/Friend.h"

class UIFriendController;

/// The page on which the player talks with one friend or applicant.
class FriendTalk : public Behavior {
public:
    explicit FriendTalk(UIFriendController& album) : album_(album) {}
    void onEnter() override;

    /// Opens the conversation with that player.
    void talkWithSomeOne(PlayerId player);
    /// With whom the player talks. He keeps his partner while something else stands on the page.
    PlayerId partner() const { return currentTalkID_; }

private:
    void send();
    void onMessage(PlayerId sender);
    void refushTalkList();

    UIFriendController& album_;
    PlayerId currentTalkID_ = 0;
};
