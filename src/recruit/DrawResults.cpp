#include "recruit/DrawResults.h"

#include "catalogue/HeroM.h"
#include "catalogue/ItemM.h"
#include "framework/Reply.h"
#include "framework/ResM.h"
#include "messages/Constants.h"

#include <algorithm>

namespace {

std::optional<SingleDrawItem> single;
std::vector<TenDrawItem> ten;

std::optional<SingleDrawItem> readHero(const Value& outcome) {
    const bool toAnother = HeroGain(outcome["PopType"].integer()) == HeroGain::ToAnother;
    SingleDrawItem drawn;
    switch (HeroGain(outcome[toAnother ? "SubPopType" : "PopType"].integer())) {
        case HeroGain::Souls:
            drawn.nType = SingleDrawItem::Souls;
            break;
        case HeroGain::Recruited:
            if (toAnother) return {};
            [[fallthrough]];
        case HeroGain::Completed:
            drawn.nType = toAnother ? SingleDrawItem::HeroInstead : SingleDrawItem::NewHero;
            break;
        case HeroGain::AlreadyOwned:
            if (toAnother) return {};
            drawn.nType = SingleDrawItem::OwnedHero;
            break;
        default:
            return {};
    }
    drawn.params = {.kind = drawn.nType == SingleDrawItem::Souls ? RewardEntry::Item : RewardEntry::Hero,
                    .count = outcome["HeroSoulNum"].amount(),
                    .id = outcome[toAnother ? "TargetHeroID" : "SrcHeroID"].integer()};
    const int star = outcome["PackageStar"].integer();
    if (drawn.nType != SingleDrawItem::Souls && star <= HeroM::kMostStars) drawn.nStar = std::max(star, 0);
    drawn.had = outcome["SrcSoulNum"].amount();
    return drawn;
}

/// Gives nothing for an entry that makes no sense.
std::optional<SingleDrawItem> read(const Value& entry, const Value& outcomes) {
    std::optional<SingleDrawItem> drawn;
    if (entry["Type"].integer() == 1) {
        const int index = entry["HeroIndex"].integer(-1);
        if (index >= 0) drawn = readHero(outcomes[index]);
    } else {
        const int count = entry["Num"].amount();
        drawn =
            SingleDrawItem{{.params = {.kind = RewardEntry::Item, .count = count, .id = entry["BusinessID"].integer()},
                            .had = entry["TotalNum"].amount() - count}};
    }
    if (drawn && ItemM::getTypeById(drawn->params.id) == ItemM::Nothing) return {};
    return drawn;
}

TenDrawItem::Type typeAmongTen(const SingleDrawItem& drawn) {
    switch (drawn.nType) {
        case SingleDrawItem::Item:
            return isImportant(drawn.params.id) ? TenDrawItem::Important : TenDrawItem::Normal;
        case SingleDrawItem::Souls:
            return TenDrawItem::Important;
        case SingleDrawItem::OwnedHero:
            return TenDrawItem::OwnedHero;
        default:
            return TenDrawItem::WholeHero;
    }
}

std::string frameOf(int itemId) {
    return ResM::getPname(ItemM::getIcon2(itemId));
}

}  // namespace

void DMLottery::init(const Value& reply) {
    single = read(reply["ItemInfo"][0], reply["HeroPopInfo"]);
}

const std::optional<SingleDrawItem>& DMLottery::getOneReward() {
    return single;
}

bool DMLottery::getIsHero() {
    return single && single->params.kind == RewardEntry::Hero;
}

void DMCoinTen::init(const Value& reply) {
    ten.clear();
    for (int index = 1; index <= G_DEF::MAX_USEPACKAGE_NUM; ++index) {
        const Value& entry = reply["ItemInfo"][index - 1];
        if (entry.isNothing()) return;
        auto drawn = read(entry, reply["HeroPopInfo"]);
        if (!drawn) continue;
        const auto twin =
            std::ranges::find_if(ten, [&](const TenDrawItem& before) { return before.params.id == drawn->params.id; });
        if (twin != ten.end()) drawn->had = twin->had;  // the server counts the first of them already
        ten.push_back({*drawn, typeAmongTen(*drawn), index});
    }
}

const std::vector<TenDrawItem>& DMCoinTen::getAllList() {
    return ten;
}

bool isImportant(int itemId) {
    const std::string frame = frameOf(itemId);
    return frame == "excellence" || frame == "Legend";
}

std::string getQualityLight(int id) {
    const std::string frame = ItemM::getTypeById(id) == ItemM::Thing ? frameOf(id) : "";
    return res::common(frame == "Legend"       ? "comm_lengedlight"
                       : frame == "excellence" ? "comm_Purplelight"
                                               : "comm_bluelight");
}
