#pragma once

#include "framework/Behavior.h"
#include "social/Friend.h"

class UIFriendController;

/// The page on which the player finds new friends: some are suggested to him, and he can search by name.
class FriendSearch : public Behavior {
public:
    explicit FriendSearch(UIFriendController& album) : album_(album) {}
    void onEnter() override;

    /// Asks the server for suggestions, and opens the page with them.
    void open();
    /// Marks those by a plus who aren't friends. Call it whenever the player has won or lost a friend.
    void showPluses();

private:
    void askForOthers();
    void search();
    void showFound();
    void show(const std::vector<Friend>& players);

    UIFriendController& album_;
    std::vector<Friend> shown_;
    std::string currSearchName_ = "a";  // the name that was searched for last
};
