#include "uikit/InfoPanels.h"

#include "catalogue/EquipM.h"
#include "catalogue/HeroM.h"
#include "catalogue/Rows.h"
#include "dialogs/UISystemTips.h"
#include "framework/ccs.h"
#include "framework/functions.h"

void UICommModule::createOwnEquipInfoPanel(Owner&, const EquipInfo& equipment, std::function<void(EquipAnswer)>) {
    UISystemTips::addTips(EquipM::getDispName(equipment.piece.id));
}

void UICommModule::createItemInfoPanel(int goodsId, int, bool) {
    UISystemTips::addTips(ItemM::getChinaName(goodsId));
}

void UICommModule::createHeroInfoPanel(Owner&, const HeroRecord& hero, const std::vector<ItemM::ItemSource>&,
                                       std::function<void()>) {
    UISystemTips::addTips(HeroM::getDispName(hero.id));
}

void UICommModule::createHeroUpStarInfoPanel(Owner&, const HeroRecord& hero, std::function<void()>) {
    UISystemTips::addTips(HeroM::getDispName(hero.id));
}

std::unique_ptr<Node> UICommModule::createHeroAttrImg(const HeroRecord&) {
    return std::make_unique<Node>();
}

std::unique_ptr<RichText> UICommModule::strongholdLine(int idx) {
    static const RowsByColumn strongholds("instanceprop", "Idx");
    auto line = std::make_unique<RichText>(300.0f);
    line->text(getDispText(strongholds[idx], "Name"), ccs::plain(20, ccs::COLOR_G_BROWNNESS));
    return line;
}
