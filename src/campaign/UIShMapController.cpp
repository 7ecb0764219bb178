#include "campaign/UIShMapController.h"

#include "campaign/JourneyM.h"
#include "campaign/MapLayout.h"
#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "effects/cae.h"
#include "engine/Button.h"
#include "engine/Digits.h"
#include "engine/PageView.h"
#include "formation/EmbattleM.h"
#include "framework/ResM.h"
#include "framework/functions.h"
#include "menu/GameGuideM.h"
#include "menu/MainCityM.h"
#include "messages/Constants.h"
#include "player/PlayerM.h"
#include "uikit/UITopPanel.h"

namespace {

/// How each type looks: the names of its tab, of the chosen tab's plate, and of the frame.
struct TypeLook {
    const char *name, *tab, *plate, *frame;
};
constexpr TypeLook kTypes[] = {{"Ordinary", "FunctionBtn1", "ShmOrdBtnPlane", "comm_shmOrdBg"},
                               {"Elite", "FunctionBtn2", "ShmEliteBtnPlane", "comm_shmEliteBg"},
                               {"Epic", "FunctionBtn3", "ShmEpicBtnPlane", "comm_shmEpicBg"}};
constexpr float kTabX = -2, kIdle = 5, kChosen = 10;  // a chosen tab grows out of the frame
constexpr int kOverFrame = 4, kLocks = 1, kTopBar = 10;

constexpr double kMoment = 0.3;      // in which only the first press of an arrow turns the page
constexpr double kLockBreaks = 0.5;  // after the map has opened

}  // namespace

void UIShMapController::onAwake() {
    for (const TypeLook& type : kTypes)
        onTap(type.tab, [type] {
            JourneyM::enter({{"nType", type.name}});
            GameGuideM::stepUpdate(fmt::format("{}Tab", type.name));
        });
    onTap("ShmLeftBtn", [this] { turn(-1); });
    onTap("ShmRightBtn", [this] { turn(1); });
    showLocks();

    UITopPanel::createMainMenu(root());
    UITopPanel::addTopPanel(*this, JourneyM::forgetBackUps, UITopPanel::WithMoney, kTopBar)
        .title.setText(getTips("str_journey"));
    GameGuideM::createChapterDialog([map = Ref<UIShMapController>(*this)] {
        if (map) map->reportToGuides();
    });
}

void UIShMapController::reportToGuides() {
    GameGuideM::stepUpdate("Campaign", {.func = [this](int) {
                               guided_ = true;
                               for (const auto& page : pages_) page->leaveToGuide();
                           }});
}

void UIShMapController::onEnter() {
    EmbattleM::setHeroType(*this, EmbType::Normal);
    every(kMoment, [this] { presses_ = 0; });
    listen<UpDateTextureMap>([this](const UpDateTextureMap& news) {
        showLocks();
        showPages(news.stays ? chapter_ : JourneyM::shown().chapter);
    });
    listen<AskAgain>(JourneyM::refresh);  // the map opens with an answer that is here already
    get<PageView>("MapPageView").onTurned(*this, [this](int page) {
        chapter_ = page + 1;
        showChapter();
    });
    showPages(JourneyM::shown().chapter);
}

void UIShMapController::showLocks() {
    const bool newLevel = JourneyM::takeUnlockJourneyType();
    showLock("LockBtn2", buildId::ELITE, newLevel);
    showLock("LockBtn3", buildId::EPIC, newLevel);
}

void UIShMapController::showLock(const char* badge, int building, bool newLevel) {
    Node& lock = get(badge);
    const int opensAt = MainCityM::getBuildingOpenLevel(building), level = PlayerM::getPlayLevel();
    lock.setZ(kLocks);
    lock.get<Digits>("OpenLevel").setNumber(opensAt);
    const std::string name = lock.get<Label>("Text").text();
    onTap(lock, [opensAt, name] {
        UISystemTips::SystemTips(captioned(name, getTips("when_arrive_level_will_open", {opensAt})));
    });
    if (level < opensAt) return;
    lock.setTouchable(false);  // the tab under it is open, also while the lock breaks
    if (level == opensAt && newLevel)
        performWithDelay([this, badge] { breakLock(get(badge)); }, kLockBreaks);
    else
        lock.setVisible(false);
}

void UIShMapController::breakLock(Node& badge) {
    Node& place = root().add<Node>();
    place.setZ(kTopBar);
    place.setWorldPosition(badge.get("Lock").worldPosition());
    cae::Unlock_Broken({.node = place}).setSpeed(0.5f);
    badge.setVisible(false);
}

