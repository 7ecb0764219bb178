#include "activity/ThresholdPage.h"

#include "engine/ListView.h"
#include "framework/ccs.h"
#include "network/NetController.h"
#include "uikit/UICommModule.h"

#include <algorithm>

namespace {

constexpr int kNoList = 1;  // an error code that the player needn't hear of
constexpr int kMostRewards = 6;
constexpr std::size_t kSeconds = 3;  // how many letters at the end of a time tell its seconds
constexpr double kBeforeScroll = 0.5, kScroll = 0.3;

std::string withoutSeconds(const Value& time) {
    const std::string text = time.text();
    return text.substr(0, text.size() - std::min(text.size(), kSeconds));
}

}  // namespace

ThresholdPage::Threshold ThresholdPage::Threshold::read(const Value& entry) {
    Threshold threshold{.ID = entry["ID"].integer(),
                        .Title = entry["Title"].text(),
                        .HasNum = entry["HasNum"].amount(),
                        .MaxNum = entry["MaxNum"].amount(),
                        .IsReward = entry["IsReward"].integer() != 0};
    for (const Value& reward : entriesOf(entry, "EncInfo", "EncNum"))
        if (std::ssize(threshold.rewards) < kMostRewards)
            threshold.rewards.push_back({.kind = reward["EncResID"].integer(),
                                         .count = reward["EncResIDParam1"].amount(),
                                         .id = reward["EncResIDParam2"].integer()});
    return threshold;
}

void ThresholdPage::onEnter() {
    on(
        look_.request + 1, [this](const Reply& reply) { onList(reply); },
        [](const Reply& reply) {
            if (reply.errCode() != kNoList) NetController::refused(reply);
        });
    keepFresh([this] { requestList(); });
}

void ThresholdPage::requestList() {
    NetController::sendMsg(look_.request);
}

/// When nothing has changed, the player keeps his place in the list.
void ThresholdPage::onList(const Reply& reply) {
    if (std::exchange(told_, reply.data) == reply.data) return;
    thresholds_.clear();
    for (const Value& entry : entriesOf(reply.data, look_.list, "ListNum"))
        thresholds_.push_back(Threshold::read(entry));
    get<Label>(look_.time).setText(withoutSeconds(reply["BeginTime"]) + " ~ " + withoutSeconds(reply["EndTime"]));
    build();
}

void ThresholdPage::setClaimed(int id) {
    for (Threshold& threshold : thresholds_)
        if (threshold.ID == id) threshold.IsReward = true;
    build();
}

/// Fills the list where it stands, and then moves it to the first reward that the player doesn't have yet.
void ThresholdPage::build() {
    auto& list = get<ListView>(look_.rows);
    const Vec2 offset = list.offset();
    list.fill(thresholds_, [this](Node& row, const Threshold& one) { fillRow(row, one); });
    list.finishFilling();
    list.setOffset(offset);
    performWithDelay([this] { showFirstOpen(); }, kBeforeScroll);
}

void ThresholdPage::fillRow(Node& row, const Threshold& threshold) {
    row.get<Label>(look_.title).setText(threshold.Title);
    Label& progress = row.get<Label>(look_.progress);
    progress.setText(fmt::format("{}/{}", threshold.HasNum, threshold.MaxNum));
    progress.setColor(threshold.isReached() ? ccs::kGain : ccs::kLack);
    progress.setVisible(!threshold.isClaimed());
    row.get(look_.mask).setVisible(threshold.isClaimed());
    UICommModule::putRewards(*this, row.get(look_.rewards), threshold.rewards, kMostRewards);
    showAction(row, threshold);
}

void ThresholdPage::showFirstOpen() {
    if (thresholds_.empty()) return;
    const auto open = std::ranges::find(thresholds_, false, &Threshold::isClaimed);
    const bool atTop = open == thresholds_.end() || open == thresholds_.begin();
    const auto place = atTop ? 0 : static_cast<float>(open - thresholds_.begin() + 1);
    get<ListView>(look_.rows).scrollToPercent({0, place * 100 / static_cast<float>(thresholds_.size())}, kScroll);
}
