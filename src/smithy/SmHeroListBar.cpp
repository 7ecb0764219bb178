#include "smithy/SmHeroListBar.h"

#include "smithy/SmithyEvents.h"
#include "smithy/UISmithyController.h"
#include "uikit/MarkM.h"
#include "uikit/UICommModule.h"

namespace {

constexpr float kPitch = 146;  // from one hero to the next
constexpr Vec2 kMark{133, 148};
constexpr int kFights = 2;  // SmithyHero::pos

}  // namespace

void SmHeroListBar::onEnter() {
    list_ = &get<ListView>("HeroListSv");
    onTap("HeroListLeftBtn", [this] {
        const float width = list_->size().width, offset = page_ - width;
        turnPage(offset < width ? 0 : offset);
    });
    onTap("HeroListRightBtn", [this] { turnPage(page_ + list_->size().width); });
    listen<UpDateHeroList>([this] {
        for (int i = 0; i < list_->count(); ++i) showMark(i);
    });
}

void SmHeroListBar::upDateHeroList(int heroId, int equipId) {
    const std::vector<SmithyHero>& heroes = screen_.data().heroes();
    wantedEquip_ = equipId;
    if (heroes.empty()) return;
    const auto wanted =
        std::find_if(heroes.begin(), heroes.end(), [heroId](const SmithyHero& hero) { return hero.id == heroId; });
    const int index = wanted == heroes.end() ? 0 : static_cast<int>(wanted - heroes.begin());
    list_->fill(static_cast<int>(heroes.size()), [this](Node& cell, int i) { showHero(cell, i); });
    choose(index);
    list_->setOffset({page_, 0}, true);
}

void SmHeroListBar::showHero(Node& cell, int index) {
    const SmithyHero& hero = screen_.data().heroes()[static_cast<std::size_t>(index)];
    const std::optional<bool> fights = hero.pos == kFights ? std::optional(true) : std::nullopt;
    UICommModule::put(
        cell.get("HeroBack"),
        UICommModule::createHeroHeadImg(
            {.id = hero.id, .color = hero.color, .star = hero.star, .level = hero.level, .placed = fights}));
    cell.get("Chosen").setVisible(index == chosen_);
    onTap(cell, [this, index] { choose(index); });
    showMark(index);
}

void SmHeroListBar::showMark(int index) {
    Node* cell = list_->cell(index);
    if (!cell) return;
    const std::vector<HeroEquip>& pieces = screen_.data().heroes()[static_cast<std::size_t>(index)].equips;
    if (std::any_of(pieces.begin(), pieces.end(), [this](const HeroEquip& piece) { return screen_.isReady(piece); }))
        MarkM::addExclamation(*cell, kMark);
    else
        MarkM::clearExclamation(*cell);
}

void SmHeroListBar::choose(int index) {
    chosen_ = index;
    page_ = kPitch * static_cast<float>(index);
    for (int i = 0; i < list_->count(); ++i) list_->cell(i)->get("Chosen").setVisible(i == index);
    SmithyHero& hero = screen_.data().heroes()[static_cast<std::size_t>(index)];
    screen_.setHero(hero.id);
    NotificationCenter::postEvent(OnUpdateIntensifyPanel{});
    NotificationCenter::postEvent(OnUpdateInlayPanel{});
    NotificationCenter::postEvent(UpDateBag{&hero, wantedEquip_});
}

void SmHeroListBar::turnPage(float offset) {
    page_ = std::clamp(offset, 0.0f, list_->largestOffset().x);
    list_->setOffset({page_, 0});
}
