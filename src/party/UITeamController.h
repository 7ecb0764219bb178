#pragma once

#include "framework/Behavior.h"
#include "party/TeamM.h"

/// The party hall. On the left hang the parties of the hall, or the players whom a leader can invite; on the right are
/// the seats of the party that the player is in or looks at. A leader drags tags from one place to another.
class UITeamController : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UITeam", "res/asset/common/json/Team.json", {.touch = true, .priority = 0, .z = 999}};
    /// `joined` opens the hall on the player's own party.
    explicit UITeamController(bool joined) : joined_(joined) {}
    void onEnter() override;

private:
    void showTitles();
    void wireButtons();
    void create();

    void show();
    void showHall();
    void showParty();
    Node& hang(const char* model, int index);

    /// A tag with somebody on it. `seat` is 0 in the hall.
    void fillTag(Node& tag, const TeamM::Member& member, int seat);
    void letDrag(Node& tag, const TeamM::Member& member, int seat);
    void drop(Node& tag, const TeamM::Member& member, int seat);
    void join(int seat);
    void lookAt(Vec2 point);
    Node& seatOf(int seat) const;
    /// Whether as many are seated as can fight together.
    bool isFull() const;

    bool joined_;
    TeamM::PlayerId viewed_ = 0;  // the leader of the party on the seats
    struct {
        TeamM::PlayerId player = 0;
        int seat = 0;
    } moved_;  // who was asked to take another seat
    std::vector<Ref<Node>> tags_;
};
