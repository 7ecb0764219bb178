#include "social/UIEmailController.h"

#include "engine/ListView.h"
#include "engine/Slider.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "menu/GameM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "uikit/UICommModule.h"

namespace {

constexpr int kColumns = 4;
constexpr float kGap = 12;  // between the text and what lies in the letter
const TextStyle kInk{.size = 18, .color = ccs::kInk};
constexpr const char* kCloseSound = "SFX_003";

}  // namespace

void UIEmailController::onEnter() {
    for (const char* tab : {"sysBtn", "friBtn"}) get(tab).setVisible(GameM::isGivePhy());
    onTap(
        "sysBtn", [this] { choosePage(EmailM::System); }, kCloseSound);
    onTap(
        "friBtn", [this] { choosePage(EmailM::Friends); }, kCloseSound);
    for (const char* later : {"Button_noFileClose", "Button_FileClose"})
        onBack(later, [this] {
            putAway();
            loadEmailList();
        });
    onBack("Button_ContentClose", [this] { close(); });
    onTap("Button_Get", [this] {
        taken_ = open_;
        NetController::sendMsg(msgid_P_GETMAILFILE_REQ, {{"Idx", taken_}});
    });
    listen(msgid_P_OPMAILTAB_ACK, [this] { get<ListView>("ScrollView_Content").whenFree([this] { renew(); }); });
    listen(msgid_P_MAIL_READ_ACK, [this] { openMail(marked_); });
    listen(msgid_P_GETMAILFILE_ACK, [this] {
        EmailM::delByid(taken_);
        if (open_ != 0 && open_ == taken_) showTaken();
        loadEmailList();
        NetController::askAgain();  // the server tells only of the first new letter, and others may have come
    });
    listen<OnTipNtfEmail>([](const OnTipNtfEmail& news) {
        if (news.show) NetController::askAgain();
    });
    get<ScrollView>("ScrollView_Content").setSlider(get<Slider>("Slider_email"));
    get<ScrollView>("ScrollView_Content2").setSlider(get<Slider>("Slider_File"));
    choosePage(EmailM::System);
    keepFresh([] { NetController::sendMsg(msgid_P_OPMAILTAB_REQ, {{"Ext", 0}}); });
}

/// The server then tells anew whether the button of the mail needs its mark.
void UIEmailController::onExit() {
    NetController::sendMsg(msgid_P_LOAD_REQ, Value::object({}), false);
}

void UIEmailController::choosePage(EmailM::Page page) {
    page_ = page;
    const bool friends = page == EmailM::Friends;
    static_cast<Panel&>(get("sysBtn")).setBackground(res::common(friends ? "kit_tab" : "kit_tab_chosen"));
    static_cast<Panel&>(get("friBtn")).setBackground(res::common(friends ? "kit_tab_chosen" : "kit_tab"));
    if (friends) get("friImage3").setVisible(false);
    putAway();
    loadEmailList();
    get<ListView>("ScrollView_Content").setOffset({});
}

// The list

void UIEmailController::renew() {
    if (!EmailM::getMail(open_)) open_ = 0;
    loadEmailList();
    get("friImage3").setVisible(page_ != EmailM::Friends && EmailM::checkFriList());
}

void UIEmailController::loadEmailList() {
    shown_ = EmailM::getMails(page_);
    Label& empty = get<Label>("Empty");
    empty.setVisible(shown_.empty());
    empty.setText(getTips("no_mail_yet"));
    ListView& list = get<ListView>("ScrollView_Content");
    const Vec2 place = list.offset();
    list.fill(shown_, [this](Node& row, const MailRecord& mail) { loadItem(row, mail); });
    list.setOffset(place);
    showOpenOne();
}

