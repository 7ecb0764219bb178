#include "recruit/TenDraw.h"

#include "recruit/Preload.h"

namespace {

constexpr double kRaise = 0.2,
                 kForward = 0.3;   // seconds in which a card is held up, and in which rare ones step forward
constexpr double kWrapping = 1.7;  // seconds from the beginning until the gifts are put into the cards
constexpr std::size_t kMostBoxes = 5;
constexpr float kBoxes = 340, kAboveBox = 50, kBoxSize = 0.8f;

/// Where so many boxes stand side by side.
float boxAt(std::size_t index, std::size_t many) {
    constexpr float kPlaces[kMostBoxes][kMostBoxes] = {
        {480}, {390, 590}, {290, 480, 670}, {200, 390, 590, 780}, {100, 290, 480, 670, 860}};
    return kPlaces[many - 1][index];
}

bool isHero(const TenDrawItem& item) {
    return item.nType == TenDrawItem::WholeHero || item.nType == TenDrawItem::OwnedHero;
}

}  // namespace

void TenDraw::onEnter() {
    drawn_ = DMCoinTen::getAllList();
    DrawShow::onEnter();
    // One by one, while the cards fly: by then the pictures are loaded, and no frame has much to do.
    for (const TenDrawItem& item : drawn_) {
        const double turn = 0.05 * item.index;
        performWithDelay([this, &item] { preloadGift(*this, item.params); }, turn);
        performWithDelay([this, &item] { wrap(item.index, item.params, true); }, kWrapping + turn);
    }
}

void TenDraw::dealt() {
    step(0.3, [this] { showHeroFrom(0); });
}

/// Shows the next hero among the gifts from there on, or all other gifts when there is none.
void TenDraw::showHeroFrom(std::size_t index) {
    while (index < drawn_.size() && !isHero(drawn_[index])) ++index;
    if (index == drawn_.size()) return turnOthers();
    const int place = drawn_[index].index;
    lift(place);
    turn(place, 1);
    step(kTurns, [this, index, place] {
        card(place).run(moveTo(kRaise, kShown).ease(Ease::SineOut));
        step(kRaise, [this, index, place] {
            const bool owned = drawn_[index].nType == TenDrawItem::OwnedHero;
            showHero(drawn_[index], owned, [this, index, place, owned] {
                if (owned) {
                    drawn_[index].params.kind = RewardEntry::Souls;
                    wrap(place, drawn_[index].params, true);
                }
                card(place).run(moveTo(kRaise, placeOf(place)));
                showHeroFrom(index + 1);
            });
        });
    });
}

void TenDraw::turnOthers() {
    bool rare = false;
    for (const TenDrawItem& item : drawn_) {
        if (isHero(item)) continue;
        rare |= item.nType == TenDrawItem::Important;
        turn(item.index, 0.45f);
    }
    step(kTurns, [this, rare] { rare ? showRare() : end(); });
}

void TenDraw::showRare() {
    std::vector<const TenDrawItem*> rare;
    for (const TenDrawItem& item : drawn_) {
        if (isHero(item)) card(item.index).run(sequence({delay(kForward), fadeOut(kForward)}));
        if (item.nType == TenDrawItem::Important) rare.push_back(&item);
    }
    const std::size_t many = std::min(rare.size(), kMostBoxes);
    for (std::size_t i = 0; i < many; ++i) {
        const int place = rare[i]->index;
        lift(place);
        const Vec2 at{boxAt(i, many), kBoxes};
        Node& box = layer().attach(layer().get("DetailBox").clone());
        boxes_.push_back(box);
        box.setPosition(at);
        box.setScale(0.01f);
        describe(box, *rare[i]);
        box.run(sequence(
            {delay(kForward), show(), together({scaleTo(kForward, kBoxSize).ease(Ease::BackOut), fadeIn(kForward)})}));
        card(place).run(sequence({delay(kForward), moveTo(kForward, at + Vec2{0, kAboveBox}).ease(Ease::SineOut)}));
    }
    tray().run(sequence({delay(kForward), together({fadeOut(kForward), scaleTo(kForward, 0.01f)}), hide()}));
    step(1, [this, many] {
        std::size_t shown = 0;
        for (const TenDrawItem& item : drawn_)
            if (item.nType == TenDrawItem::Important && shown++ < many) shine(item.index, item, kOverText);
        step(2, [this] { putRareBack(); });
    });
}

void TenDraw::putRareBack() {
    for (const Ref<Node>& box : boxes_)
        box->run(sequence({together({fadeOut(kForward), scaleTo(kForward, 0.01f)}), removeSelf()}));
    tray().setVisible(true);
    tray().run(together({fadeIn(kForward), scaleTo(kForward, 1)}));
    for (const TenDrawItem& item : drawn_) {
        dim(item.index);
        if (isHero(item)) card(item.index).run(fadeIn(kForward));
        if (item.nType == TenDrawItem::Important && card(item.index).parent() == &layer())
            card(item.index).run(moveTo(kForward, placeOf(item.index)));
    }
    step(0.8, [this] {
        for (const TenDrawItem& item : drawn_) {
            lift(item.index);  // all lights lie under all cards
            if (item.nType != TenDrawItem::Normal) shine(item.index, item);
        }
        end();
    });
}

void TenDraw::end() {
    for (const TenDrawItem& item : drawn_) UICommModule::explain(*this, card(item.index), item.params, item.had);
    offerAnother();
}
