#include "social/FriendSearch.h"

#include "engine/Button.h"
#include "engine/EditBox.h"
#include "engine/ListView.h"
#include "framework/ResM.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "social/FriendM.h"
#include "social/UIFriendController.h"
#include "uikit/FriendDialog.h"
#include "uikit/SendButton.h"

namespace {

constexpr int kOnPage = 10;
constexpr const char* kPlus = "Plus";

}  // namespace

void FriendSearch::onEnter() {
    get("SearchTitle_bg").get<Label>("Label_59").setText(getTips("sys_tui_friend"));
    get<EditBox>("NameBox").setPlaceholder(getTips("str_input_name"));
    onTap("recChange_btn", [this] { askForOthers(); });
    Button& find = get("Panel_search").get<Button>("btn_search");
    onTap(find, [this] { search(); });
    greyWithoutText(*this, find, get<EditBox>("NameBox"));
    onTap("searchClose_btn", [this] { album_.showPage(UIFriendController::Page::Empty); });
}

void FriendSearch::open() {
    if (!get("Panel_search").visible()) askForOthers();
}

void FriendSearch::askForOthers() {
    once(msgid_P_FRIEND_RECOMMEND_ACK, [this] {
        album_.showPage(UIFriendController::Page::Search);
        show(FriendM::getRecommendResult().playerList);
    });
    NetController::sendMsg(msgid_P_FRIEND_RECOMMEND_REQ, {{"Ext", 0}});
}

void FriendSearch::search() {
    const std::string& name = get<EditBox>("NameBox").text();
    if (name.empty() && !currSearchName_.empty()) show({});
    currSearchName_ = name;
    if (name.empty()) return;
    once(msgid_P_SEARCH_PLAYER_ACK, [this] { showFound(); });
    NetController::sendMsg(msgid_P_SEARCH_PLAYER_REQ, {{"DispName", name}, {"PageSize", kOnPage}, {"PageNo", 1}});
}

void FriendSearch::showFound() {
    get<EditBox>("NameBox").setText("");
    const std::vector<Friend>& found = FriendM::getSearchResult().playerList;
    if (!found.empty()) return show(found);
    UICommModule::createFriendDialog(
        album_, "", [](bool) {}, UICommModule::FriendQuestion::NotFound);
}

void FriendSearch::showPluses() {
    const ListView& list = get<ListView>("recommend_scroll");
    for (int i = 0; i < list.count(); ++i)
        list.cell(i)->get(kPlus).setVisible(!FriendM::getFriendByID(shown_[static_cast<std::size_t>(i)].playerID));
}

void FriendSearch::show(const std::vector<Friend>& players) {
    shown_ = players;
    ListView& list = get<ListView>("recommend_scroll");
    list.fill(players, [this](Node& entry, const Friend& player) {
        UIFriendController::showFacts(entry, player);
        Node& button = entry.get("delFriendBtn");
        button.setVisible(false);
        Sprite& plus = entry.add<Sprite>(res::common("soc_accept"));  // the whole entry is the button
        plus.setName(kPlus);
        plus.setPosition(button.position());
        plus.setVisible(!FriendM::getFriendByID(player.playerID));
        onTap(entry, [this, id = player.playerID] { album_.offerFriendship(id); });
    });
    list.setOffset({});
}
