#include "social/UIFriendController.h"

#include "dialogs/UISystemTips.h"
#include "engine/Button.h"
#include "engine/ListView.h"
#include "framework/ResM.h"
#include "framework/functions.h"
#include "menu/GameM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "social/FriendSearch.h"
#include "social/FriendTalk.h"
#include "store/Native.h"
#include "uikit/FriendDialog.h"
#include "uikit/GoldenButton.h"
#include "uikit/Portrait.h"
#include "uikit/UICommModule.h"
#include "uikit/UITopPanel.h"

#include <algorithm>

using UICommModule::FriendQuestion;

namespace {

constexpr int kMostGifts = 10;  // a day

bool isFull() {
    return static_cast<int>(FriendM::getFriends().size()) >= FriendM::getMaxFriNum();
}

/// Puts those first whose messages wait, and then those who can still be given stamina.
std::vector<Friend> sorted(std::vector<Friend> players) {
    std::ranges::stable_sort(players, {},
                             [](const Friend& one) { return std::pair(!one.isShowGreen, one.isCanSendPhy); });
    return players;
}

/// Puts a player where he stood in the list before. Does nothing for somebody who isn't in both lists.
void keepPlace(PlayerId player, const std::vector<Friend>& before, std::vector<Friend>& players) {
    const auto old = findPlayer(before, player);
    const auto sorted = findPlayer(players, player);
    if (old == before.end() || sorted == players.end()) return;
    const Friend he = *sorted;
    players.erase(sorted);
    players.insert(players.begin() + std::min(old - before.begin(), std::ssize(players)), he);
}

}  // namespace

void UIFriendController::onEnter() {
    FriendM::setIsOpen(true);
    UITopPanel::addTopPanel(*this).title.setText(getTips("friends_title"));
    get<Label>("friend_numTemp").setText(getTips("str_fri_number"));
    search_ = addComponent<FriendSearch>(root(), *this);
    talk_ = addComponent<FriendTalk>(root(), *this);
    for (const auto& [tab, list] : {std::pair{"btn_friend", FriendM::Befriended}, {"btn_stranger", FriendM::Applicant}})
        onTap(tab, [this, list = list] {
            leaveTalk();
            showFriendList(list);
        });
    onTap(get("Panel_left").get("btn_search"), [this] { search_->open(); });
    wireSharing();
    listen(msgid_P_DEL_FRIEND_NTF, [this](const Value& news) {
        const int list = news["Flag"].integer();
        if (list == 1) showFriendList(FriendM::Befriended);
        if (list == 2) showFriendList(FriendM::Applicant);
    });
    showFriendList(FriendM::Befriended);

    listen(msgid_P_OPEN_SOC_TAB_ACK, [this](const Value& reply) {
        if (reply["ErrCode"].integer() == 0) refreshList();
    });
    keepFresh([] { NetController::sendMsg(msgid_P_OPEN_SOC_TAB_REQ, {{"Ext", 0}}); });
}

void UIFriendController::onStart() {
    FriendM::setIsOpen(true);
}

void UIFriendController::onExit() {
    FriendM::setIsOpen(false);
    FriendM::SaveChatLog();
}

void UIFriendController::showPage(Page page) {
    get("Hint").setVisible(page == Page::Empty);
    get("Panel_search").setVisible(page == Page::Search);
    get("Panel_chat").setVisible(page == Page::Talk);
    showWhetherToSearch();
    ListView& list = get<ListView>("friendlist_scroll");
    for (int i = 0; i < list.count(); ++i) showMarks(*list.cell(i), shown_[static_cast<std::size_t>(i)].playerID);
}

/// While nobody stands on the left page, the player should look for friends.
void UIFriendController::showWhetherToSearch() {
    makeGolden(get("Panel_left").get<Button>("btn_search"), shown_.empty() && !get("Panel_search").visible());
}

void UIFriendController::leaveTalk() {
    if (get("Panel_chat").visible()) showPage(Page::Empty);
}

// The left page

bool UIFriendController::offersGifts() const {
    return GameM::isGivePhy() && currentShowList_ == FriendM::Befriended;
}

void UIFriendController::showFriendList(FriendM::Relation list) {
    currentShowList_ = list;
    const bool friends = list == FriendM::Befriended;
    static_cast<Panel&>(get("btn_friend")).setBackground(res::common(friends ? "soc_tab_chosen" : "soc_tab"));
    static_cast<Panel&>(get("btn_stranger")).setBackground(res::common(friends ? "soc_tab" : "soc_tab_chosen"));
    get<Label>("friend_num").setText(fmt::format("{}/{}", FriendM::getFriends().size(), FriendM::getMaxFriNum()));

    std::vector<Friend> players = sorted(friends ? FriendM::getFriends() : FriendM::getApplyers());
    if (get("Panel_chat").visible()) keepPlace(talk_->partner(), shown_, players);
    shown_ = std::move(players);
    showWhetherToSearch();
    Label& empty = get<Label>("Empty");
    empty.setVisible(shown_.empty());
    empty.setText(getTips(friends ? "no_friends_yet" : "no_applicants_yet"));
    std::unique_ptr<Node> entry = get(offersGifts() ? "infoItem3" : friends ? "infoItem" : "infoItem2").clone();
    entry->setName("Entry");
    entry->setVisible(true);
    ListView& shown = get<ListView>("friendlist_scroll");
    shown.setTemplate(std::move(entry));
    shown.fill(shown_, [this](Node& cell, const Friend& player) { showEntry(cell, player); });
    search_->showPluses();
}

