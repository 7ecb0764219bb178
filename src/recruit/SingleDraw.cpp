#include "recruit/SingleDraw.h"

#include "recruit/Decoys.h"
#include "recruit/Preload.h"

namespace {

constexpr double kRaise = 0.2;  // seconds in which a card is held up or goes back
constexpr Color kShadow{105, 105, 105};
constexpr int kFirstFragment = 50000;

}  // namespace

void SingleDraw::onEnter() {
    drawn_ = DMLottery::getOneReward().value_or(SingleDrawItem{});
    gifts_ = drawDecoys(chest().prices());
    preloadGift(*this, drawn_.params);
    for (RewardEntry gift : gifts_) {
        if (gift.kind == RewardEntry::Hero) gift.kind = RewardEntry::Souls;  // only his icon is shown
        preloadGift(*this, gift);
    }
    DrawShow::onEnter();
}

void SingleDraw::dealt() {
    Node& hint = layer().get("PickHint");
    hint.setOpacity(0);
    hint.run(sequence({show(), fadeIn(kRaise)}));
    for (int place = 1; place <= kCards; ++place) onTap(card(place), [this, place] { pick(place); });
}

void SingleDraw::pick(int place) {
    picked_ = place;
    layer().get("PickHint").setVisible(false);
    for (int other = 1; other <= kCards; ++other) card(other).setTouchable(false);
    gifts_.insert(gifts_.begin() + (place - 1), drawn_.params);
    wrap(place, drawn_.params, true);
    lift(place);
    turn(place, 1);
    step(kTurns, [this] {
        card(picked_).run(moveTo(kRaise, kShown).ease(Ease::SineOut));
        drawn_.params.kind == RewardEntry::Hero ? showDrawnHero() : showThing();
    });
}

void SingleDraw::showThing() {
    Node& box = layer().get("Image_DetailBg");
    describe(box, drawn_);
    box.setVisible(true);
    box.setScale(0.1f);
    box.run(together({scaleTo(kRaise, 1).ease(Ease::BackOut), fadeIn(kRaise)}));
    tray().run(sequence({scaleTo(kRaise, 0.1f), hide()}));
    step(0.3, [this, &box] {
        if (isLit()) shine(picked_, drawn_, kOverText);
        box.setTouchable(true);
        onTap(layer(), [this] { putThingBack(); });
    });
}

void SingleDraw::putThingBack() {
    layer().setTouchable(false);
    dim(picked_);
    Node& box = layer().get("Image_DetailBg");
    box.run(sequence({together({scaleTo(kRaise, 0.1f), fadeOut(kRaise)}), hide()}));
    tray().setVisible(true);
    tray().run(scaleTo(kRaise, 1));
    card(picked_).run(moveTo(kRaise, placeOf(picked_)));
    step(kRaise, [this] { turnOthers(); });
}

void SingleDraw::showDrawnHero() {
    step(kRaise, [this] {
        const bool owned = drawn_.nType == SingleDrawItem::OwnedHero;
        showHero(drawn_, owned, [this, owned] {
            if (owned) {
                drawn_.params.kind = RewardEntry::Souls;
                gifts_[static_cast<std::size_t>(picked_) - 1] = drawn_.params;
                wrap(picked_, drawn_.params, true);
            }
            card(picked_).run(moveTo(kRaise, placeOf(picked_)));
            step(kRaise, [this] { turnOthers(); });
        });
    });
}

void SingleDraw::turnOthers() {
    for (int place = 1; place <= kCards; ++place) {
        if (place == picked_) continue;
        if (Icon* gift = wrap(place, gifts_[static_cast<std::size_t>(place) - 1], false)) gift->setColor(kShadow);
        turn(place, 0);
    }
    step(0.5, [this] { end(); });
}

void SingleDraw::end() {
    if (isLit()) shine(picked_, drawn_);
    for (int place = 1; place <= kCards; ++place)
        UICommModule::explain(*this, card(place), gifts_[static_cast<std::size_t>(place) - 1]);
    offerAnother();
}

bool SingleDraw::isLit() const {
    const int id = drawn_.params.id;
    return drawn_.nType != SingleDrawItem::Item || isImportant(id) || (chest().alwaysLight && id >= kFirstFragment);
}
