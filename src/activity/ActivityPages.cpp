#include "activity/ActivityPages.h"

#include "activity/ActivityMgr.h"
#include "activity/actCodeController.h"
#include "activity/actEatFoodController.h"
#include "activity/actInvitationController.h"
#include "activity/actLevelUpController.h"
#include "activity/actMonthCardController.h"
#include "activity/actQuestionnaireController.h"
#include "activity/actRebateController.h"
#include "activity/actShareController.h"
#include "activity/actSignController.h"
#include "activity/actUseGoldController.h"

#include <algorithm>

namespace {

template <class Page>
void fill(Node& page) {
    addComponent<Page>(page);
}

constexpr ActivityPage kPages[] = {
    {ActivityQueue::OldLevelUp, "LevelUp", fill<actLevelUpController>},
    {ActivityQueue::LevelUp, "LevelUp", fill<actLevelUpController>},
    {ActivityQueue::EatFood, "EatFood", fill<actEatFoodController>},
    {ActivityQueue::MonthCard, "MonthCard", fill<actMonthCardController>},
    {ActivityQueue::Code, "Code", fill<actCodeController>},
    {ActivityQueue::Share, "Share", fill<actShareController>},
    {ActivityQueue::Questionnaire, "Questionnaire", fill<actQuestionnaireController>},
    {ActivityQueue::Sign, "Sign", fill<actSignController>},
    {ActivityQueue::Invitation, "Invitation", fill<actInvitationController>},
    {ActivityQueue::Rebate, "Rebate", fill<actRebateController>},
    {ActivityQueue::UseGold, "UseGold", fill<actUseGoldController>},
};

}  // namespace

int ActivityPage::key() const {
    return (queueId == ActivityQueue::OldLevelUp ? ActivityQueue::LevelUp : queueId) - 1;
}

const ActivityPage* findPage(int queueId) {
    const auto found = std::ranges::find(kPages, queueId, &ActivityPage::queueId);
    return found == std::end(kPages) ? nullptr : found;
}