void UIFriendController::refreshList() {
    ListView& list = get<ListView>("friendlist_scroll");
    list.whenFree([this, &list] {
        const Vec2 place = list.offset();
        showFriendList(currentShowList_);
        list.setOffset(place);
    });
}

void UIFriendController::showFacts(Node& entry, const Friend& player) {
    Node& icon = entry.get("heroIcon");
    UICommModule::put(icon, createPortrait(player.captainKID, icon.size().width));
    entry.get<Label>("heroName_label").setText(player.getDispname());
    entry.get<Label>("level_label").setText(fmt::format("(LV: {})", player.pLvevl));
    entry.get<Label>("fight_laber").setText(captioned(getTips("fighting_value"), player.pFright));
    entry.get<Label>("rank_label").setText(captioned(getTips("str_ranking"), player.getRankNumber()));
}

void UIFriendController::showEntry(Node& entry, const Friend& player) {
    const PlayerId id = player.playerID;
    showFacts(entry, player);
    showMarks(entry, id);
    onTap(entry, [this, id] { talk_->talkWithSomeOne(id); });
    const bool friends = currentShowList_ == FriendM::Befriended;
    onTap(entry.get("delFriendBtn"), [this, id, friends] { friends ? askToPart(id) : askToAccept(id); });
    if (offersGifts()) showGift(entry, player);
}

/// Shows whether the player talks with that one, and whether messages of his wait.
void UIFriendController::showMarks(Node& entry, PlayerId player) {
    const Friend* talk = FriendM::GetChatListById(player);
    entry.get("GreenPoint").setVisible(talk && talk->isShowGreen);
    entry.get("imageSelect").setVisible(get("Panel_chat").visible() && talk_->partner() == player);
}

void UIFriendController::showGift(Node& entry, const Friend& player) {
    Button& give = entry.get<Button>("sendSreBtn");
    if (player.isCanSendPhy == 0) {
        onTap(give, [this, id = player.playerID] { giveStamina(id); });
        return;
    }
    give.setBright(false);  // a disabled button lets taps through, and they would open the talk with this friend
    give.get("Stamina").setVisible(false);
    give.setCaption(getTips("stamina_given"));
}

// What can be done with somebody

void UIFriendController::offerFriendship(PlayerId player) {
    if (isFull()) return UISystemTips::SystemTips("str_fri_number_exceed");
    UICommModule::createFriendDialog(*this, std::to_string(player), [this, player](bool ok) {
        if (ok) applyTo(player);
    });
}

void UIFriendController::applyTo(PlayerId player) {
    if (FriendM::getFriendByID(player)) return UISystemTips::SystemTips(punctuated(getTips("str_fri_added"), '!'));
    if (isFull())  // since the question was asked
        return UICommModule::createFriendDialog(
            *this, std::to_string(player), [](bool) {}, FriendQuestion::ListFull);
    once(msgid_P_SEND_FRIEND_APPLY_ACK, [this, player] {
        UISystemTips::SystemTips("str_fri_adding");
        FriendM::addSocPlayerByPID(FriendM::Befriended, player);
        FriendM::removeSocPlayerByPID(FriendM::Applicant, player);  // there is nothing to accept any more
        showFriendList(FriendM::Befriended);
    });
    NetController::sendMsg(msgid_P_SEND_FRIEND_APPLY_REQ, {{"PlayerID", player}});
}

void UIFriendController::askToPart(PlayerId player) {
    const auto part = [this, player](bool ok) {
        if (!ok) return;
        once(msgid_P_DEL_FRIEND_ACK, [this, player] {
            UISystemTips::SystemTips("str_fri_delect");
            FriendM::removeSocPlayerByPID(FriendM::Befriended, player);
            leaveTalk();
            showFriendList(FriendM::Befriended);
        });
        NetController::sendMsg(msgid_P_DEL_FRIEND_REQ, {{"PlayerID", player}});
    };
    UICommModule::createFriendDialog(*this, std::to_string(player), part, FriendQuestion::Delete);
}

void UIFriendController::askToAccept(PlayerId player) {
    const auto accept = [this, player](bool ok) {
        if (!ok) return;
        listen(msgid_P_PROC_FRIEND_APPLY_ACK, [this](const Value& reply) {
            if (reply["ErrCode"].integer() != 0) return;
            UISystemTips::SystemTips("str_fri_adding");
            leaveTalk();
            showFriendList(FriendM::Applicant);
        });
        FriendM::procFriendApply(player);
    };
    UICommModule::createFriendDialog(*this, std::to_string(player), accept, FriendQuestion::Add);
}

// Gifts

void UIFriendController::giveStamina(PlayerId player) {
    if (FriendM::GetSendLimit() >= kMostGifts) return UISystemTips::SystemTips("send_phy_max");
    once(msgid_P_PRESENTPHY_ACK, [this, player] {
        FriendM::setPhySended(player);
        if (GameM::useFaceBookSDK()) return get("MsgDialog").setVisible(true);
        refreshList();
    });
    NetController::sendMsg(msgid_P_PRESENTPHY_REQ, {{"Ext", 0}, {"PlayerID", player}});
}

void UIFriendController::wireSharing() {
    const auto close = [this] {
        get("MsgDialog").setVisible(false);
        leaveTalk();
        showFriendList(FriendM::Befriended);
    };
    onTap("noSendBtn", close);
    onTap("sendBtn", [close] {
        close();
        native::side().shareLink(getTips("send_phy_facebook"));
    });
}
