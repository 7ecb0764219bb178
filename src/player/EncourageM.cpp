#include "player/EncourageM.h"

#include "config/GlobalConfig.h"
#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "framework/functions.h"
#include "player/PlayerM.h"

#include <vector>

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

/// Writes a grant's new total into the player's record, and gives the name by which the player knows what he got.
std::string apply(Kind kind, const Value& entry) {
    const Value& total = entry["CurValue"];
    Player& player = PlayerM::getBaseData();
    switch (kind) {
        case EncourageM::ERK_Coin:
            if (total.integer() > 0) PlayerM::setCoin(total);
            return getTips("onlygold");
        case EncourageM::ERK_Gold:
            if (total.integer() > 0) PlayerM::setGold(total);
            return getTips("gem");
        case EncourageM::ERK_PhyStrength:
            PlayerM::setPhyStrengthValue(total);
            return getTips("enphyonlytip");
        case EncourageM::ERK_Item:
            return itemName(entry["Param2"].integer());
        case EncourageM::ERK_YGod:
            player.yGod = total.integer(player.yGod);
            return {};
        case EncourageM::ERK_SkillP:
            PlayerM::setSkillp(total);
            return getTips("skill_point");
        case EncourageM::ERK_BoneP:
            player.boneP = total.integer(player.boneP);
            return itemName(entry["Param2"].integer());
        case EncourageM::ERK_Exp:
            PlayerM::setExp(total);
            PlayerM::setPlayLevel(entry["Param3"]);
            return getTips("team_exp");
        case EncourageM::ERK_HeroExp:
            return getTips("get_exp");
    }
    return {};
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
        state.byKind[kind] = {apply(kind, entry), entry["Param1"].integer(), param2, entry["CurValue"].integer()};
    }
}

const Value& EncourageM::getEncourageInfo() {
    return state.encInfo;
}
const std::map<Kind, EncourageM::Granted>& EncourageM::getTypeEncourageInfo() {
    return state.byKind;
}

void EncourageM::showAwardInfo(const std::string& proText) {
    std::vector<std::string> parts;
    for (const auto& [kind, granted] : state.byKind)
        parts.push_back(fmt::format("{} × {}", granted.name, granted.Param1));
    const std::string list = fmt::format("{}", fmt::join(parts, config::LANGUAGE == "EN" ? ", " : ","));
    UISystemTips::addTips(proText.empty() ? captioned(getTips("engetrewardtip"), list) : proText + list);
}
