#include "localworld/Rewards.h"

#include "base/Log.h"
#include "db/DB.h"
#include "localworld/Lineups.h"
#include "localworld/Rebates.h"
#include "messages/Constants.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"

namespace localworld {

namespace {

constexpr int kFragments = 16;  // their number in the column `MainKindID`

/// Money and points: the entry of a player that counts them, and what he reads when there are too few.
struct Purse {
    Kind kind;
    const char* entry;
    int missing;
};
constexpr Purse kPurses[] = {
    {Kind::Coin, "Coin", errcode::coin_not_enough},    {Kind::Gold, "Gold", errcode::gold_not_enough},
    {Kind::YGod, "YGod", errcode::stuff_not_enough},   {Kind::SkillP, "SkillP", errcode::skill_point_not_enough},
    {Kind::BoneP, "BoneP", errcode::stuff_not_enough}, {Kind::BossCoin, "BossCoin", errcode::bosscoin_not_enough},
    {Kind::Feats, "Feats", errcode::feats_not_enough}, {Kind::RuneExp, "RuneExp", errcode::rune_point_not_enough},
};

const Purse* findPurse(Kind kind) {
    for (const Purse& purse : kPurses)
        if (purse.kind == kind) return &purse;
    return nullptr;
}

/// A hero's id in the place of an item's means his souls.
bool isHero(int id) {
    return DB::getTable("goodsprop")[id].isNothing() && DB::getTable("equipprop")[id].isNothing() &&
           !DB::getTable("heroprop")[id].isNothing();
}

void change(std::map<int, int>& stacks, int id, int amount) {
    if ((stacks[id] += amount) == 0) stacks.erase(id);
}

class Giver {
public:
    explicit Giver(Player& player) : player_(player) {}

    void give(const Reward& reward) {
        if (const Purse* purse = findPurse(reward.kind)) return tell(reward, player_.add(purse->entry, reward.amount));
        switch (reward.kind) {
            case Kind::PhyStrength:
                player_.addStamina(reward.amount);
                return tell(reward, player_.stamina());
            case Kind::Item:
                return isHero(reward.id) ? giveSouls(reward.id, reward.amount) : giveItem(reward);
            case Kind::Exp:
                return reward.id ? giveHeroExp(reward) : giveTeamExp(reward);
            case Kind::Souls:
                return giveSouls(reward.id, reward.amount);
            case Kind::Hero:
                for (int count = 0; count < reward.amount; ++count) giveHero(reward.id);
                return;
            default:
                echoError("nobody can be given a reward of kind {}", static_cast<int>(reward.kind));
        }
    }

    Granted granted;

private:
    void tell(const Reward& reward, double total, int level = 0) {
        granted.EncInfo.push({{"ID", reward.kind},
                              {"Param1", reward.amount},
                              {"Param2", reward.id},
                              {"Param3", level},
                              {"CurValue", total}});
    }

    void giveItem(const Reward& reward) {
        if (DB::getTable("goodsprop")[reward.id].isNothing() && DB::getTable("equipprop")[reward.id].isNothing())
            return echoError("nobody can be given item {}, which no table has", reward.id);
        change(player_.bag, reward.id, reward.amount);
        tell(reward, countOf(player_.bag, reward.id));
    }

    /// Each new level brings stamina and talent points.
    void giveTeamExp(const Reward& reward) {
        const Table& levels = DB::getTable("heroupgradeprop");
        double exp = player_["Exp"].number() + reward.amount;
        int level = player_["Level"].integer();
        for (;;) {
            const Value &now = levels[level], &next = levels[level + 1];
            const double needed = next["PlayerExp"].number() - now["PlayerExp"].number();
            if (next.isNothing()) exp = 0;
            if (next.isNothing() || exp < needed) break;
            exp -= needed;
            player_.set("Level", ++level);
            player_.addStamina(next["RtnPhyStrength"].integer());
            player_.add("RuneExp", next["RuneExp"].number());
        }
        player_.set("Exp", exp);
        tell(reward, exp, level);
    }

    /// A hero can't outgrow the team. What he couldn't learn any more isn't told.
    void giveHeroExp(Reward reward) {
        Hero* hero = findHero(player_, reward.id);
        if (!hero) return;
        reward.amount = addExp(*hero, reward.amount, player_["Level"].integer());
        if (reward.amount > 0) tell(reward, hero->exp, hero->level);
    }

    void giveHero(int id) {
        const Value& row = DB::getTable("heropubposprop").find("HeroID", id);
        if (row.isNothing()) return echoError("nobody can be given hero {}, whom no table has", id);
        if (findHero(player_, id)) return giveSouls(id, row["NeedFriendsPoin"].integer(), HeroGain::AlreadyOwned);
        const Hero& hero = recruit(player_, id);
        tell({Kind::Hero, 1, id}, 1);
        tellHero({HeroGain::Recruited, id, 0, countOf(player_.souls, id), 1, hero.star});
    }

    struct Gain {
        HeroGain outcome;
        int hero, starBefore, soulsBefore, amount, star;
        int other = 0;
    };

