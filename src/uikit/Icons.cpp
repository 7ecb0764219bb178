#include "catalogue/HeroM.h"
#include "catalogue/ItemM.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "uikit/UICommModule.h"

namespace {

constexpr float kSize = 84;

Label& corner(Node& icon, const char* name, Vec2 at, Vec2 anchor) {
    if (Label* known = icon.find<Label>(name)) return *known;
    Label& label = icon.add<Label>(std::string(), ccs::outlined(15));
    label.setName(name);
    label.setPosition(at);
    label.setAnchor(anchor);
    return label;
}

}  // namespace

Icon::Icon() {
    setSize(Size{kSize, kSize});
}

std::unique_ptr<Node> Icon::blank() const {
    return std::make_unique<Icon>();
}

void Icon::setCount(double count) {
    corner(*this, "count", {kSize - 8, 8}, {1, 0}).setText(count == 0 ? std::string() : fmt::format("{:.0f}", count));
}

void Icon::setLevel(int level) {
    corner(*this, "level", {8, kSize - 8}, {0, 1}).setText(level == 0 ? std::string() : fmt::format("+{}", level));
}

void Icon::showName() {}

std::unique_ptr<Icon> UICommModule::createImgByParams(const RewardEntry& reward) {
    auto icon = std::make_unique<Icon>();
    icon->add<Sprite>(res::common("comm_slot")).setPosition(kSize / 2, kSize / 2);
    if (reward.kind == RewardEntry::Item) return createItemImg(reward.id);
    return icon;
}

std::unique_ptr<Icon> UICommModule::createItemImg(int id, bool) {
    if (ItemM::getDataItem(id).isNothing()) return nullptr;
    return createImgByParams({});
}

std::unique_ptr<Icon> UICommModule::createEquipImg(int id, int level) {
    std::unique_ptr<Icon> icon = createItemImg(id);
    if (icon) icon->setLevel(level);
    return icon;
}

std::unique_ptr<Node> UICommModule::createHeroHeadImg(const HeroLook& hero) {
    return std::make_unique<Sprite>(HeroM::getIconPath(hero.id));
}

std::unique_ptr<Label> UICommModule::createHeroNameLabel(int id, int color) {
    return std::make_unique<Label>(HeroM::getDispName(id, color), ccs::outlined(20, HeroM::getLevelColor(color)));
}
