#include "party/UITeamController.h"

#include "battle/BattleM.h"
#include "catalogue/HeroM.h"
#include "dialogs/UISystemTips.h"
#include "engine/EditBox.h"
#include "engine/ScrollView.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "uikit/UICommModule.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kSeats = 4, kFighters = 3, kColumns = 3, kRows = 3;
constexpr Vec2 kFirstTag{72, 86}, kApart{110, 150};  // from the upper left corner of the hall
constexpr float kRail = 22;                          // from the upper edge of a row to the middle of its rail
constexpr float kSeatRise = 5, kLift = 10;

bool holds(const Node& place, const Node& tag) {
    return place.hit(tag.worldPosition());
}

void showHead(Node& tag, int captain) {
    auto head = std::make_unique<Sprite>(HeroM::getIcon2Path(captain));
    UICommModule::put(tag.get("Head"), std::move(head));
}

}  // namespace

void UITeamController::onEnter() {
    own([] {
        if (NetController::isConnect())
            NetController::sendMsg(msgid_P_LEAVE_TEAM_TAB_REQ, Value::object({{"Ext", 0}}), false);
        TeamM::cleanup();
    });
    showTitles();
    wireButtons();
    for (const int message : {msgid_P_CREATE_TEAM_ACK, msgid_P_JOIN_TEAM_ACK, msgid_P_KICK_TEAM_ACK,
                              msgid_P_TEAM_CHANGE_NTF, msgid_P_DISBAND_TEAM_ACK, msgid_P_DISBAND_TEAM_NTF})
        listen(message, [this] { show(); });
    listen(msgid_P_QUIT_TEAM_ACK, [this] {
        viewed_ = 0;
        show();
    });
    listen(msgid_P_EMBLATE_TEAM_ACK, [this] {
        TeamM::changeSeat(moved_.player, moved_.seat);
        show();
    });
    listen(msgid_P_INVITE_TEAM_ACK, [] { UISystemTips::SystemTips("邀请已发送。"); });
    if (joined_) viewed_ = TeamM::getLeaderID();
    show();
}

void UITeamController::showTitles() {
    const bool tower = TeamM::getTeamType() == 1;
    const std::string what = getTips(tower ? "climp_tower" : "carbon");
    get<Label>("Label_TeamTitle").setText(getTips("make_team") + what);
    get<Label>("Label_RuleTitle").setText(what + getTips("rule"));
    get("LevelPlate").setVisible(!tower);
    get<Label>("Label_LevelNum").setText(getTips("checkpoint") + std::to_string(TeamM::getInsID()));
}

void UITeamController::wireButtons() {
    const auto ask = [this](const char* button, int message, std::function<Value()> body) {
        onTap(button, [message, body = std::move(body)] { NetController::sendMsg(message, body()); });
    };
    const auto nothing = [] { return Value::object({{"Ext", 0}}); };
    ask("Button_Disband", msgid_P_DISBAND_TEAM_REQ, nothing);
    ask("Button_Quit", msgid_P_QUIT_TEAM_REQ, [this] { return Value::object({{"LeaderID", viewed_}}); });
    onTap("Button_Battle", [] { BattleM::request(msgid_P_TEAM_BATTLE_REQ); });
    onBack("Button_Close", [this] { close(); });
    onTap("Button_Create", [this] { create(); });
    onTap("ImageView_HallBg", [this] {
        if (TeamM::haveTeam()) return;
        viewed_ = 0;
        show();
    });
    for (int seat = 1; seat <= kSeats; ++seat) onTap(seatOf(seat), [this, seat] { join(seat); });
}

void UITeamController::create() {
    const std::string& name = get<EditBox>("InputPanel").text();
    if (name.empty()) return UISystemTips::SystemTips("尚未输入队伍名称，无法建队。");
    NetController::sendMsg(msgid_P_CREATE_TEAM_REQ,
                           {{"IType", TeamM::getTeamType()}, {"ID", TeamM::getInsID()}, {"TName", name}});
}

void UITeamController::join(int seat) {
    if (TeamM::haveTeam() || viewed_ == 0 || isFull()) return;
    NetController::sendMsg(msgid_P_JOIN_TEAM_REQ, {{"LeaderID", viewed_}, {"Pos", seat}, {"NeedTab", 0}});
}

void UITeamController::show() {
    if (TeamM::haveTeam())
        viewed_ = TeamM::getLeaderID();
    else if (!TeamM::getTeam(viewed_))
        viewed_ = 0;
    for (const Ref<Node>& tag : tags_)
        if (tag) tag->remove();
    tags_.clear();
    showHall();
    showParty();
    get("CreateTeamPanel").setVisible(viewed_ == 0);
    get("NamePlate").setVisible(viewed_ != 0);
    get("CaptainPanel").setVisible(TeamM::isLeader());
    get("MemberPanel").setVisible(TeamM::haveTeam() && !TeamM::isLeader());
}