/// The rows stay where they are, because a second tap may follow.
void UIEmailController::showOpenOne() {
    get("Letter").setVisible(open_ != 0);
    get("Hint").setVisible(open_ == 0);
    get("HintText").setVisible(!shown_.empty());
    const ListView& list = get<ListView>("ScrollView_Content");
    for (int i = 0; i < list.count(); ++i)
        if (const MailRecord* mail = EmailM::getMail(shown_[static_cast<std::size_t>(i)].Idx))
            showState(*list.cell(i), *mail);
}

void UIEmailController::loadItem(Node& row, const MailRecord& mail) {
    showState(row, mail);
    Label &tip = row.get<Label>("Label_SendTip"), &sender = row.get<Label>("Label_Send");
    tip.setText(captioned(getTips("emailitemtext"), ""));
    sender.setX(tip.position().x + tip.size().width + 4);
    sender.setText(mail.FromDspName);
    row.get<Label>("Label_EmailTitle").setText(mail.MailTitle);
    row.get<Label>("Label_Time").setText(mail.SendTime);
    onTap(row, [this, idx = mail.Idx] { touchMail(idx); });
}

void UIEmailController::showState(Node& row, const MailRecord& mail) {
    const bool read = mail.ReadFlag == 1;
    row.get("Chosen").setVisible(mail.Idx == open_);
    row.get("Unread").setVisible(!read);
    row.get<Sprite>("Image_LookState").setPicture(res::common(read ? "soc_mail_open" : "soc_mail"));
    row.setOpacity(read ? 200 : 255);
}

// The letter

void UIEmailController::touchMail(int idx) {
    const MailRecord* mail = EmailM::getMail(idx);
    if (!mail || mail->ReadFlag == 1 || idx == open_) return openMail(idx);
    marked_ = idx;
    NetController::sendMsg(msgid_P_MAIL_READ_REQ, {{"Idx", idx}});
}

void UIEmailController::openMail(int idx) {
    const MailRecord* mail = EmailM::getMail(idx);
    if (!mail) return;
    if (open_ != idx) putAway();
    open_ = idx;
    get<Label>("Label_Title").setText(mail->MailTitle);
    get<Label>("Label_SendMan").setText(captioned(getTips("emailitemtext"), mail->FromDspName));
    get("Panel_File").setVisible(mail->hasFile);
    get("Panel_noFile").setVisible(!mail->hasFile);

    ScrollView& view = get<ScrollView>("ScrollView_Content2");
    view.inner().removeChildren();
    Label& words = view.inner().add<Label>(mail->MailContent, kInk);
    words.setName("emailContent");
    words.setLineSpacing(6);
    words.setWrap(view.size().width - 2 * kGap);
    words.setAnchor(0, 1);

    Node& place = view.inner().add<Node>();
    place.setName("Rewards");
    const float step = view.size().width / kColumns;
    const int rows = mail->hasFile ? (static_cast<int>(mail->rewards.size()) + kColumns - 1) / kColumns : 0;
    place.setSize(Size{view.size().width - kGap, step * static_cast<float>(rows)});
    place.setAnchor(0, 1);
    view.setInnerSize({view.size().width, words.size().height + kGap + place.size().height});
    words.setPosition(kGap / 2, view.inner().size().height);
    place.setPosition(0, words.position().y - words.size().height - kGap);
    if (rows > 0) UICommModule::putRewards(*this, place, mail->rewards, kColumns);
    view.setOffset({});
    showOpenOne();
}

/// The letter goes, and what lay in it rises out of it.
void UIEmailController::showTaken() {
    constexpr double kRise = 0.7;  // seconds
    constexpr float kHeight = 90;
    open_ = 0;
    Node& things = get("Rewards");
    const Vec2 place = things.worldPosition();
    things.setName("Taken");
    things.setEnabled(false);
    things.moveInto(root());
    things.setPosition(root().fromWorld(place));
    things.run(together({moveBy(kRise, {0, kHeight}).ease(Ease::SineOut),
                         sequence({delay(kRise / 2), fadeOut(kRise / 2), removeSelf()})}));
}

void UIEmailController::putAway() {
    EmailM::setReadEmail(std::exchange(open_, 0));
}
