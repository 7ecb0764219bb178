#include "smithy/SmHeroListBar.h"

#include "engine/Button.h"
#include "smithy/SmithyEvents.h"
#include "smithy/UISmithyController.h"
#include "uikit/MarkM.h"
#include "uikit/UICommModule.h"

namespace {

constexpr float kPitch = 146;  // from one hero to the next
constexpr Vec2 kMark{133, 148};
constexpr int kFights = 2;  // SmithyHero::pos
constexpr std::pair<const char*, int> kArrows[] = {{"HeroListLeftBtn", -1}, {"HeroListRightBtn", 1}};

}  // namespace

void SmHeroListBar::onEnter() {
    list_ = &get<ListView>("HeroListSv");
    for (const auto& [arrow, way] : kArrows) onTap(arrow, [this, way = way] { turnPage(way); });
    list_->onEvent(*this, [this](ScrollView::Event) { showArrows(); });
    listen<UpDateHeroList>([this] {
        for (int i = 0; i < list_->count(); ++i) showMark(i);
    });
}

void SmHeroListBar::upDateHeroList(int heroId, int equipId) {
    const std::vector<SmithyHero>& heroes = screen_.data().heroes();
    wantedEquip_ = equipId;
    if (heroes.empty()) return;
    const auto wanted = std::ranges::find(heroes, heroId, &SmithyHero::id);
    const int index = wanted == heroes.end() ? 0 : static_cast<int>(wanted - heroes.begin());
    const Vec2 place = chosen_ < 0 ? Vec2{kPitch * static_cast<float>(index), 0} : list_->offset();
    list_->fill(static_cast<int>(heroes.size()), [this](Node& cell, int i) { showHero(cell, i); });
    choose(index);
    list_->setOffset(place, true);
    showArrows();
}

void SmHeroListBar::show(int heroId) {
    const std::vector<SmithyHero>& heroes = screen_.data().heroes();
    const auto hero = std::ranges::find(heroes, heroId, &SmithyHero::id);
    if (hero == heroes.end()) return;
    list_->finishFilling();
    choose(static_cast<int>(hero - heroes.begin()));
    list_->show(*list_->cell(chosen_));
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
    if (std::ranges::any_of(pieces, [this](const HeroEquip& piece) { return screen_.isReady(piece); }))
        MarkM::addExclamation(*cell, kMark);
    else
        MarkM::clearExclamation(*cell);
}

void SmHeroListBar::choose(int index) {
    chosen_ = index;
    for (int i = 0; i < list_->count(); ++i) list_->cell(i)->get("Chosen").setVisible(i == index);
    SmithyHero& hero = screen_.data().heroes()[static_cast<std::size_t>(index)];
    screen_.setHero(hero.id);
    NotificationCenter::postEvent(OnUpdateIntensifyPanel{&hero});
    NotificationCenter::postEvent(OnUpdateInlayPanel{});
    NotificationCenter::postEvent(UpDateBag{&hero, wantedEquip_});
}

/// Shows the next heroes to the left (-1) or to the right (1). Less than a page from the beginning, the list goes back
/// to it.
void SmHeroListBar::turnPage(int way) {
    const float width = list_->size().width, offset = list_->offset().x + static_cast<float>(way) * width;
    if (!leads(way)) return;
    list_->finishFilling();
    list_->setOffset({way < 0 && offset < width ? 0 : std::min(offset, list_->largestOffset().x), 0});
    showArrows();
}

/// Says whether there are more heroes to that side.
bool SmHeroListBar::leads(int way) const {
    const float offset = list_->offset().x, all = kPitch * static_cast<float>(screen_.data().heroes().size());
    return way < 0 ? offset > 0 : offset + list_->size().width < all;
}

void SmHeroListBar::showArrows() {
    for (const auto& [arrow, way] : kArrows) get<Button>(arrow).setBright(leads(way));
}
