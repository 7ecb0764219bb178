#pragma once

#include "framework/Behavior.h"
#include "social/Friend.h"

/// The player asks another one to talk with him alone.
struct PrivateChat {
    std::string playerName, playerID;
};

/// The card of another player: who he is, how strong his heroes are, and what can be done with him. It has three pages
/// of values, and a list of chapters that slides out beside it.
class UIPlayerInfoController : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UIPlayerInfo", "res/asset/common/json/PlayerInfo.json", {.priority = -130, .z = 1001}};

    /// How the other one stands to the player.
    enum Relation { Stranger = 1, Applicant, Friend, Blacklisted };

    /// Takes the server's reply about the other player.
    explicit UIPlayerInfoController(Value player);
    void onEnter() override;

private:
    void showPlayer();
    void showRelation();
    void showChapters();
    void showPage(int page);
    /// Slides the list of chapters out, or away.
    void slideChapters(bool out);
    void wireButtons();
    /// A finger turns the pages on the card, and closes the card beside it.
    void wireTouches();
    void askToPart();

    const Value player_;
    int socType_;
    int page_ = 2;
    bool chaptersOut_ = false;
};