void UITeamController::showHall() {
    const std::vector<TeamM::Member> players = TeamM::getPlayerList();
    const int tags = static_cast<int>(TeamM::isLeader() ? players.size() : TeamM::getTeamList().size());
    const int rows = std::max((tags + kColumns - 1) / kColumns, kRows);
    ScrollView& hall = get<ScrollView>("ImageView_HallBg");
    hall.setInnerSize({hall.size().width, kApart.y * static_cast<float>(rows) + kLift});
    hall.setDirection(rows > kRows ? ScrollView::Direction::Vertical : ScrollView::Direction::None);
    for (int row = 0; row < rows; ++row) {
        Sprite& rail = hall.inner().add<Sprite>(res::common("party_rail"));
        rail.setPosition(hall.size().width / 2,
                         hall.inner().size().height - kRail - kApart.y * static_cast<float>(row));
        tags_.emplace_back(rail);
    }
    int index = 0;
    if (TeamM::isLeader()) {
        for (const TeamM::Member& player : players) fillTag(hang("ImageView_MemberModule", index++), player, 0);
        return;
    }
    for (const TeamM::Team& team : TeamM::getTeamList()) {
        Node& tag = hang("ImageView_TeamModule", index++);
        tag.get<Label>("Label_TeamName").setText(team.name);
        tag.get<Label>("Label_MemberNum").setText(fmt::format("{}/{}", team.memberList.size(), kFighters));
        showHead(tag, team.leaderCaptain);
        onTap(tag, [this, leader = team.leaderID] {
            if (TeamM::haveTeam()) return;
            viewed_ = leader;
            show();
        });
    }
}

/// Hangs a copy of a tag on the next hook of the hall.
Node& UITeamController::hang(const char* model, int index) {
    Panel& hall = get<ScrollView>("ImageView_HallBg").inner();
    Node& tag = hall.attach(get(model).clone());
    tag.setName(fmt::format("Tag{}", index + 1));
    tag.setVisible(true);
    tag.setPosition(kFirstTag.x + kApart.x * static_cast<float>(index % kColumns),
                    hall.size().height - kFirstTag.y - kApart.y * static_cast<float>(index / kColumns));
    tags_.emplace_back(tag);
    return tag;
}

void UITeamController::showParty() {
    const TeamM::Team* team = TeamM::getTeam(viewed_);
    if (!team) return;
    get<Label>("Label_CurTeamName").setText(team->name);
    for (const TeamM::Member& member : team->memberList) {
        if (member.pos < 1 || member.pos > kSeats) continue;
        Node& tag = get("TeamPanel").attach(get("ImageView_MemberModule").clone());
        tag.setName(fmt::format("Seated{}", member.pos));
        tag.setVisible(true);
        tag.setPosition(seatOf(member.pos).position() + Vec2{0, kSeatRise});
        tag.get("String").setVisible(false);
        fillTag(tag, member, member.pos);
        tags_.emplace_back(tag);
    }
}

void UITeamController::fillTag(Node& tag, const TeamM::Member& member, int seat) {
    Label& name = tag.get<Label>("Label_Name");
    name.setText(member.dispName);
    tag.get<Label>("Label_Level").setText(getTips("%d级", {member.level}));
    showHead(tag, member.captain);
    if (seat != 0 && member.id == viewed_) {
        name.setColor(ccs::kGold);
        static_cast<Sprite&>(tag).setPicture(res::common("party_tag_leader"));
    }
    if (TeamM::isLeader()) letDrag(tag, member, seat);
}

void UITeamController::letDrag(Node& tag, const TeamM::Member& member, int seat) {
    const Vec2 home = tag.position();
    Node& homeParent = *tag.parent();
    tag.onTouch(tag, [this, &tag, &homeParent, home, member, seat](const Touch& touch) {
        Node& air = get("Dragged");
        if (touch.began()) Audio::playSound("SFX_002");
        if (touch.moved()) {
            const bool lifted = tag.parent() == &air;
            // A long hall scrolls when the finger goes up or down.
            const bool scrolls =
                seat == 0 && get<ScrollView>("ImageView_HallBg").direction() != ScrollView::Direction::None;
            if (!lifted && scrolls && std::abs(touch.at.x - touch.start.x) < kLift) return;
            if (!lifted) tag.moveInto(air);
            tag.setWorldPosition(touch.at);
            lookAt(touch.at);
        }
        if (!touch.ended() && !touch.cancelled()) return;
        if (touch.ended()) drop(tag, member, seat);
        if (tag.parent() == &air) tag.moveInto(homeParent);
        tag.setPosition(home);
        lookAt({});
    });
}

/// Asks the server for what the place means on which a tag was dropped.
void UITeamController::drop(Node& tag, const TeamM::Member& member, int seat) {
    if (seat == 0) {
        if (holds(get("ImageView_TeamBg"), tag) && !isFull())
            NetController::sendMsg(msgid_P_INVITE_TEAM_REQ, {{"InviteID", member.id}});
        return;
    }
    if (holds(get("ImageView_HallBg"), tag) && member.id != TeamM::myId())
        return NetController::sendMsg(msgid_P_KICK_TEAM_REQ, {{"TargetID", member.id}});
    for (int other = 1; other <= kSeats; ++other) {
        if (other == seat || !holds(seatOf(other), tag)) continue;
        moved_ = {member.id, other};
        return NetController::sendMsg(msgid_P_EMBLATE_TEAM_REQ, {{"TargetID", member.id}, {"Pos", other}});
    }
}

/// The coach follows a dragged tag with its eyes. Without a point it looks back at its passengers.
void UITeamController::lookAt(Vec2 point) {
    constexpr float kReach = 7;
    for (const char* name : {"Pupil1", "Pupil2"}) {
        Node& pupil = get(name);
        const Vec2 middle = pupil.parent()->size().center();
        const Vec2 way = point == Vec2{} ? Vec2{-1, -0.6f} : point - pupil.parent()->worldPosition();
        const float length = std::max(std::hypot(way.x, way.y), 0.01f);
        pupil.setPosition(middle + Vec2{way.x / length * kReach, way.y / length * kReach});
    }
}

Node& UITeamController::seatOf(int seat) const {
    return get(fmt::format("ImageView_Pos{}", seat));
}

bool UITeamController::isFull() const {
    const TeamM::Team* team = TeamM::getTeam(viewed_);
    return team && team->memberList.size() >= kFighters;
}
