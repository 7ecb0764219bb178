#include "activity/ActivityMainController.h"

#include "activity/ActivityReward.h"
#include "activity/ActivitySky.h"
#include "activity/InvitationPanels.h"
#include "engine/Button.h"
#include "engine/Layout.h"
#include "engine/PageView.h"
#include "engine/RichText.h"
#include "engine/Textures.h"
#include "framework/ResM.h"
#include "framework/Screen.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/EncourageM.h"
#include "uikit/MarkM.h"
#include "uikit/UITopPanel.h"

#include <algorithm>

namespace {

constexpr float kFirstFlag = 70, kApart = 130, kFlagHeight = 54;
constexpr Vec2 kFlagMiddle{63, 52}, kDot{113, 90};  // on a flag
constexpr int kFrame = 1001;                        // the tag of a flag's frame
constexpr int kBanner = 9642;
constexpr float kBannerHeight = 556;
constexpr float kBannerEnds = 110;  // on each side of the words, where the banner fades
constexpr double kBannerFade = 0.3, kBannerStays = 3;

ActivityMainController* centre = nullptr;  // while it is open

std::string pictureOf(const ActivityPage& page, const char* ending) {
    return res::picture(fmt::format("activity_{}{}", page.name, ending));
}

}  // namespace

void ActivityMainController::onAwake() {
    ActivityMgr::init();
    centre = this;
    own([this] {
        if (centre == this) centre = nullptr;
        InvitationPanel::closeAll();
        ActivityMgr::cleanup();
    });
    reward_ = addComponent<ActivityReward>(get("Reward_Panel"), *addComponent<ActivitySky>(root()));
    listen(msgid_P_OPACTIVITYPAGE_ACK, [this] { build(); });
    listen(msgid_P_OP_SIGNINCONTINUE_ACK, [this] { refushGreenPoint(); });
    on(msgid_P_OPACTIVITYREWARD_ACK, [this](const Reply& reply) { onClaimed(reply); });
    get<PageView>("PV_Main").onTurned(*this, [this](int page) { showCurrent(page); });
    get<ScrollView>("SV_List").onEvent(*this, [this](ScrollView::Event) { showHiddenPoints(); });
    keepFresh(ActivityMgr::requestPage);
}

void ActivityMainController::onEnter() {
    const TopBar top = UITopPanel::addTopPanel(*this);
    top.title.setText(getTips("str_activities"));
    bar_ = &top.bar;
}

/// Gives the pages in their order. Without any listed activity there are none.
std::vector<const ActivityPage*> ActivityMainController::listPages() const {
    std::vector<int> queues = ActivityMgr::getItemList();
    if (queues.empty()) return {};
    if (!ActivityMgr::isSurveyOpen()) std::erase(queues, ActivityQueue::Questionnaire);
    if (ActivityMgr::isUseGoldOpen()) queues.push_back(ActivityQueue::UseGold);
    if (ActivityMgr::isSignOpen()) queues.push_back(ActivityQueue::Sign);
    if (ActivityMgr::isRebaOpen()) queues.push_back(ActivityQueue::Rebate);
    std::vector<const ActivityPage*> pages;
    for (const int queue : queues)
        if (const ActivityPage* page = findPage(queue)) pages.push_back(page);
    return pages;
}

/// The list comes again whenever it may have changed. The pages stay then, with what the player has typed and chosen on
/// them, and bring themselves up to date. When other activities run than before, he stays on the page that he reads.
void ActivityMainController::build() {
    const std::vector<const ActivityPage*> listed = listPages();
    if (!vActList_.empty() && listed == vActList_) return refushGreenPoint();
    auto& pages = get<PageView>("PV_Main");
    const auto shown = static_cast<std::size_t>(pages.current());
    const ActivityPage* before = shown < vActList_.size() ? vActList_[shown] : nullptr;
    pages.clear();
    get<ScrollView>("SV_List").inner().removeChildren();
    vActList_.clear();

    if (listed.empty()) return;
    for (const ActivityPage* page : listed) addPage(*page);
    refushGreenPoint();

    if (lastPage_ != 0) ActivityMgr::setCurrentPage(lastPage_);
    const auto same = std::ranges::find(vActList_, before);
    const auto place = static_cast<int>(same - vActList_.begin());
    select(same == vActList_.end() ? ActivityMgr::getCurrrentPage() : place);
}

void ActivityMainController::addPage(const ActivityPage& page) {
    auto made = layout::read(fmt::format("res/asset/common/atlas/uiActivitySystem/uiAct{}.json", page.name));
    if (!made) return;
    const int index = static_cast<int>(vActList_.size());
    vActList_.push_back(&page);

    auto& strip = get<ScrollView>("SV_List");
    const float x = kFirstFlag + kApart * static_cast<float>(index);
    strip.setInnerSize({x + kApart / 2, strip.size().height});
    Button& flag = strip.inner().add<Button>();
    flag.setName(fmt::format("Flag{}", page.name));
    flag.setTag(index);
    flag.setPosition(x, kFlagHeight);
    Sprite& frame = flag.add<Sprite>(res::picture("activity_pageBtnBG"));
    frame.setTag(kFrame);
    frame.setPosition(kFlagMiddle);
    frame.setZ(-1);
    onTap(flag, [this, index] {
        ActivityMgr::setCurrentPage(index);
        select(index);
    });

    Node& shown = get<PageView>("PV_Main").addPage(std::move(made));
    shown.setName(fmt::format("ACT{}", page.name));
    page.fill(shown);
}

