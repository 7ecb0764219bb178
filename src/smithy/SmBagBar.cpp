#include "smithy/SmBagBar.h"

#include "catalogue/EquipM.h"
#include "catalogue/HeroM.h"
#include "engine/Label.h"
#include "framework/ObjectFactory.h"
#include "menu/GameGuideM.h"
#include "messages/Constants.h"
#include "smithy/SmithyEvents.h"
#include "smithy/SmithyParts.h"
#include "smithy/UISmithyController.h"
#include "uikit/MarkM.h"
#include "uikit/UICommModule.h"

#include <algorithm>

namespace {

constexpr float kScale = 0.9f, kWidest = 107;  // giants stand a little smaller, or they would cover their gear
constexpr Vec2 kMark{60, 60};

std::string slotAt(int position) {
    return fmt::format("SmBagSlot{}", position);
}

}  // namespace

void SmBagBar::onEnter() {
    for (int position = 1; position <= G_DEF::MAX_HERO_EQUIP_NUM; ++position)
        smithy::onPress(*this, get(slotAt(position)), [this, position] {
            frame(position);
            for (const char* piece : {"SmithyWeapon", "PieceForGem"}) GameGuideM::stepUpdate(piece);
            choose(position);
        });
    listen<UpDateBag>([this](const UpDateBag& news) {
        if (!news.hero) return;
        hero_ = news.hero;
        upDateBag();
        for (const HeroEquip& piece : hero_->equips)
            if (piece.id == news.equipID) return choose(EquipM::getEquipDressPos(piece.id));
    });
    listen<UpDateBagForPage>([this] { upDateBag(); });
}

void SmBagBar::upDateBag() {
    if (!hero_) return;
    get<Label>("BagHeroName").setText(HeroM::getDispName(hero_->id));
    showFigure();
    frame(0);
    for (int position = 1; position <= G_DEF::MAX_HERO_EQUIP_NUM; ++position) {
        Node& slot = get(slotAt(position));
        const HeroEquip* piece = DMSmithy::getHeroEquip(*hero_, position);
        UICommModule::put(slot.get("Piece"), piece ? UICommModule::createEquipImg(piece->id, piece->level) : nullptr);
        MarkM::clearExclamation(slot);
        if (piece && screen_.isReady(*piece)) MarkM::addExclamation(slot, kMark);
    }
}

void SmBagBar::showFigure() {
    if (figure_ == hero_->id) return;
    figure_ = hero_->id;
    Node& place = get("Figure");
    place.removeChildren();
    Skeleton& figure = place.attach(ObjectFactory::newArmature(HeroM::getAnimationName(hero_->id)));
    figure.setScale(std::min(kScale, kWidest / std::max(figure.size().width, 1.0f)));
    animationOf(figure).play("stand", WrapMode::Loop);
}

void SmBagBar::choose(int position) {
    if (!hero_) return;
    frame(position);
    HeroEquip* piece = DMSmithy::getHeroEquip(*hero_, position);
    screen_.setEquip(piece ? piece->id : 0);
    NotificationCenter::postEvent(OnUpdateIntensifyPanel{hero_, piece});
    NotificationCenter::postEvent(OnUpdateInlayPanel{piece});
}

void SmBagBar::frame(int position) {
    for (int other = 1; other <= G_DEF::MAX_HERO_EQUIP_NUM; ++other)
        get(slotAt(other)).get("Chosen").setVisible(other == position);
}
