#include "uikit/TeamLvM.h"

#include "dialogs/UISystemTips.h"
#include "framework/functions.h"

namespace {

struct State {
    std::optional<TeamLvM::LevelUp> saved;
    bool open = false;
};
State state;

}  // namespace

void TeamLvM::init() {
    state = {};
}

void TeamLvM::cleanup() {}

std::optional<TeamLvM::LevelUp> TeamLvM::levelUpIn(const Value& teamUpInfo) {
    const auto rise = [&](const char* before, const char* after) {
        return Rise{teamUpInfo[before].number(), teamUpInfo[after].number()};
    };
    const Rise level = rise("BUpgradeLevel", "AUpgradeLevel");
    if (level.before >= level.after) return {};
    return LevelUp{.props = {level, rise("BUpgradedStrength", "AUpgradeStrength"),
                             rise("BUpgradeStrengthMax", "AUpgradeStrengthMax"), level,
                             rise("BUpgradeRuneExp", "AUpgradeRuneExp")},
                   .TargetPlayerLevel = static_cast<int>(level.after)};
}

void TeamLvM::saveData(LevelUp levelUp) {
    state.saved = std::move(levelUp);
}

void TeamLvM::showTeamLvUp() {
    const std::optional<LevelUp> shown = std::exchange(state.saved, {});
    if (!shown) return;
    if (shown->beforeFunc) shown->beforeFunc();
    UISystemTips::addTips(fmt::format("{} {}", getTips("team_level"), shown->TargetPlayerLevel));
    if (shown->aftereFunc) shown->aftereFunc(false);
}

bool TeamLvM::getTeamLvUpOpen() {
    return state.open;
}
void TeamLvM::setTeamLvUpOpen(bool open) {
    state.open = open;
}