void ActivityMainController::select(int page) {
    auto& pages = get<PageView>("PV_Main");
    if (page >= 0 && page < pages.pages()) pages.turnTo(page);
    showCurrent(page);
}

/// The flag of the open page is golden, and the ribbon tells its name.
void ActivityMainController::showCurrent(int page) {
    auto& strip = get<ScrollView>("SV_List");
    for (std::size_t i = 0; i < vActList_.size(); ++i) {
        const bool open = static_cast<int>(i) == page;
        auto& flag = static_cast<Button&>(*strip.inner().childByTag(static_cast<int>(i)));
        flag.setPictures(pictureOf(*vActList_[i], open ? "_sel_cn" : "_cn"), pictureOf(*vActList_[i], "_sel_cn"));
        flag.childByTag(kFrame)->setVisible(open);
        if (!open) continue;
        strip.show(flag);
        get<Sprite>("Img_Title_text").setPicture(pictureOf(*vActList_[i], "_title_cn"));
    }
}

void ActivityMainController::refushGreenPoint() {
    for (std::size_t i = 0; i < vActList_.size(); ++i) {
        Node* flag = get<ScrollView>("SV_List").inner().childByTag(static_cast<int>(i));
        ActivityMgr::getTipById(vActList_[i]->key()) ? MarkM::addExclamation(*flag, kDot)
                                                     : MarkM::clearExclamation(*flag);
    }
    showHiddenPoints();
}

/// An edge of the strip has a red dot while a flag with one lies beyond it.
void ActivityMainController::showHiddenPoints() {
    auto& strip = get<ScrollView>("SV_List");
    bool left = false, right = false;
    for (const auto& flag : strip.inner().children()) {
        if (!MarkM::hasShowExclamation(*flag)) continue;
        const float at = strip.fromWorld(flag->toWorld(kDot)).x;
        left = left || at < 0;
        right = right || at > strip.size().width;
    }
    get("DotBefore").setVisible(left);
    get("DotBehind").setVisible(right);
}

void ActivityMainController::openActivityReward(int queueId, int itemId) {
    if (!centre) return;
    centre->rewardSysId_ = queueId;
    centre->rewardItem_ = itemId;
    NetController::sendMsg(msgid_P_OPACTIVITYREWARD_REQ, {{"RewardQueueID", queueId}, {"RewardItemID", itemId}});
}

void ActivityMainController::openActivityReward(int queueId, int itemId, const Value& reply) {
    if (!centre) return;
    centre->rewardSysId_ = queueId;
    centre->rewardItem_ = itemId;
    centre->showGained(reply);
}

/// The page of the team's levels puts its dot out by itself, after the last reward that it can give.
void ActivityMainController::showGained(const Value& reply) {
    if (rewardSysId_ != ActivityQueue::LevelUp) ActivityMgr::setTipById(rewardSysId_, false);
    reward_->show(rewardItem_, reply, [this] { refushGreenPoint(); });
    EncourageM::createEncourage(reply["EncInfo"]);
}

void ActivityMainController::onClaimed(const Reply& reply) {
    showGained(reply.data);
    NotificationCenter::postEvent(
        OpenActivityReward_success{.item = std::exchange(rewardItem_, 0), .RewardQueueID = rewardSysId_});
}

void ActivityMainController::showRewards(const std::string& title, const std::vector<RewardEntry>& rewards,
                                         std::function<void()> seen) {
    if (centre) centre->reward_->show(title, rewards, std::move(seen));
}

void ActivityMainController::showRewardInvitation(int itemId, const Value& reply) {
    if (centre) centre->reward_->show(itemId, reply, [] { centre->refushGreenPoint(); });
}

void ActivityMainController::setActivityTips(int queueId, bool shines) {
    if (!centre) return;
    ActivityMgr::setTipById(queueId, shines);
    centre->refushGreenPoint();
}

void ActivityMainController::topShow(bool shown) {
    if (centre) centre->bar_->setVisible(shown);
}

void ActivityMainController::showInvitationName(const std::string& name) {
    if (!centre) return;
    Node& window = centre->root();
    if (Node* before = window.childByTag(kBanner)) before->remove();
    Sprite& banner = window.add<Sprite>(res::common("comm_suspensionBox2"));
    banner.setTag(kBanner);
    banner.setName("Banner");
    banner.setZ(kBanner);
    banner.setPosition(Screen.cx, kBannerHeight);
    RichText& line = banner.add<RichText>();
    line.text(getTips("successinvited_1"), ccs::outlined(25, ccs::COLOR_WHITE))
        .text(name, ccs::outlined(25, ccs::COLOR_G_BLUE))
        .text(getTips("successinvited_2"), ccs::outlined(25, ccs::COLOR_WHITE));
    banner.setSize(std::max(banner.size().width, line.size().width + 2 * kBannerEnds), banner.size().height);
    line.setPosition(banner.size().center());
    banner.setOpacity(0);
    banner.run(sequence({fadeIn(kBannerFade), delay(kBannerStays - kBannerFade), fadeOut(kBannerFade),
                         call([&banner] { banner.remove(); })}));
}
