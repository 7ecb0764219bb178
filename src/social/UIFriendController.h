#pragma once

#include "framework/Behavior.h"
#include "social/FriendM.h"

class FriendSearch;
class FriendTalk;

/// The album of friends. On its left page stand the friends, or those who want to become friends; the right page
/// belongs to FriendSearch or FriendTalk.
class UIFriendController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIFriend", "res/asset/common/json/Friend.json", {.touch = true}};
    void onEnter() override;
    void onStart() override;
    void onExit() override;

    /// Shows the friends or the applicants.
    void showFriendList(FriendM::Relation list);
    /// Shows the list again that stands there, in the same place.
    void refreshList();

    enum class Page { Empty, Search, Talk };
    /// Turns the right page.
    void showPage(Page page);

    /// Asks whether to befriend somebody, and sends him the request.
    void offerFriendship(PlayerId player);

    /// Writes who somebody is into an entry.
    static void showFacts(Node& entry, const Friend& player);

private:
    /// Leaves the conversation. Whom the player has searched for stays, because he may just make room for a new friend.
    void leaveTalk();
    void showWhetherToSearch();
    void showEntry(Node& entry, const Friend& player);
    void showMarks(Node& entry, PlayerId player);
    void showGift(Node& entry, const Friend& player);
    void applyTo(PlayerId player);
    void askToPart(PlayerId player);
    void askToAccept(PlayerId player);
    void giveStamina(PlayerId player);
    void wireSharing();
    bool offersGifts() const;

    FriendM::Relation currentShowList_ = FriendM::Befriended;
    std::vector<Friend> shown_;  // the players of the list, from the first entry to the last
    FriendSearch* search_ = nullptr;
    FriendTalk* talk_ = nullptr;
};
