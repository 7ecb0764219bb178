// The Soul Tree: a few times a day, foes gather under it, whose rewards count several times.
#include "localworld/SoulTree.h"

#include "base/Chance.h"
#include "base/Clock.h"
#include "db/DB.h"
#include "localworld/Daily.h"
#include "localworld/Dots.h"
#include "localworld/Handlers.h"
#include "localworld/Odds.h"
#include "localworld/Prizes.h"
#include "localworld/Progress.h"
#include "localworld/Tasks.h"
#include "localworld/Vip.h"
#include "messages/Constants.h"

namespace localworld {

namespace {

constexpr Daily kDeals{"TreeDeals"}, kPurchases{"TreePurchases"};
constexpr int kMostRevivals = 3;
constexpr int kBoosted[] = {11, 12, 19, 20};  // the attributes that a revival can raise: life, attack, both defences

const Value& rules() {
    return DB::getTable("ygodbaseprop")[1];
}

/// What the tree remembers of a player: his foes and the end of his team's rest.
const Value& treeOf(const Player& player) {
    return player["SoulTree"];
}
void remember(Player& player, std::initializer_list<Value::Entry> changes) {
    Value tree = treeOf(player);
    for (const auto& [name, value] : changes) tree.set(name, value);
    player.set("SoulTree", tree);
}

const Value& groupOf(const Player& player) {
    return DB::getTable("ygodinstanceprop")[treeOf(player)["MIdx"].integer()];
}

int restOf(const Player& player) {
    return secondsUntil(treeOf(player)["RestsUntil"].number());
}

int refreshesLeft(const Player& player) {
    const int bought = kPurchases.count(player) * rules()["PerRefreshNum"].integer();
    return std::max(0, rules()["RefreshNum"].integer() + bought - kDeals.count(player));
}

int purchasesLeft(const Player& player) {
    const int allowed = std::max(G_DEF::TREE_PURCHASES, vipRow(player)["BuyYgodRNum"].integer());
    return std::max(0, allowed - kPurchases.count(player));
}

/// The hero who leads a group stands on its first free place.
Fighter leaderOf(const Value& group, int hero, const std::vector<Fighter>& pack) {
    int level = 1;
    for (const Fighter& foe : pack) level = std::max(level, foe.level);
    Hero leader{hero, level, 0, group["MColor"].integer(1), group["MStar"].integer(1), {}, {}, false};
    int slot = 0;
    for (const Value& skill : skillList(leader).items())
        leader.skills[skill["ID"].integer()] = group[fmt::format("MSkillLV{}", ++slot)].integer(1);
    return heroAt(freePlace(pack), leader, strengthOf(leader));
}

/// Everybody who waits for the player under the tree.
Team waitingFor(const Player& player) {
    return guestsOf(groupOf(player), treeOf(player)["HeroID"].integer());
}

/// The block `YIf`.
Value standing(Player& player) {
    Value block{{"MIdx", treeOf(player)["MIdx"].integer()},
                {"HeroID", 0},
                {"MulEnc", treeOf(player)["MulEnc"].integer()},
                {"RefreshNum", refreshesLeft(player)},
                {"RCD", restOf(player)},
                {"PSIf", player.staminaInfo()},
                {"CurGold", player["Gold"]},
                {"CanBuyChalN", purchasesLeft(player)}};
    if (groupOf(player).isNothing()) return block;
    const Team foes = waitingFor(player);
    const Fighter& last = foes.fighters.back();
    block.set("MPower", foes.power);
    if (const int hero = treeOf(player)["HeroID"].integer(); hero != 0)
        block.set("HeroID", hero).set("Star", last.star).set("Level", last.level);
    return block;
}

/// Other foes than those who wait already, for the player's level.
int drawGroup(const Player& player, int difficulty) {
    int band = 0;
    std::vector<int> groups;
    for (const Value& row : DB::getTable("ygodinstanceprop")) {
        const int highest = row["MaxPlayerLevel"].integer();
        if (row["LevelTypeID"].integer() != difficulty || highest < player["Level"].integer()) continue;
        if (band == 0) band = highest;
        if (highest == band && row["Idx"] != treeOf(player)["MIdx"]) groups.push_back(row["Idx"].integer());
    }
    return groups.empty() ? 0 : groups[static_cast<std::size_t>(chance::between(0, int(groups.size()) - 1))];
}

int drawMultiplier(const Value& difficulty) {
    std::vector<Value> rows;
    int times = difficulty["MinMulEnc"].integer();
    for (const Value& weight : ListCell(difficulty["MulEncRate"]))
        rows.push_back(Value::object({{"times", times++}, {"Rate", weight}}));
    return drawOne(rows)["times"].integer(1);
}

void boost(Team& team, int attribute, int percent) {
    for (Fighter& fighter : team.fighters)
        fighter.attributes.add(attribute, fighter.attributes[attribute] * percent / 100);
}

/// Takes what a fight costs, or gives the error code of what speaks against it. Only who has just lost can revive.
int payForFight(Player& player, bool revival) {
    const Value& group = groupOf(player);
    if (group.isNothing()) return errcode::ygod_no_monster;
    if (!revival) {
        if (restOf(player) > 0) return errcode::cd_not_enough;
        return take(player, {{Kind::PhyStrength, group["CostPhyStrength"].integer()}});
    }
    const int revived = treeOf(player)["Revivals"].integer();
    if (!treeOf(player)["Lost"].truth() || revived >= kMostRevivals) return errcode::ygod_revive_use_out;
    return take(player, {{Kind::Gold, DB::getTable("ygodreliveprop")[revived + 1]["NeedGold"].integer()}});
}

/// The team can fight at once, and foes wait who haven't beaten it, or others can come.
DOT(Dot::SoulTree, canFight) {
    const Value& group = groupOf(player);
    const bool foesWait = !group.isNothing() && !treeOf(player)["Lost"].truth();
    const Value& fight = group.isNothing() ? DB::getTable("ygodinstanceprop")[1] : group;
    return restOf(player) == 0 && (foesWait || refreshesLeft(player) > 0) &&
           player.stamina() >= fight["CostPhyStrength"].integer();
}

}  // namespace

Team guestsOf(const Value& group, int leader) {
    Team foes = foesOf(group, "Group1_");
    enum Kind { ShrugsOffMagic = 1, ShrugsOffBlades = 2, Tough = 5 };
    constexpr int kLessLife = -35, kMoreLife = 15;  // percent
    const int kind = group["MonsterPType"].integer();
    if (kind == ShrugsOffMagic || kind == ShrugsOffBlades) {
        for (Fighter& foe : foes.fighters) foe.immunity = kind;
        boost(foes, Attributes::kFirst, kLessLife);  // with their whole life hardly anybody would beat them
    }
    if (kind == Tough) boost(foes, Attributes::kFirst, kMoreLife);
    if (leader == 0) return foes;
    const Fighter& hero = foes.fighters.emplace_back(leaderOf(group, leader, foes.fighters));
    foes.power += powerOf(hero);
    return foes;
}

ANSWER(msgid_P_OPYGOD_REQ) {
    const Value team = teamList(player, Formation::SoulTree);
    return {{"RefreshFlag", kDeals.count(player) == 0 ? 1 : 0},
            {"YIf", standing(player)},
            {"Power", powerOf(player, Formation::SoulTree)},
            {"MyNum", team.size()},
            {"MyIf", team}};
}

ANSWER(msgid_P_REFRESH_REQ) {
    const Value& difficulty = DB::getTable("ygodlevelbaseprop")[request["TypeID"].integer()];
    if (difficulty.isNothing()) return refusal(errcode::param_err);
    if (player["Level"].integer() < difficulty["OpenLevel"].integer()) return refusal(errcode::team_level_not_enough);
    if (restOf(player) > 0) return refusal(errcode::cd_not_enough);
    if (refreshesLeft(player) == 0) return refusal(errcode::ygod_refresh_use_out);
    kDeals.add(player);
    const int times = drawMultiplier(difficulty);
    // A hero guards all but the smallest reward of a difficulty.
    const bool led = times > difficulty["MinMulEnc"].integer();
    remember(player, {{"MIdx", drawGroup(player, difficulty["TypeID"].integer())},
                      {"MulEnc", times},
                      {"HeroID", led ? chance::between(1, rules()["MaxHeroID"].integer()) : 0},
                      {"Lost", false}});
    return {{"YIf", standing(player)}};
}

ANSWER(msgid_P_YGOD_BATTLE_REQ) {
    const bool revival = request["Type"].integer() == 1;
    const int kind = request["AscType"].integer();
    if (revival && (kind < 1 || kind > int(std::size(kBoosted)))) return refusal(errcode::param_err);
    if (const int refused = payForFight(player, revival)) return refusal(refused);

    const int revivals = revival ? treeOf(player)["Revivals"].integer() + 1 : 0;
    Team own = teamOf(player, Formation::SoulTree);
    if (revival) boost(own, kBoosted[kind - 1], DB::getTable("ygodreliveprop")[revivals]["HP"].integer());
    const Fight fight = decide(own, {waitingFor(player)}, static_cast<std::uint32_t>(chance::between(1, 1 << 30)));
    if (!revival) did(player, G_DEF::ETT_YgodDay);

    const Progress before(player);
    Value reply = fight.record, gained = Value::list();
    if (fight.won) {
        Rewards rewards = dropsOf(groupOf(player));
        for (Reward& reward : rewards) reward.amount *= treeOf(player)["MulEnc"].integer();
        gained = grant(player, rewards).EncInfo;
        remember(player, {{"MIdx", 0}, {"HeroID", 0}, {"MulEnc", 0}});
    }
    remember(player, {{"Lost", !fight.won},
                      {"Revivals", revivals},
                      {"RestsUntil", timing::calendar() + rules()["ChalCD"].number()}});
    before.settle(reply, Formation::SoulTree, fight.fallen);
    return reply.set("EncInfo", gained).set("ReliveNum", revivals).set("YIf", standing(player));
}

ANSWER(msgid_P_BUYREFRESH_REQ) {
    if (purchasesLeft(player) == 0) return refusal(errcode::chal_buy_out);
    const int price = ListCell(rules()["NeedGold"]).afterCount(kPurchases.count(player)).integer();
    if (const int missing = take(player, {{Kind::Gold, price}})) return refusal(missing);
    kPurchases.add(player);
    return {{"RefreshNum", refreshesLeft(player)}, {"CurGold", player["Gold"]}};
}

ANSWER(msgid_P_YGODBCHALCLRCD_REQ) {
    const int rest = restOf(player);
    if (rest == 0) return refusal(errcode::clr_cd_zero);
    if (treeOf(player)["MIdx"].integer() == 0 && refreshesLeft(player) == 0)
        return refusal(errcode::ygod_refresh_use_out);
    const Table& bands = DB::getTable("clrcdprop");
    const Value& band = bands.find([&](const Value& row) { return rest <= row["MaxSecond"].integer(); });
    const Value& price = (band.isNothing() ? bands[bands.count()] : band)["NeedGold"];
    if (const int missing = take(player, {{Kind::Gold, price.integer()}})) return refusal(missing);
    remember(player, {{"RestsUntil", 0}});
    return {{"CurGold", player["Gold"]}};
}

}  // namespace localworld