std::vector<int> UIShMapController::countTextureLst(int shown, int chapters) {
    std::vector<int> order;
    if (shown >= 1 && shown <= chapters) order.push_back(shown);
    for (int away = 1; away < chapters; ++away)
        for (const int chapter : {shown - away, shown + away})
            if (chapter >= 1 && chapter <= chapters) order.push_back(chapter);
    return order;
}

void UIShMapController::showPages(int shown) {
    auto& view = get<PageView>("MapPageView");
    view.clear();
    pages_.clear();
    showType();
    const int chapters = JourneyM::getUnlockChapterNum();
    for (int chapter = 1; chapter <= chapters; ++chapter) {
        std::unique_ptr<Node> page = get("MapPanel").clone();
        page->setVisible(true);
        page->setName(fmt::format("Chapter{}", chapter));
        pages_.emplace_back(
            addComponent<MapLayout>(view.addPage(std::move(page)), chapter, Ref<Node>(get("PreShowCell")), guided_));
    }
    chapter_ = std::min(shown, chapters);
    waiting_ = countTextureLst(chapter_, chapters);
    if (chapter_ > 0) view.turnTo(chapter_ - 1, 0);
    hideFarPages();
    showChapter();
}

/// Fills one stronghold in each frame, so that the visible page is there at once and no frame takes long. The picture
/// of a chapter takes 4 MB, so only the pages that the next turn can show are filled.
void UIShMapController::onUpdate(double) {
    hideFarPages();
    const int shown = get<PageView>("MapPageView").current() + 1;
    const auto next = std::ranges::find_if(waiting_, [shown](int chapter) { return std::abs(chapter - shown) <= 1; });
    if (next == waiting_.end()) return;
    const auto page = pages_[static_cast<std::size_t>(*next - 1)];
    if (page->graduallyAddTexture()) waiting_.erase(next);
}

/// Only the pages in sight are drawn.
void UIShMapController::hideFarPages() {
    const auto& view = get<PageView>("MapPageView");
    const float middle = view.offset().x / view.size().width;
    for (int page = 0; page < view.pages(); ++page)
        view.page(page)->setVisible(std::abs(static_cast<float>(page) - middle) < 1);
}

void UIShMapController::showType() {
    const auto chosen = static_cast<std::size_t>(JourneyM::journey().type());
    for (std::size_t i = 0; i < std::size(kTypes); ++i) {
        auto& tab = get<Button>(kTypes[i].tab);
        const bool on = i == chosen;
        tab.setPictures(res::common(on ? kTypes[i].plate : "ShmBtnPlane"));
        tab.setX(kTabX + (on ? kChosen : kIdle));
        tab.setZ(on ? kOverFrame : 0);
        tab.get("Text").setVisible(!on);
        tab.get("TextTop").setVisible(on);
    }
    get<Sprite>("ShmMapPlane").setPicture(res::common(kTypes[chosen].frame));
}

void UIShMapController::showChapter() {
    const int id = offsetOf(JourneyM::journey().type()) + chapter_;
    const Value& titles = DB::getTable("instancechapterprop").find("ChapterID", id);
    get<Label>("MapName").setText(getDispText(titles, "Title"));
    get("ShmTitlePlane").setVisible(chapter_ > 0);
    // The arrows stay pressable: a press on the last page tells when the next chapter opens.
    get("ShmLeftBtn").get("Arrow").setGrey(chapter_ <= 1);
    get("ShmRightBtn").get("Arrow").setGrey(chapter_ >= static_cast<int>(pages_.size()));
}

void UIShMapController::turn(int way) {
    if (way > 0 && chapter_ >= static_cast<int>(pages_.size())) return tellNextChapter();
    if (++presses_ > 1) return;
    auto& view = get<PageView>("MapPageView");
    const int page = view.current() + way;
    if (page >= 0 && page < view.pages()) view.turnTo(page);
}

/// The next chapter waits for the team's level, or else for the last victory in this one.
void UIShMapController::tellNextChapter() {
    const Journey& journey = JourneyM::journey();
    const Value& next = journey.row({chapter_ + 1, 1});
    if (next.isNothing()) return UISystemTips::SystemTips("donot_open_please_wait");
    if (PlayerM::getPlayLevel() < next["EnterLevel"].integer()) {
        UISystemTips::SystemTips(
            joined(getTips("map_donot_open"), ',', getTips("when_arrive_level_will_open", {next["EnterLevel"]})));
        return UISystemTips::SystemTips("every_fight_teaches");
    }
    int last = kPlaces;
    while (last > 1 && journey.isClosed({chapter_, last})) --last;
    JourneyM::tellToWin(idxOf(journey.type(), {chapter_, last}));
}
