#include "player/EncourageM.h"

#include "player/PlayerM.h"

namespace {

Value lastList;

void apply(const Value& entry) {
    const Value& total = entry["CurValue"];
    Player& player = PlayerM::getBaseData();
    switch (entry["ID"].integer()) {
        case EncourageM::ERK_Coin:
            if (total.integer() > 0) PlayerM::setCoin(total);
            return;
        case EncourageM::ERK_Gold:
            if (total.integer() > 0) PlayerM::setGold(total);
            return;
        case EncourageM::ERK_PhyStrength:
            return PlayerM::setPhyStrengthValue(total);
        case EncourageM::ERK_YGod:
            player.yGod = total.integer(player.yGod);
            return;
        case EncourageM::ERK_SkillP:
            return PlayerM::setSkillp(total);
        case EncourageM::ERK_BoneP:
            player.boneP = total.integer(player.boneP);
            return;
        case EncourageM::ERK_Exp:
            if (entry["Param2"].integer() != 0) return;
            PlayerM::setExp(total);
            return PlayerM::setPlayLevel(entry["Param3"]);
    }
}

}  // namespace

void EncourageM::init() {
    lastList = {};
}

void EncourageM::createEncourage(const Value& encInfo) {
    if (!encInfo.isList()) return;
    lastList = encInfo;
    for (const Value& entry : encInfo.items()) apply(entry);
    PlayerM::notifyPanelUpdate();
}

const Value& EncourageM::getEncourageInfo() {
    return lastList;
}
