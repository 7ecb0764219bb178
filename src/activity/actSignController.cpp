#include "activity/actSignController.h"

#include "activity/ActivityMgr.h"
#include "catalogue/HeroM.h"
#include "catalogue/ItemM.h"
#include "effects/cae.h"
#include "engine/RichText.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "uikit/UICommModule.h"

#include <algorithm>

namespace {

constexpr int kDays = 7;
constexpr double kFlash = 0.5;  // seconds
constexpr float kStarsApart = 42, kPrizeIcon = 1.3f, kHeroScale = 1.15f;
constexpr float kWords = 16;
constexpr float kBelowStars = 54, kWithoutStars = 75;  // heights of the words

const Value& dayEntry(int day) {
    return ActivityMgr::getSignData()["GoodIF"][day - 1];
}
int dayCount() {
    return std::min(static_cast<int>(ActivityMgr::getSignData()["GoodIF"].items().size()), kDays);
}

RewardEntry mainReward(const Value& day) {
    return {.kind = day["EncType"].integer(), .count = day["EncNum"].integer(), .id = day["EncID"].integer()};
}

std::string slotOf(int day) {
    return fmt::format("Panel_item_{}", day);
}

/// How the line below the prize calls a reward that is no hero.
std::string nameOf(const RewardEntry& reward) {
    constexpr std::pair<int, const char*> kNames[] = {
        {RewardEntry::Coins, "onlygold"},     {RewardEntry::Gems, "gem"},
        {RewardEntry::Stamina, "onlyphy"},    {RewardEntry::SkillPoints, "skill_point"},
        {RewardEntry::Experience, "onlyexp"}, {RewardEntry::Rune, "onlyrune"},
        {RewardEntry::Honour, "honorvalue"}};
    for (const auto& [kind, name] : kNames)
        if (reward.kind == kind) return getTips(name);
    const bool souls = reward.kind == RewardEntry::Souls;
    return souls || reward.kind == RewardEntry::Item ? ItemM::getChinaName(reward.id, souls) : " ";
}

void showState(Node& slot, bool isSigned, bool waits) {
    slot.get<Sprite>("Image_itemBg").setPicture(res::picture(waits ? "activity_step_next" : "activity_step"));
    slot.get("Image_itemget").setVisible(isSigned);
    slot.get("Image_itemhook").setVisible(isSigned);
    slot.get("Today").setVisible(waits);
    Node& frame = slot.get("Flash");
    frame.setVisible(waits);
    frame.stopActions();
    if (waits) frame.run(sequence({fadeTo(kFlash, 255), fadeTo(kFlash, 100)}).forever());
}

}  // namespace

void actSignController::onEnter() {
    listen(msgid_P_OP_SIGNINCONTINUE_ACK, [this] { build(); });
    on(msgid_P_SIGNINCONTINUE_ACK, [this](const Reply&) { onSigned(); });
}

void actSignController::build() {
    for (int day = 1; day <= kDays; ++day) showDay(day);
    showPrize();
}

void actSignController::showDay(int day) {
    Node& slot = get(slotOf(day));
    slot.setVisible(day <= dayCount());
    if (!slot.visible()) return;
    const Value& data = ActivityMgr::getSignData();
    const int signedDays = data["GDayNum"].within(0, kDays);
    const bool waits = day == signedDays + 1 && data["IsSign"].integer() == 0;
    slot.get<Sprite>("Image_itemtitle").setPicture(res::picture(fmt::format("comm_actsign{}_cn", day)));
    UICommModule::put(slot.get("Icon"), UICommModule::createImgByParams(mainReward(dayEntry(day))));
    showState(slot, day <= signedDays, waits);
    onTap(slot, [this, day] { sign(day); });
    slot.setTouchable(waits);
}

void actSignController::sign(int day) {
    tapped_ = day;
    NetController::sendMsg(msgid_P_SIGNINCONTINUE_REQ);
}

/// The server tells the player's new totals by itself.
void actSignController::onSigned() {
    const int day = std::exchange(tapped_, 0);
    if (day == 0) return;
    Node& slot = get(slotOf(day));
    slot.setTouchable(false);
    showState(slot, true, false);
    NotificationCenter::postEvent(
        ShowRewards{.title = getTips("signactdayreward", {day}),
                    .rewards = rewardsOfDay(dayEntry(day)),
                    .seen = [] { NotificationCenter::postEvent(HideActivityTips{ActivityQueue::Sign}); }});
}

/// A hero stands on the stage himself. Without one it is the reward of the last day.
void actSignController::showPrize() {
    Node& stage = get("Image_herobg");
    stage.removeChildren();
    const Value& data = ActivityMgr::getSignData();
    const int hero = data["HeroID"].integer(), days = dayCount();
    const bool isHero = !HeroM::getAnimationName(hero).empty();
    const int stars = isHero ? data["HeroStar"].within(0, HeroM::kMostStars) : 0;
    get("Panel_prize").setVisible(days > 0);
    UICommModule::showStars(get("Image_star"), stars, kStarsApart);
    get("Label_prize").setY(stars > 0 ? kBelowStars : kWithoutStars);
    if (days == 0) return;
    if (!isHero) {
        const RewardEntry last = mainReward(dayEntry(days));
        if (auto made = UICommModule::createImgByParams(last)) {
            Icon& icon = stage.attach(std::move(made));
            icon.setScale(kPrizeIcon);
            icon.setY(kPrizeIcon * icon.size().height / 2);
        }
        // Names of items have no plural.
        const char* form = last.kind == RewardEntry::Item ? "{} × {}" : "{} {}";
        return say(fmt::format(fmt::runtime(form), last.count, nameOf(last)));
    }
    cae::CreateRole(stage, HeroM::getAnimationName(hero)).setScale(kHeroScale);
    const std::string prize = stars > 0
                                  ? fmt::format("{}{}{}", stars, getTips("activitystarchip"), HeroM::getDispName(hero))
                                  : fmt::format("{}{}{}{}", data["HeroSoul"].integer(), getTips("numitemtip"),
                                                HeroM::getDispName(hero), getTips("onlysould"));
    say(prize);
}

void actSignController::say(const std::string& prize) {
    auto& words = get<RichText>("Label_prize");
    words.clear();
    words.text(getTips("activitycanget"), ccs::outlined(kWords, ccs::COLOR_WHITE))
        .newLine()
        .text(prize, ccs::outlined(kWords + 2, ccs::legible(ccs::COLOR_G_BLUE)));
}
