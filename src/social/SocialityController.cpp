#include "social/SocialityController.h"

#include "base/Chance.h"
#include "catalogue/HeroM.h"
#include "engine/EditBox.h"
#include "engine/ListView.h"
#include "engine/PageView.h"
#include "framework/ObjectFactory.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "social/SocialityM.h"
#include "uikit/Confirmation.h"

#include <algorithm>
#include <cmath>

namespace {

enum Page { Blacklist = 1, Friends, Applicants };
constexpr FriendM::Relation kRelations[] = {{}, FriendM::Blacklisted, FriendM::Befriended, FriendM::Applicant};
constexpr struct {
    const char *title, *left, *right;
} kWords[] = {
    {}, {"黑名单", "加为好友", "移出黑名单"}, {"好友", "移入黑名单", "踢出圈子"}, {"好友请求", "通过请求", "忽略请求"}};

constexpr float kFigureScale = 0.35f, kFoundScale = 0.4f;
constexpr int kNameSize = 15;
constexpr float kForName = 2 * kNameSize;  // free above a figure
constexpr float kNameRoom = 104;
constexpr int kPlacesToTry = 40;
constexpr float kTap = 2;  // a finger that moves less has tapped
constexpr int kOnSearchPage = 10;
constexpr Color kOnline{0x1f, 0x9a, 0x34}, kOffline{0xd0, 0x30, 0x20};

/// Makes the captain of a player, with the player's name above him. The box is as large as the figure.
std::unique_ptr<Node> figureOf(const Friend& player, float scale) {
    auto box = std::make_unique<Node>();
    Skeleton& hero = box->attach(ObjectFactory::newArmature(HeroM::getAnimationName(player.captainKID)));
    hero.setScale(scale);
    animationOf(hero).play("stand", WrapMode::Loop);
    const Size size{hero.size().width * scale, hero.size().height * scale};
    box->setSize(size);
    box->setAnchor(0.5f, 0.5f);
    hero.setPosition(size.width / 2, 0);
    Label& name = box->add<Label>(player.getDispname(), TextStyle{.size = kNameSize});
    name.setColor(player.isOnline ? kOnline : kOffline);
    name.setPosition(size.width / 2, size.height + kNameSize);
    name.setScale(std::min(1.0f, kNameRoom / std::max(name.size().width, 1.0f)));
    return box;
}

}  // namespace

std::function<void(const Value& player)>& SocialityController::showCard() {
    static std::function<void(const Value&)> show = [](const Value&) {};
    return show;
}

void SocialityController::onEnter() {
    onBack("Button_Close", [] { SceneM::run("mainScene"); });
    onTap("Button_GoLeft", [this] { setSelect(page_ - 1); });
    onTap("Button_GoRight", [this] { setSelect(page_ + 1); });
    for (const char* hole : {"ImageView_Blacklist", "ImageView_Stranger"})
        get(hole).get("ImageView_blackhole").run(rotateBy(0.5, 180).forever());
    PageView& pages = get<PageView>("PageView_PlayerLst");
    for (int page = Blacklist; page <= Applicants; ++page) pages.addPage();
    pages.onTurned(*this, [this](int index) {
        if (page_ != 0) setSelect(index + 1);
    });
    wireSearch();
    listen(msgid_P_OPEN_SOC_TAB_ACK, [this](const Value& reply) {
        if (reply["ErrCode"].integer() == 0) showData();
    });
    listen(msgid_P_SEARCH_PLAYER_ACK, [this](const Value& reply) {
        if (reply["ErrCode"].integer() == 0) showSearchResult();
    });
    listen(msgid_P_GET_PLAYER_INFO_ACK, [](const Value& reply) {
        if (reply["ErrCode"].integer() == 0) showCard()(SocialityM::getCurPlayerInfo());
    });
    listen<DeleteFriend>([this](const DeleteFriend& parted) {
        SocialityM::removeSocPlayerByPID(FriendM::Befriended, Value(parted.playerID).whole());
        if (Node* figure = get<PageView>("PageView_PlayerLst").page(Friends - 1)->find(parted.playerID))
            figure->remove();
    });
}

/// Somebody may accept the friendship of the player while the scene runs.
void SocialityController::onStart() {
    SocialityM::init();
    on(msgid_P_FRIEND_APPLY_PASS_NTF, [this](const Reply& news) {
        std::optional<Friend> player = Friend::read(news["PassNtf"]);
        if (!player || SocialityM::getSocPlayerByPID(FriendM::Befriended, player->playerID)) return;
        player->socType = FriendM::Befriended;
        player->isOnline = true;
        SocialityM::addSocPlayer(FriendM::Befriended, *player);
        showOneArmature(*player, Friends);
        SystemPrompt(player->getDispname() + getTips("已通过你的好友请求"));
    });
    NetController::sendMsg(msgid_P_OPEN_SOC_TAB_REQ, {{"Ext", 0}});
}

