#include "dialogs/MessageBox.h"

#include "engine/Stage.h"
#include "engine/Touch.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/Screen.h"
#include "framework/functions.h"

namespace {

constexpr int kPriority = -200, kDim = 200;
// The picture's ribbon rises above the window, so the picture stands a little higher than the screen's middle.
constexpr float kRibbon = 12, kTitleBelowTop = 30, kButtonsAboveBottom = 48, kButtonsApart = 80;
constexpr float kTextMiddle = 136;
constexpr Color kGold{0xff, 0xd3, 0x5a}, kRibbonShade{0x5a, 0x0f, 0x1c};
constexpr Size kTextRoom{340, 100};

std::string inLanguage(std::string_view picture) {
    return getLanguagePath(res::common(picture));
}

}  // namespace

MessageBox::MessageBox() : TouchLayer(kPriority, true) {
    setName("SystemDlg");
    setVisible(false);
    add<ColorLayer>(Color{0, 0, 0, 255}, kDim);
    box_ = &add<Sprite>(res::common("comm_popup4"));
    box_->setPosition(Screen.cx, Screen.cy + kRibbon);

    const Vec2 titleAt{box_->size().width / 2, box_->size().height - kTitleBelowTop};
    usualTitle_ = &box_->add<Sprite>();
    usualTitle_->setPosition(titleAt);
    TextStyle gold = ccs::outlined(30, kGold);
    gold.outlineColor = kRibbonShade;
    title_ = &box_->add<Label>(std::string(), gold);
    title_->setPosition(titleAt);

    text_ = &box_->add<Label>(std::string(), ccs::plain(22, ccs::COLOR_G_BROWNNESS));
    text_->setName("Text");
    text_->setLineSpacing(7);
    text_->setBox(kTextRoom, true);
    text_->setAlign(AlignX::Center);
    text_->setPosition(box_->size().width / 2, kTextMiddle);

    cancel_ = &addButton("CancelBtn", "comm_btnRedBack", false);
    ok_ = &addButton("OkBtn", "comm_btnGreenBackBack", true);
}

Button& MessageBox::addButton(std::string_view name, std::string_view picture, bool ok) {
    Button& button = box_->add<Button>(res::common(picture), res::common(std::string(picture) + "_sel"));
    button.setName(std::string(name));
    Sprite& caption = button.add<Sprite>();
    caption.setName("Caption");
    caption.setPosition(button.size().center());
    button.onTap(*this, [this, ok] {
        Audio::playSound("SFX_002");
        answer(ok);
    });
    return button;
}

int MessageBox::ask(const std::string& text, std::function<void(bool)> answer, const UISystemTips::Dialog& dialog) {
    if (stays_) return 0;
    showTitle(dialog.title);
    text_->setText(text);
    showButtons(dialog.buttons);
    answer_ = std::move(answer);
    stays_ = dialog.stays;
    ++number_;
    openAgain();
    return number_;
}

void MessageBox::showTitle(const std::string& title) {
    usualTitle_->setPicture(title.empty() ? inLanguage("comm_WarmPromptTitle_cn") : "");
    title_->setText(title);
}

void MessageBox::showButtons(UISystemTips::Buttons buttons) {
    const bool both = buttons == UISystemTips::OkCancel;
    const float middle = box_->size().width / 2;
    cancel_->setVisible(both);
    cancel_->setPosition(middle - kButtonsApart, kButtonsAboveBottom);
    ok_->setPosition(both ? middle + kButtonsApart : middle, kButtonsAboveBottom);
    ok_->get<Sprite>("Caption").setPicture(inLanguage("comm_ok_cn"));
    cancel_->get<Sprite>("Caption").setPicture(inLanguage("comm_no_cn"));
}

void MessageBox::openAgain() {
    ++openings_;
    setVisible(true);
    touches::dropSecondTap();  // on the same button, it would answer a question that nobody has read
}

void MessageBox::close() {
    if (!stays_) setVisible(false);
}

void MessageBox::answer(bool ok) {
    stays_ = false;
    const int opening = openings_;
    const std::function<void(bool)> answer = answer_;
    if (answer) stage::guard([&] { answer(ok); });
    if (opening == openings_) close();  // otherwise the answer has opened the next question
}
