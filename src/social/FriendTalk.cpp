#include "social/FriendTalk.h"

#include "base/Text.h"
#include "engine/Button.h"
#include "engine/EditBox.h"
#include "engine/ScrollView.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"
#include "social/FriendM.h"
#include "social/UIFriendController.h"
#include "uikit/Portrait.h"
#include "uikit/SendButton.h"

namespace {

// Points, from the upper left corner of the page
constexpr float kLeft = 69, kRight = 298;         // where their bubbles begin, and where the player's own end
constexpr float kTheirHead = 30, kOwnHead = 334;  // the middle of a head
constexpr float kHead = 46, kWidest = 236, kBorder = 10;
constexpr float kNameRoom = 34, kBetween = 14, kLeastStep = 52;
const TextStyle kWords{.size = 18, .outline = 1.8f, .outlineColor = {0x10, 0x28, 0x5e}};
const TextStyle kName{.size = 17, .color = ccs::kInk};

/// Puts a message below the node's lower left corner, and gives how far below it the next one stands.
float addMessage(Node& page, const PrivateMsg& message, const Friend& partner, float top) {
    const bool own = message.isRecv == 1;
    const float above = own ? 0 : kNameRoom;
    const auto at = [top](float x, float below) { return Vec2{x, -top - below}; };

    auto words = std::make_unique<Label>(oneLine(message.content), kWords);
    if (words->size().width > kWidest) words->setWrap(kWidest);
    const Size size{words->size().width + 2 * kBorder, words->size().height + kBorder};
    const float edge = own ? kRight : kLeft;

    Panel& bubble = page.add<Panel>(size);
    bubble.setName("Bubble");
    bubble.setBackground(res::common("soc_bubble"));
    bubble.setAnchor(own ? 1 : 0, 1);
    bubble.setPosition(at(edge, above));
    words->setName("Words");
    bubble.attach(std::move(words)).setPosition(size.center());

    Sprite& tail = page.add<Sprite>(res::common("soc_tail"));
    tail.setScale(own ? -0.7f : 0.7f, 0.7f);
    tail.setPosition(at(edge + (own ? 3.0f : -3.0f), above + 18));

    Node& head = page.attach(createPortrait(own ? PlayerM::getCaptainID() : partner.captainKID, kHead));
    head.setPosition(at(own ? kOwnHead : kTheirHead, above + 20));
    if (!own) {
        Label& name = page.add<Label>(partner.getDispname(), kName);
        name.setBox({kWidest, 22}, true);
        name.setAnchor(0, 0.5f);
        name.setPosition(at(kLeft, kNameRoom / 2));
    }
    return above + std::max(size.height + kBetween, kLeastStep);
}

}  // namespace

void FriendTalk::onEnter() {
    get<EditBox>("TalkBox").setPlaceholder(getTips("str_input_said"));
    onTap("chat_sentBtn", [this] { send(); });
    greyWithoutText(*this, get<Button>("chat_sentBtn"), get<EditBox>("TalkBox"));
    onTap("chatClose_btn", [this] {
        currentTalkID_ = 0;
        album_.showPage(UIFriendController::Page::Empty);
        album_.refreshList();
    });
    listen(msgid_P_PRIV_MSG_NTF, [this](const Value& news) { onMessage(news["PlayerID"].whole()); });
    listen(msgid_P_GET_OFLMSG_LST_ACK, [this] {
        const Friend* talk = FriendM::GetChatListById(currentTalkID_);
        onMessage(talk && talk->isShowGreen ? currentTalkID_ : 0);
    });
    listen(msgid_P_SEND_PRIV_MSG_ACK, [this](const Value& reply) {
        if (reply["ErrCode"].integer() != 0 || reply["PlayerID"].whole() != currentTalkID_) return;
        EditBox& box = get<EditBox>("TalkBox");
        if (box.text() == reply["Content"].text()) box.setText("");
        refushTalkList();
    });
}

void FriendTalk::talkWithSomeOne(PlayerId player) {
    const bool fresh = FriendM::readMessages(player), other = std::exchange(currentTalkID_, player) != player;
    album_.showPage(UIFriendController::Page::Talk);
    if (fresh || other) refushTalkList();
}

void FriendTalk::send() {
    const std::string& text = get<EditBox>("TalkBox").text();
    if (currentTalkID_ == 0 || text.empty() || text == getTips("str_input_said")) return;
    FriendM::sendPrivMsg(currentTalkID_, text);
}

/// What the partner says counts as read, also while something else stands on the page.
void FriendTalk::onMessage(PlayerId sender) {
    if (sender != 0 && sender == currentTalkID_) {
        FriendM::readMessages(sender, false);
        refushTalkList();
    }
    album_.refreshList();
}

void FriendTalk::refushTalkList() {
    ScrollView& view = get<ScrollView>("chat_scroll");
    view.inner().removeChildren();
    const Friend* conversation = FriendM::GetChatListById(currentTalkID_);
    if (!conversation) return;
    Node& page = view.inner().add<Node>();
    float height = 0;
    for (const PrivateMsg& message : conversation->chatLog) height += addMessage(page, message, *conversation, height);
    view.setInnerSize({view.size().width, height});
    page.setPosition(0, view.inner().size().height);
    view.setOffset(view.largestOffset());
}