void SocialityController::onExit() {
    SocialityM::cleanup();
}

// The pages

void SocialityController::showData() {
    PageView& pages = get<PageView>("PageView_PlayerLst");
    for (int page = Blacklist; page <= Applicants; ++page) pages.page(page - 1)->removeChildren();
    for (const Friend& player : SocialityM::getBlacklist()) showOneArmature(player, Blacklist);
    for (const Friend& player : SocialityM::getFriends()) showOneArmature(player, Friends);
    for (const Friend& player : SocialityM::getApplyers()) showOneArmature(player, Applicants);
    page_ = 0;
    setSelect(Friends);
}

void SocialityController::setSelect(int page) {
    if (page == page_ || page < Blacklist || page > Applicants) return;
    page_ = page;
    get<PageView>("PageView_PlayerLst").turnTo(page - 1);
    for (int dot = Blacklist; dot <= Applicants; ++dot)
        get(fmt::format("Button_Point{}", dot)).setOpacity(dot == page ? 255 : 110);
    get<Label>("Label_Title").setText(getTips(kWords[page].title));
    get<Label>("Label_Blacklist").setText(getTips(kWords[page].left));
    get<Label>("Label_Stranger").setText(getTips(kWords[page].right));
    get("ImageView_Search").setVisible(page == Friends);
    get("Button_GoLeft").setVisible(page > Blacklist);
    get("Button_GoRight").setVisible(page < Applicants);
    get("Panel_Center_Search").setVisible(false);
}

Node& SocialityController::showOneArmature(const Friend& player, int page) {
    Node& figure = get<PageView>("PageView_PlayerLst").page(page - 1)->attach(figureOf(player, kFigureScale));
    figure.setName(std::to_string(player.playerID));
    placeAtRandom(figure, page);
    figure.onTouch(*this, [this, &figure, id = player.playerID](const Touch& touch) { carry(figure, id, touch); });
    return figure;
}

/// Puts somebody to a random place, away from the others as far as there is room.
void SocialityController::placeAtRandom(Node& figure, int page) {
    const Node& sheet = *get<PageView>("PageView_PlayerLst").page(page - 1);
    const Size room = sheet.size(), own = figure.size();
    const auto between = [](float least, float most) {
        return static_cast<float>(chance::between(static_cast<int>(least), static_cast<int>(std::max(least, most))));
    };
    const float aside = std::max(own.width, kNameRoom) / 2;
    Vec2 best;
    float widest = -1;
    for (int i = 0; i < kPlacesToTry; ++i) {
        const Vec2 place{between(aside, room.width - aside),
                         between(own.height / 2, room.height - own.height / 2 - kForName)};
        float nearest = room.width;
        for (const auto& other : sheet.children())
            if (other.get() != &figure) nearest = std::min(nearest, (other->position() - place).length());
        if (nearest > widest) widest = nearest, best = place;
    }
    figure.setPosition(best);
}

// A figure in the player's hand

void SocialityController::carry(Node& figure, PlayerId player, const Touch& touch) {
    if (touch.began()) {
        putBack();  // one that still waits for an answer
        carried_ = {Ref<Node>(figure), page_, figure.position()};
        figure.moveInto(root());
        figure.setZ(100);
    }
    if (!carried_.figure || &*carried_.figure != &figure) return;
    if (touch.cancelled()) return putBack();
    figure.setWorldPosition(touch.at);
    if (!touch.ended()) return;
    if (std::hypot(touch.at.x - touch.start.x, touch.at.y - touch.start.y) < kTap) {
        putBack();
        return showPlayerInfo(player);
    }
    drop(player, touch.at);
}

void SocialityController::putBack() {
    if (!carried_.figure) return;
    Node& figure = *carried_.figure;
    figure.moveInto(*get<PageView>("PageView_PlayerLst").page(carried_.page - 1));
    figure.setZ(1);
    figure.setPosition(carried_.home);
    carried_.figure = {};
}

