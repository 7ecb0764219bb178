#include "city/UISysNoticeController.h"

#include "engine/ScrollView.h"
#include "engine/Slider.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "uikit/NoticeSheet.h"

#include <ctime>

namespace {

/// Writes a day as the player's language does. Without a time it is today.
std::string dayOf(const Value& seconds) {
    const std::time_t time = seconds.isNothing() ? std::time(nullptr) : static_cast<std::time_t>(seconds.whole());
    std::tm day{};
    localtime_r(&time, &day);
    return getTips("%d年%d月%d日", {day.tm_year + 1900, day.tm_mon + 1, day.tm_mday});
}

}  // namespace

void UISysNoticeController::onEnter() {
    get<Label>("Label_gm").setText(notice_["Issuer"].text());
    get<Label>("Label_date").setText(dayOf(notice_["StartTime"]));
    showText(notice_["Dsc"].text());
    get<ScrollView>("contentSV").setSlider(get<Slider>("Slider_Notice"));
    listen(msgid_P_GS_NOTICE_NTF, [this](const Value& news) {
        if (news.has("Dsc")) showText(news["Dsc"].text());
    });
    onBack("CloseBtn", [this] { close(); });
    get("Dim").onTouch(*this, [this](const Touch& touch) {
        if (touch.began()) close();
    });
}

void UISysNoticeController::showText(const std::string& text) {
    auto& view = get<ScrollView>("contentSV");
    view.inner().removeChildren();
    Label& words = view.inner().add<Label>(text, ccs::plain(18, ccs::COLOR_G_BROWNNESS));
    words.setName("lebNoticeContent");
    words.setLineSpacing(6);
    words.setWrap(view.size().width);
    fitToNotice(get("imgNoticeBg"), view, words.size().height);
    view.setInnerSize(words.size());
    words.setAnchor(0, 1);
    words.setPosition(0, view.inner().size().height);
}
