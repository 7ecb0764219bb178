#include "social/UIChatController.h"

#include "base/Clock.h"
#include "base/Text.h"
#include "dialogs/UISystemTips.h"
#include "engine/Button.h"
#include "engine/EditBox.h"
#include "engine/ListView.h"
#include "engine/Slider.h"
#include "framework/functions.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "social/FriendM.h"
#include "uikit/FriendDialog.h"
#include "uikit/Portrait.h"
#include "uikit/SendButton.h"
#include "uikit/UICommModule.h"

namespace {

constexpr int MAX_CHAT_MSG_LEN = 60;          // as `textUnits` counts
constexpr double kBetweenLines = 10;          // seconds that the player must wait
constexpr double kBetweenTaps = 3;            // seconds after a line in which the button does nothing
constexpr double kSlide = 0.5;                // seconds
constexpr float kInside = 344, kAway = -380;  // the panel's middle
constexpr float kBehindName = 10;             // where the VIP badge begins

/// When the player has said something last, on a clock that nobody can set back. It counts over all visits to the city.
double lastWorldMsgTime = -kBetweenLines - 1;

void tellTooLong() {
    const std::string room = getTips("donot_exceed_text", {MAX_CHAT_MSG_LEN / 2, MAX_CHAT_MSG_LEN});
    UISystemTips::SystemTips(joined(getTips("msg_too_big"), ',', room));
}

}  // namespace

void UIChatController::onAwake() {
    get<EditBox>("Edit").setPlaceholder(getTips("input_what_you_say"), {0x84, 0x90, 0xb8});
    onTap("Button_Chat", [this] { changeChat(true); });
    onTap("Button_Close", [this] { changeChat(false); });
    onTap("Button_Send", [this] { send(); });
    get<ListView>("ListView_Content").setSlider(get<Slider>("Slider_1"));
    greyWithoutText(*this, get<Button>("Button_Send"), get<EditBox>("Edit"));
    onTap("ImageView_Channel1", [] {});  // there is no other channel; only the click is heard
}

void UIChatController::onEnter() {
    listen<NewChatRecords>([this](const NewChatRecords& news) {
        if (openFull_) get<ListView>("ListView_Content").whenFree([this] { showRecords(); });
        if (!news.said.empty() && get<EditBox>("Edit").text() == news.said) get<EditBox>("Edit").setText("");
    });
    FriendM::askForMessages();
}

void UIChatController::onExit() {
    ChatM::SaveMaxSn();
}

void UIChatController::changeChat(bool open) {
    if (open == openFull_) return;
    openFull_ = open;
    open ? ChatM::registerReq() : ChatM::unregisterReq();
    if (open) ChatM::SendGetChatListReqToServer();
    root().setTouchable(open);  // so that nothing beneath can be touched
    if (open) showRecords();
    showPanel(open);
}

void UIChatController::showPanel(bool open) {
    Node &panel = get("FullChatPanel"), &bar = get("TinyChatPanel"), &ground = get("ImageView_Bg");
    ground.stopActions();
    if (open) {
        panel.setVisible(true);
        bar.setVisible(false);
        ground.setX(kAway);
        ground.run(moveTo(kSlide, {kInside, ground.position().y}).ease(Ease::SineOut));
        return;
    }
    const auto put = [this, &panel, &bar] {
        panel.setVisible(false);
        bar.setVisible(true);
        if (Node* dialog = find("FriendDialog")) dialog->remove();
    };
    ground.run(sequence({moveTo(kSlide, {kAway, ground.position().y}).ease(Ease::SineIn), call(put)}));
}

/// The newest line stands on top.
void UIChatController::showRecords() {
    const std::vector<ChatRecord>& records = ChatM::getRecord(ChatM::kWorld);
    get("Empty").setVisible(records.empty());
    ListView& list = get<ListView>("ListView_Content");
    list.fill(std::vector<ChatRecord>(records.rbegin(), records.rend()),
              [this](Node& cell, const ChatRecord& record) { showRecord(cell, record); });
    list.setOffset({});
}

void UIChatController::showRecord(Node& cell, const ChatRecord& record) {
    Label& name = cell.get<Label>("Label_Name");
    name.setText(record.playerName);
    Node& vip = cell.get("Image_VIP");
    vip.setX(name.position().x + name.size().width + kBehindName);
    UICommModule::showVip(vip, record.vipLvl);
    cell.get<Label>("Label_Time").setText(record.chatTime);
    cell.get<Label>("Label_Str").setText(record.content);
    cell.get<Label>("Label_Level").setText(record.level);
    Node& icon = cell.get("Image_Icon");
    UICommModule::put(icon, createPortrait(record.heroID, icon.size().width));
    onTap(cell.get("Image_Bg"), [this, player = std::to_string(record.playerID)] {
        if (player != PlayerM::getPlayerId()) UICommModule::offerFriendship(*this, player);
    });
}

void UIChatController::send() {
    if (!NetController::isConnect() || justSent_.running()) return;
    const std::string& text = get<EditBox>("Edit").text();
    if (text.empty()) return UISystemTips::SystemTips(punctuated(getTips("cannot_sent_blank_msg"), '.'));
    if (textUnits(text) > MAX_CHAT_MSG_LEN) return tellTooLong();
    if (timing::now() - lastWorldMsgTime <= kBetweenLines) return UISystemTips::SystemTips("say_fast_please_wait");
    lastWorldMsgTime = timing::now();
    justSent_ = performWithDelay([] {}, kBetweenTaps);
    ChatM::SendChatReqToServer(text);
}