/// Where a hole lies under the page, the page counts.
void SocialityController::drop(PlayerId player, Vec2 at) {
    constexpr int kAccept = 1, kIgnore = 2;
    if (get("PageView_PlayerLst").hit(at)) {
        carried_.home = get<PageView>("PageView_PlayerLst").page(carried_.page - 1)->fromWorld(at);
        return putBack();
    }
    const bool left = get("ImageView_Blacklist").hit(at);
    if (!left && !get("ImageView_Stranger").hit(at)) return putBack();
    if (carried_.page == Friends) return left ? onMoveToBlacklist(player) : onDelFriend(player);

    const FriendM::Relation from = kRelations[carried_.page];
    const auto leave = [this, player, from, befriended = left] {
        if (const Friend* known = SocialityM::getSocPlayerByPID(from, player); known && befriended) {
            const Friend copy = *known;
            SocialityM::addSocPlayer(FriendM::Befriended, copy);
            showOneArmature(copy, Friends);
        }
        SocialityM::removeSocPlayerByPID(from, player);
        carried_.figure->remove();
    };
    if (carried_.page == Applicants)
        change(msgid_P_PROC_FRIEND_APPLY_REQ, player, leave, left ? kAccept : kIgnore);
    else
        change(left ? msgid_P_SEND_FRIEND_APPLY_REQ : msgid_P_MVFR_BLACKLIST_REQ, player, leave);
}

void SocialityController::change(int requestId, PlayerId player, std::function<void()> agreed, int option) {
    on(
        requestId + 1,
        [this, agreed = std::move(agreed)](const Reply&) {
            if (carried_.figure) agreed();
            carried_.figure = {};
        },
        [this](const Reply& reply) {
            NetController::refused(reply);
            putBack();
        });
    Value request{{"PlayerID", player}};
    if (option != 0) request.set("ProcOpt", option);
    NetController::sendMsg(requestId, request);
}

void SocialityController::onDelFriend(PlayerId player) {
    const auto part = [this, player] {
        change(msgid_P_DEL_FRIEND_REQ, player, [this, player] {
            SocialityM::removeSocPlayerByPID(FriendM::Befriended, player);
            carried_.figure->remove();
        });
    };
    Confirmation(*this, getTips("你真的要这么绝情吗？"), part, [this] { putBack(); });
}

void SocialityController::onMoveToBlacklist(PlayerId player) {
    const auto block = [this, player] {
        change(msgid_P_MVTO_BLACKLIST_REQ, player, [this, player] {
            if (const Friend* known = SocialityM::getSocPlayerByPID(FriendM::Befriended, player)) {
                SocialityM::addSocPlayer(FriendM::Blacklisted, *known);
                SocialityM::removeSocPlayerByPID(FriendM::Befriended, player);
            }
            Node& figure = *carried_.figure;
            carried_.page = Blacklist;
            putBack();
            placeAtRandom(figure, Blacklist);
        });
    };
    Confirmation(*this, getTips("你真的要这么绝情吗？"), block, [this] { putBack(); });
}

// Other players

void SocialityController::wireSearch() {
    get<EditBox>("NameBox").setPlaceholder(getTips("在此输入你要查找的玩家名/关键字"));
    onTap("ImageView_Search", [this] { get("Panel_Center_Search").setVisible(true); });
    onBack("Beside", [this] { get("Panel_Center_Search").setVisible(false); });
    onTap("Button_Search", [this] { onSearch(true); });
    get<ListView>("ListView_SearchResult").onEvent(*this, [this](ScrollView::Event event) {
        if (event == ScrollView::Event::Bottom && lastPage_ < pages_) onSearch(false);
    });
}

void SocialityController::onSearch(bool fresh) {
    if (fresh) {
        searched_ = get<EditBox>("NameBox").text();
        lastPage_ = pages_ = 0;
        get<ListView>("ListView_SearchResult").clear();
    }
    if (searched_.empty()) return;
    NetController::sendMsg(msgid_P_SEARCH_PLAYER_REQ,
                           {{"DispName", searched_}, {"PageSize", kOnSearchPage}, {"PageNo", lastPage_ + 1}});
}

void SocialityController::showSearchResult() {
    const SocialityM::SearchPage& page = SocialityM::getSearchResult();
    if (page.pageIdx <= lastPage_) return;
    lastPage_ = page.pageIdx;
    pages_ = (page.totalNum + kOnSearchPage - 1) / kOnSearchPage;
    ListView& list = get<ListView>("ListView_SearchResult");
    for (const Friend& player : page.playerList) {
        Node& cell = list.addCell();
        Node& figure = cell.attach(figureOf(player, kFoundScale));
        figure.setPosition(cell.size().width / 2, cell.size().height * 0.45f);
        onTap(cell, [this, id = player.playerID] { showPlayerInfo(id); });
    }
    // A list that is just full can't be scrolled to its end.
    if (list.largestOffset().y <= 0 && !page.playerList.empty() && lastPage_ < pages_) onSearch(false);
}

void SocialityController::showPlayerInfo(PlayerId player) {
    NetController::sendMsg(msgid_P_GET_PLAYER_INFO_REQ, {{"PlayerID", player}});
}
