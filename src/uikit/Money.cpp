#include "uikit/Money.h"

#include "player/RewardEntry.h"

namespace {

constexpr Money kAll[] = {
    {RewardEntry::Coins, "comm_purse", "comm_gold", "onlygold", "CoinDesc"},
    {RewardEntry::Diamonds, "comm_rewardGold", "comm_gem", "gem", "GoldDesc"},
    {RewardEntry::Stamina, "comm_phy_view2", "comm_phy", "onlyphy", "stamina_desc"},
    {RewardEntry::SkillPoints, "comm_rewardSkill", "comm_skill", "skill_point", "strong_need_item"},
    {RewardEntry::Experience, "comm_exp", "comm_expSign", "team_exp", "team_exp_desc"},
    {RewardEntry::Honour, "comm_meritbig", "comm_merit", "honorvalue", "deschornvalue"},
    {RewardEntry::TalentPoints, "comm_talentpoint", "comm_talent", "talent_point", "giftpoint_desc"},
    {RewardEntry::DragonSouls, "comm_dragonSoulBig", "comm_dragonSoul", "onlyrune", "dragon_soul_desc"},
};

}  // namespace

const Money* moneyOf(int rewardKind) {
    for (const Money& money : kAll)
        if (money.kind == rewardKind) return &money;
    return nullptr;
}
