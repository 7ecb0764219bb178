#include "social/UICompenstateController.h"

#include "base/Clock.h"
#include "engine/Label.h"
#include "engine/ListView.h"
#include "framework/functions.h"
#include "social/CompenstateM.h"
#include "uikit/UICommModule.h"

void UICompenstateController::onEnter() {
    onBack("Outside", [this] { close(); });
    onTap("Button_get", [this] {
        CompenstateM::claim();
        close();
    });
    get<Label>("lebDesc").setText(CompenstateM::getDesc());
    if (!CompenstateM::getOffers().empty()) {
        const CompensationOffer& first = CompenstateM::getOffers().front();
        const timing::Date date = timing::date(first.StartTime);
        if (first.StartTime > 0)
            get<Label>("Label_date").setText(getTips("compensation_date", {date.year, date.month, date.day}));
        get<Label>("Label_name").setText(first.Issuer);
    }
    refreshLv();
}

void UICompenstateController::refreshLv() {
    std::vector<RewardEntry> all;
    for (const CompensationOffer& offer : CompenstateM::getOffers())
        all.insert(all.end(), offer.rewards.begin(), offer.rewards.end());
    get<ListView>("ScrollView_Reward").fill(all, [](Node& cell, const RewardEntry& reward) {
        UICommModule::put(cell.get("ImageView_frame"), UICommModule::createImgByParams(reward));
        const bool item = reward.kind == RewardEntry::Item;
        cell.get<Label>("Label_Amount").setText((item ? "X   " : "") + std::to_string(reward.count));
    });
}
