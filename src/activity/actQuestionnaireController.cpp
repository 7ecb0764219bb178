#include "activity/actQuestionnaireController.h"

#include "activity/ActivityMainController.h"
#include "dialogs/UISystemTips.h"
#include "engine/Button.h"
#include "engine/CheckBox.h"
#include "messages/MsgID.h"
#include "network/NetController.h"

#include <algorithm>

namespace {

constexpr std::size_t kOffered = 2;    // of the activity's items, how many are looked at
constexpr std::size_t kOneColumn = 3;  // so many choices stand under each other
constexpr float kLine = 62;            // from one choice to the one below it

/// The questionnaire that the player can answer now, or 0.
int openItem() {
    const ActivityQueue* queue = ActivityMgr::getDataByID(ActivityQueue::Questionnaire);
    for (std::size_t i = 0; queue && i < std::min(queue->items.size(), kOffered); ++i)
        if (queue->items[i].status == ActivityItem::Claimable) return queue->items[i].ActivityItemID;
    return 0;
}

}  // namespace

void actQuestionnaireController::onEnter() {
    onTap("Btn_Left", [this] { turn(-1); });
    onTap("Btn_Right", [this] { turn(1); });
    onTap("Btn_submit",
          [this] { NetController::sendMsg(msgid_P_OPACTIVITYQUESTIONSUBMIT_REQ, questionnaire_.answers()); });
    on(msgid_P_OPACTIVITYQUESTIONSUBMIT_ACK, [this](const Reply& reply) {
        ActivityMainController::openActivityReward(ActivityQueue::Questionnaire, item_, reply.data);
        showQuestions(false);
    });

    // The answers that the player has given so far stay while the same questionnaire is open.
    listen(msgid_P_OPACTIVITYPAGE_ACK, [this] {
        if (openItem() != item_) begin();
    });
    begin();
}

void actQuestionnaireController::begin() {
    item_ = openItem();
    questionnaire_ = Questionnaire(item_);
    const bool asks = questionnaire_.pages() > 0;
    showQuestions(asks);
    if (asks) createQuestion(1);
}

void actQuestionnaireController::createQuestion(int page) {
    page_ = page;
    const Questionnaire::Question& question = questionnaire_.show(page);
    get<Label>("queTitle").setText(question.text);
    showChoices(question);
    // A grey arrow can still be tapped, but leads nowhere.
    get<Button>("Btn_Left").setBright(page > 1);
    get<Button>("Btn_Right").setBright(page < questionnaire_.pages());
    get("Btn_submit").setVisible(page == questionnaire_.pages());
}

void actQuestionnaireController::showChoices(const Questionnaire::Question& question) {
    Node& place = get("quePanel");
    place.removeChildren();
    const std::size_t count = question.choices.size(), columns = count <= kOneColumn ? 1 : 2;
    const std::size_t lines = (count + columns - 1) / columns;
    const Size room = place.size();
    for (std::size_t i = 0; i < count; ++i) {
        auto& box = place.attach(get(question.severalChoices ? "CheckBox_2" : "CheckBox_1").clone());
        box.setVisible(true);
        box.setName(fmt::format("Choice{}", i + 1));
        box.setPosition(
            room.width * (static_cast<float>(i % columns) + 0.5f) / static_cast<float>(columns),
            room.height / 2 + kLine * (static_cast<float>(lines - 1) / 2 - static_cast<float>(i / columns)));
        box.get<Label>("ckBoxLabel").setText(question.choices[i]);
        onTap(box, [this, i] { choose(i); });
    }
    showChosen();
}

/// A tap switches the box itself. Where only one choice is allowed, the others go out.
void actQuestionnaireController::choose(std::size_t choice) {
    const std::string name = fmt::format("Choice{}", choice + 1);
    questionnaire_.choose(page_, choice, get<CheckBox>(name).selected());
    showChosen();
}

void actQuestionnaireController::showChosen() {
    const std::vector<bool>& chosen = questionnaire_.show(page_).chosen;
    for (std::size_t i = 0; i < chosen.size(); ++i)
        get<CheckBox>(fmt::format("Choice{}", i + 1)).setSelected(chosen[i]);
}

void actQuestionnaireController::turn(int pages) {
    const int page = page_ + pages;
    if (page < 1 || page > questionnaire_.pages()) return;
    if (!questionnaire_.show(page_).isAnswered()) return UISystemTips::SystemTips("activityquestiontip");
    createQuestion(page);
}

void actQuestionnaireController::showQuestions(bool shown) {
    for (const char* widget : {"Btn_Left", "Btn_Right", "Btn_submit", "quePanel", "queTitle"})
        get(widget).setVisible(shown);
    get("thanksLabel").setVisible(!shown);
}
