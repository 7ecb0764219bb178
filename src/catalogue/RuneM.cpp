#include "catalogue/RuneM.h"

#include "catalogue/Rows.h"
#include "catalogue/SkillM.h"
#include "framework/ResM.h"
#include "framework/functions.h"
#include "messages/Constants.h"
#include "player/PlayerM.h"

namespace {

/// Of a series: the key of its name and the spirit that casts its runes.
struct Spirit {
    const char* name;
    const char* figure;
    const char* entrySound;
    const char* leaveSound;
};

const Spirit& spirit(RuneSeries series) {
    static constexpr Spirit kFire{"fire", "rune_fire", "SFX_077", "SFX_078"},
        kLightning{"lightning", "rune_lightning", "SFX_079", "SFX_080"},
        kSacred{"sacred", "rune_sacred", "SFX_083", "SFX_083"}, kDark{"dark", "rune_dark", "SFX_081", "SFX_082"};
    switch (series) {
        case RuneSeries::Fire:
            return kFire;
        case RuneSeries::Lightning:
            return kLightning;
        case RuneSeries::Sacred:
            return kSacred;
        case RuneSeries::Dark:
            return kDark;
    }
    return kFire;
}

}  // namespace

const Value& RuneM::getDB(int runeId) {
    static const RowsByColumn runes("runeprop", "ID");
    return runes[runeId];
}

std::string RuneM::getName(int runeId) {
    return getDispText(getDB(runeId), "Name");
}
RuneSeries RuneM::getSeries(int runeId) {
    return RuneSeries(getDB(runeId)["Sequence"].integer());
}
std::string RuneM::RuneName(RuneSeries series) {
    return getTips(spirit(series).name);
}

bool RuneM::isOpenRune() {
    static const int level = DB::getTable("buildopenprop").find("BuildID", buildId::RUNE_TREE)["OpenLevel"].integer();
    return PlayerM::getPlayLevel() >= level;
}

RuneM::SlotState RuneM::JudgeUnlock(int slot, std::optional<int> teamLevel) {
    static const Table& slots = DB::getTable("runefomtprop");
    const int level = slots.find("RuneFomtIdx", slot)["Level"].integer();
    return {level <= teamLevel.value_or(PlayerM::getPlayLevel()), level};
}

RuneM::Growth RuneM::getunitRuneParam(int runeId, int level) {
    const Value& row = getDB(runeId);
    const ListCell points(row["UpNeedRuneP"]);
    Growth growth{.hurtValueDsc = effectText(row, {{"Level", level}}),
                  .nextHurtValueDsc = getTips("arrive_max_level"),
                  .beforeUpNeedRuneP = points.atStep(level).integer()};
    if (level >= row["RuneLevelLimit"].integer()) return growth;
    growth.nextHurtValueDsc = effectText(row, {{"Level", level + 1}});
    growth.needLevel = ListCell(row["NeedLevel"]).atStep(level + 1).integer();
    growth.upNeedRuneP = points.atStep(level + 1).integer();
    return growth;
}

ElementCounts RuneM::getNeed(int runeId) {
    const Value& row = getDB(runeId);
    ElementCounts need;
    for (const RuneElementID element : kRuneElements)
        need[element] = row["NeedColor" + std::to_string(static_cast<int>(element))].integer();
    return need;
}

bool RuneM::isCanPlay(int runeId, const ElementCounts& gathered) {
    const ElementCounts need = getNeed(runeId);
    return std::ranges::all_of(kRuneElements,
                               [&](RuneElementID element) { return gathered[element] >= need[element]; });
}

std::string RuneM::getElementName(RuneElementID element) {
    switch (element) {
        case RuneElementID::Fire:
            return "fire";
        case RuneElementID::Sacred:
            return "sacred";
        case RuneElementID::Lightning:
            return "lightning";
        case RuneElementID::Dark:
            return "dark";
    }
    return {};
}
std::string RuneM::getRuneElementPath(RuneElementID element) {
    return ResM::getSceneTexturePath("rune_do_" + getElementName(element), "battleScene");
}

std::string RuneM::getRuneRoleNameEn(RuneSeries series) {
    return spirit(series).figure;
}
std::string RuneM::getRuneSoundByEntry(RuneSeries series) {
    return spirit(series).entrySound;
}
std::string RuneM::getRuneSoundByLeave(RuneSeries series) {
    return spirit(series).leaveSound;
}

std::string RuneM::getActionName(int runeId) {
    return getDB(runeId)["ActionName"].text();
}
std::string RuneM::getRuneSound(int runeId) {
    return getDB(runeId)["sound"].text();
}
const Value& RuneM::getRuneEffectDBBySkillID(int runeId) {
    return SkillM::getSkillEffectDB(getDB(runeId)["EffectID"].integer());
}
