#include "player/EncourageM.h"

#include "config/GlobalConfig.h"
#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "framework/functions.h"
#include "player/PlayerM.h"
#include "player/RewardEntry.h"

using EncourageM::Kind;

namespace {

struct State {
    Value encInfo;
    std::map<Kind, EncourageM::Granted> byKind;
};
State state;

/// Gives the number of an item that no table knows.
std::string itemName(int id) {
    for (const char* table : {"goodsprop", "equipprop"}) {
        const Value& row = DB::getTable(table)[id];
        if (!row.isNothing()) return getDispText(row, "Name");
    }
    return std::to_string(id);
}

std::string heroName(int id) {
    const Value& row = DB::getTable("heroprop")[id];
    return config::LANGUAGE == "EN" ? row["Title_EN"].text() : getDispText(row, "Name");
}

/// Gives the name by which the player knows what he got, or nothing for points that he never sees.
std::string nameOf(const Value& entry) {
    const int id = entry["Param2"].integer();
    switch (entry["ID"].integer()) {
        case EncourageM::ERK_Coin:
            return getTips("onlygold");
        case EncourageM::ERK_Gold:
            return getTips("gem");
        case EncourageM::ERK_PhyStrength:
            return getTips("enphyonlytip");
        case EncourageM::ERK_Item:
        case EncourageM::ERK_BoneP:
            return itemName(id);
        case EncourageM::ERK_SkillP:
            return getTips("skill_point");
        case EncourageM::ERK_Exp:
            return getTips(id == 0 ? "team_exp" : "get_exp");
        case RewardEntry::Souls:
            return heroName(id) + getTips("onlysould");
        case RewardEntry::Hero:
            return heroName(id);
        case RewardEntry::Rune:
            return getTips("onlyrune");
        case RewardEntry::Honour:
            return getTips("honorvalue");
        case RewardEntry::TalentPoints:
            return getTips("talent_point");
    }
    return {};
}

/// Writes a grant's new total into the player's record.
void apply(Kind kind, const Value& entry) {
    const Value& total = entry["CurValue"];
    Player& player = PlayerM::getBaseData();
    switch (kind) {
        case EncourageM::ERK_Coin:
            if (total.integer() > 0) PlayerM::setCoin(total);
            break;
        case EncourageM::ERK_Gold:
            if (total.integer() > 0) PlayerM::setGold(total);
            break;
        case EncourageM::ERK_PhyStrength:
            PlayerM::setPhyStrengthValue(total);
            break;
        case EncourageM::ERK_YGod:
            player.yGod = total.integer(player.yGod);
            break;
        case EncourageM::ERK_SkillP:
            PlayerM::setSkillp(total);
            break;
        case EncourageM::ERK_BoneP:
            player.boneP = total.integer(player.boneP);
            break;
        case EncourageM::ERK_Exp:
            PlayerM::setExp(total);
            PlayerM::setPlayLevel(entry["Param3"]);
            break;
        case EncourageM::ERK_Item:
        case EncourageM::ERK_HeroExp:
            break;
    }
}

}  // namespace

void EncourageM::init() {
    state = {};
}

void EncourageM::cleanup() {}

void EncourageM::createEncourage(const Value& encInfo) {
    if (!encInfo.isList()) return;
    state = {encInfo, {}};
    for (const Value& entry : encInfo.items()) {
        const int id = entry["ID"].integer(), param2 = entry["Param2"].integer();
        if (id < ERK_Coin || id > ERK_Exp) continue;
        const Kind kind = id == ERK_Exp && param2 != 0 ? ERK_HeroExp : Kind(id);
        apply(kind, entry);
        state.byKind[kind] = {nameOf(entry), entry["Param1"].integer(), param2, entry["CurValue"].integer()};
    }
}

const Value& EncourageM::getEncourageInfo() {
    return state.encInfo;
}
const std::map<Kind, EncourageM::Granted>& EncourageM::getTypeEncourageInfo() {
    return state.byKind;
}

void EncourageM::showAwardInfo(const std::string& proText) {
    std::string list;
    for (const Value& entry : state.encInfo.items()) {
        const std::string name = nameOf(entry);
        if (name.empty()) continue;
        const std::string gain = fmt::format("{} × {}", name, entry["Param1"].integer());
        list = list.empty() ? gain : joined(list, ',', gain);
    }
    UISystemTips::addTips(proText.empty() ? captioned(getTips("engetrewardtip"), list) : proText + list);
}
