#include "catalogue/EquipM.h"
#include "catalogue/HeroM.h"
#include "catalogue/ItemM.h"
#include "engine/Clip.h"
#include "engine/Digits.h"
#include "engine/Shape.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "uikit/Money.h"
#include "uikit/UICommModule.h"

namespace {

constexpr float kSize = 84, kMiddle = kSize / 2;
constexpr float kInset = 8;  // of the numbers in the corners
constexpr Color kOutline{0x0c, 0x12, 0x24};
constexpr int kFirstFragment = 50001, kLastFragment = 59999;

/// The frame of a fragment has its corners cut off.
const std::vector<Vec2> kFragment{{15, 2}, {69, 2}, {82, 15}, {82, 69}, {69, 82}, {15, 82}, {2, 69}, {2, 15}};

TextStyle cornerStyle(Color color = {}) {
    TextStyle style = ccs::outlined(16, color, 1.9f);
    style.outlineColor = kOutline;
    return style;
}

/// Puts a number into a corner of an icon, over the one that was there.
void mark(Node& icon, const char* name, const std::string& text, Vec2 at, Vec2 anchor, Color color = {}) {
    constexpr Size kRoom{kSize - 2 * kInset, 20};
    if (Node* before = icon.find(name)) before->remove();
    if (text.empty()) return;
    Label& label = icon.add<Label>(text, cornerStyle(color));
    label.setName(name);
    label.setBox(kRoom, true);
    label.setAlign(anchor.x > 0 ? AlignX::Right : AlignX::Left);
    label.setAnchor(anchor);
    label.setPosition(at);
    label.setZ(1);
}

Sprite& lay(Node& icon, const std::string& path) {
    Sprite& picture = icon.add<Sprite>(path);
    picture.setPosition(kMiddle, kMiddle);
    return picture;
}

std::unique_ptr<Icon> slot(const char* ground = "comm_slot") {
    auto icon = std::make_unique<Icon>();
    lay(*icon, res::common(ground));
    return icon;
}

/// Shows a thing or a soul, with the frame of its quality grade.
std::unique_ptr<Icon> framed(const std::string& picture, const Value& grade, const std::string& name, bool fragment) {
    auto icon = slot(fragment ? "comm_chip_bg" : "comm_slot");
    if (fragment) {
        Clip& cut = icon->add<Clip>(icon->size());
        cut.setPosition(kMiddle, kMiddle);
        cut.mask<Shape>().polygon(kFragment, {});
        lay(cut, picture);
    } else {
        lay(*icon, picture);
    }
    lay(*icon, ResM::getFrameByColor(grade, fragment));
    icon->setThing(name);
    return icon;
}

std::unique_ptr<Icon> heroIcon(int id, bool souls) {
    const std::string picture = HeroM::getHeroSoulIcon(id);
    if (souls) {
        auto icon = framed(picture, HeroM::getDB(id)["SoulColorSource"], HeroM::getHeroSoulDB(id).name, true);
        icon->add<Sprite>(res::common("comm_chipicon")).setPosition(kMiddle - 25, kMiddle + 25);
        return icon;
    }
    auto icon = slot();
    lay(*icon, picture);
    icon->setThing(HeroM::getDispName(id));
    return icon;
}

std::unique_ptr<Icon> lockedSlot(int level) {
    auto icon = slot();
    lay(*icon, res::common("comm_LockTop")).setX(kMiddle + 3);
    icon->add<Digits>(level, "res/asset/common/textures/digital/comm_plump_", -7).setPosition(kMiddle, kMiddle - 8);
    return icon;
}

std::unique_ptr<Icon> runeIcon(int id) {
    auto icon = slot();
    lay(*icon, ResM::getRuneIconPath(id));
    return icon;
}

}  // namespace

Icon::Icon() {
    setSize(Size{kSize, kSize});
}

void Icon::copy(const Node& from) {
    Node::copy(from);
    thing_ = static_cast<const Icon&>(from).thing_;
}

void Icon::setCount(double count) {
    mark(*this, "count", count == 0 ? "" : fmt::format("{:.0f}", count), {kSize - kInset, kInset - 2}, {1, 0});
}

void Icon::setLevel(int level) {
    mark(*this, "level", level == 0 ? "" : fmt::format("+{}", level), {kSize - kInset, kInset - 2}, {1, 0}, ccs::kGain);
}

void Icon::showName() {
    constexpr Size kRoom{kSize + 12, 36};
    if (find("name") || thing_.empty()) return;
    Label& name = add<Label>(thing_, cornerStyle());
    name.setName("name");
    name.setFontSize(14);
    name.setBox(kRoom, true);
    name.setAlign(AlignX::Center, AlignY::Top);
    name.setAnchor(0.5f, 1);
    name.setPosition(kMiddle, -2);
}

std::unique_ptr<Icon> UICommModule::createImgByParams(const RewardEntry& reward) {
    if (!reward.kind) return slot();
    if (const Money* money = moneyOf(*reward.kind)) {
        auto icon = slot();
        lay(*icon, res::common(money->picture));
        icon->setThing(getTips(money->name));
        return icon;
    }
    switch (*reward.kind) {
        case RewardEntry::Locked:
            return lockedSlot(reward.count);
        case RewardEntry::Item:
        case RewardEntry::Souls:
            return createItemImg(reward.id);
        case RewardEntry::ItemOrHero:
            return createItemImg(reward.id, reward.chip.value_or(true));
        case RewardEntry::Hero:
            return createItemImg(reward.id, false);
        case RewardEntry::Rune:
            return runeIcon(reward.id);
    }
    return createItemImg(*reward.kind, reward.chip.value_or(true));
}

std::unique_ptr<Icon> UICommModule::createItemImg(int id, bool chip) {
    const Value& row = ItemM::getDataItem(id);
    if (row.isNothing()) return nullptr;
    if (ItemM::getTypeById(id) == ItemM::Hero) return heroIcon(id, chip);
    return framed(ItemM::getIconPath(id), row["NameColor"], ItemM::getChinaName(id),
                  id >= kFirstFragment && id <= kLastFragment);
}

std::unique_ptr<Icon> UICommModule::createEquipImg(int id, int level) {
    std::unique_ptr<Icon> icon = createItemImg(id);
    if (!icon || level <= 0) return icon;
    icon->setLevel(level);
    if (level >= EquipM::getEquipStrengMax(id)) icon->get<Label>("level").setText("Max");
    return icon;
}
