#include "smithy/DMSmithy.h"

#include "catalogue/EquipM.h"

#include <tuple>

void DMSmithy::InitData(const Value& reply) {
    std::vector<SmithyHero> heroes;
    for (const Value& entry : entriesOf(reply, "HeroLst", "HeroNum"))
        heroes.push_back({HeroRecord::read(entry), entry["Pos"].integer()});
    if (heroes.empty()) return;
    heroes_ = std::move(heroes);
    const auto rank = [](const SmithyHero& hero) {
        return std::tuple(hero.pos, hero.level, hero.color, hero.power, hero.id);
    };
    std::ranges::sort(heroes_, std::greater{}, rank);

    held_.clear();
    for (const ItemStack& goods : readList<ItemStack>(reply, "GdsLst", "GdsNum")) setHeld(goods.id, goods.num);
    for (const ItemStack& gem : readList<ItemStack>(reply, "GemLst", "GemNum")) setHeld(gem.id, gem.num);
}

int DMSmithy::held(int goodsId) const {
    const auto found = held_.find(goodsId);
    return found == held_.end() ? 0 : found->second;
}

void DMSmithy::setHeld(int goodsId, int count) {
    if (goodsId == 0) return;
    if (count > 0)
        held_[goodsId] = count;
    else
        held_.erase(goodsId);
}

void DMSmithy::takeLeft(const Value& left) {
    for (const Value& entry : left.items()) setHeld(entry["ID"].integer(), entry["Num"].amount());
}

HeroEquip* DMSmithy::findPiece(int idx) {
    for (SmithyHero& hero : heroes_)
        for (HeroEquip& piece : hero.equips)
            if (piece.idx == idx) return &piece;
    return nullptr;
}

HeroEquip* DMSmithy::getHeroEquip(SmithyHero& hero, int position) {
    for (HeroEquip& piece : hero.equips)
        if (EquipM::getEquipDressPos(piece.id) == position) return &piece;
    return nullptr;
}

int DMSmithy::holeFor(const HeroEquip& piece) const {
    for (std::size_t hole = 0; hole < piece.gems.size(); ++hole) {
        if (piece.gems[hole] != 0) continue;
        for (const Value& gem : EquipM::getEquipInlaySlotInfo(piece.id, static_cast<int>(hole) + 1))
            if (held(gem["ID"].integer()) > 0) return static_cast<int>(hole) + 1;
    }
    return 0;
}

bool DMSmithy::checkInlay(const HeroEquip& piece) const {
    return holeFor(piece) != 0;
}

std::optional<GemPlace> DMSmithy::findGemPlace() const {
    for (const SmithyHero& hero : heroes_)
        for (const HeroEquip& piece : hero.equips)
            if (const int hole = holeFor(piece)) return GemPlace{hero.id, EquipM::getEquipDressPos(piece.id), hole};
    return {};
}

bool DMSmithy::checkEquipCanIntensify(const HeroEquip& piece) const {
    if (piece.level >= EquipM::getEquipStrengMax(piece.id)) return false;
    for (const auto& [material, needed] : EquipM::getEquipStrengMaterialList(piece.id))
        if (held(material) < needed) return false;
    return true;
}