    void giveSouls(int id, int amount, HeroGain outcome = HeroGain::Souls) {
        const int other = heroInNeedOfSouls(id);
        const Hero* hero = findHero(player_, id);
        const int star = hero ? hero->star : 0, before = countOf(player_.souls, other);
        change(player_.souls, other, amount);
        tell({Kind::Souls, amount, other}, countOf(player_.souls, other));
        tellHero(
            {other == id ? outcome : HeroGain::ToAnother, id, star, before, amount, star, other == id ? 0 : other});
    }

    /// A hero with all stars needs no souls any more, so the next hero gets them.
    int heroInNeedOfSouls(int id) const {
        const Table& heroes = DB::getTable("heropubposprop");
        std::vector<int> ids;
        for (const Value& row : heroes) ids.push_back(row["HeroID"].integer());
        std::ranges::sort(ids);
        std::rotate(ids.begin(), std::ranges::lower_bound(ids, id), ids.end());
        for (int candidate : ids) {
            const Hero* hero = findHero(player_, candidate);
            if (!hero || hero->star < kMostStars) return candidate;
        }
        return id;
    }

    void tellHero(const Gain& gain) {
        granted.HeroPopInfo.push({{"PopType", gain.outcome},
                                  {"SrcHeroID", gain.hero},
                                  {"SrcStar", gain.starBefore},
                                  {"SrcSoulNum", gain.soulsBefore},
                                  {"TargetStar", gain.star},
                                  {"HeroSoulNum", gain.amount},
                                  {"SubPopType", gain.other ? HeroGain::Souls : HeroGain{}},
                                  {"TargetHeroID", gain.other}});
    }

    Player& player_;
};

int missingCode(Kind kind) {
    if (const Purse* purse = findPurse(kind)) return purse->missing;
    if (kind == Kind::PhyStrength) return errcode::not_enough_phy;
    return kind == Kind::Souls ? errcode::hero_soul_not_enough : errcode::goods_not_enough;
}

}  // namespace

Value Granted::things() const {
    Value things = Value::list();
    for (const Value& entry : EncInfo.items())
        if (const Kind kind{entry["ID"].integer()}; kind != Kind::Souls && kind != Kind::Hero) things.push(entry);
    return things;
}

Granted grant(Player& player, const Rewards& rewards) {
    Giver giver(player);
    for (const Reward& reward : rewards) giver.give(reward);
    return giver.granted;
}

double owned(Player& player, Kind kind, int id) {
    if (const Purse* purse = findPurse(kind)) return player[purse->entry].number();
    if (kind == Kind::PhyStrength) return player.stamina();
    if (kind == Kind::Exp) return player["Exp"].number();
    if (kind == Kind::Hero) return findHero(player, id) ? 1 : 0;
    return countOf(kind == Kind::Souls ? player.souls : player.bag, id);
}

int take(Player& player, const Rewards& price) {
    std::map<std::pair<Kind, int>, double> needed;
    for (const Reward& part : price) {
        if (part.amount < 0 || part.kind == Kind::Exp || part.kind == Kind::Hero) return errcode::param_err;
        needed[{part.kind, part.id}] += part.amount;
    }
    for (auto& [what, amount] : needed)
        if (owned(player, what.first, what.second) < amount) return missingCode(what.first);
    for (auto& [what, sum] : needed) {
        const auto& [kind, id] = what;
        const int amount = static_cast<int>(sum);
        if (kind == Kind::Gold) kDiamondsSpent.add(player, amount);
        if (const Purse* purse = findPurse(kind))
            player.add(purse->entry, -sum);
        else if (kind == Kind::PhyStrength)
            player.addStamina(-amount);
        else if (amount > 0)
            change(kind == Kind::Souls ? player.souls : player.bag, id, -amount);
    }
    return 0;
}

void tellTotals(Player& player) {
    player.tell(msgid_P_RECHARGE_NTF, {{"ErrCode", 0},
                                       {"Level", player["Level"]},
                                       {"Exp", player["Exp"]},
                                       {"CurCoin", player["Coin"]},
                                       {"CurGold", player["Gold"]},
                                       {"Power", powerOf(player)},
                                       {"VipLevel", player["VipLevel"]},
                                       {"PSIf", player.staminaInfo()}});
}

void addBag(Value& reply, const Player& player) {
    Value equipment = Value::list(), goods = Value::list(), fragments = Value::list();
    for (auto& [id, count] : player.bag) {
        const Value& row = DB::getTable("goodsprop")[id];
        if (row.isNothing())
            equipment.push({{"ID", id}, {"PileCount", count}});
        else
            goods.push({{"ID", id}, {"Num", count}});
        if (row["MainKindID"].integer() == kFragments) fragments.push({{"ID", id}, {"Num", count}});
    }
    reply.set("EqpNum", equipment.size()).set("EqpLst", equipment);
    reply.set("GdsNum", goods.size()).set("GdsLst", goods);
    reply.set("ChipNum", fragments.size()).set("ChipLst", fragments);
}

Value goodsList(const Player& player, std::initializer_list<int> kinds) {
    Value goods = Value::list();
    for (auto& [id, count] : player.bag) {
        const int kind = DB::getTable("goodsprop")[id]["MainKindID"].integer();
        if (std::ranges::find(kinds, kind) != kinds.end()) goods.push({{"ID", id}, {"Num", count}});
    }
    return goods;
}

}  // namespace localworld
