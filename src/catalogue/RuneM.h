#pragma once

#include "base/Value.h"

#include <array>
#include <optional>
#include <string>

/// The tree in which a rune grows. It decides whose spirit casts it.
enum class RuneSeries { Fire, Lightning, Sacred, Dark };
/// The colour of an element ball, in another order than the series.
enum class RuneElementID { Fire = 1, Sacred, Lightning, Dark };
inline constexpr std::array kRuneElements{RuneElementID::Fire, RuneElementID::Sacred, RuneElementID::Lightning,
                                          RuneElementID::Dark};

/// How many balls of each element there are.
class ElementCounts {
public:
    int& operator[](RuneElementID element) { return counts_[static_cast<std::size_t>(element) - 1]; }
    int operator[](RuneElementID element) const { return counts_[static_cast<std::size_t>(element) - 1]; }

private:
    std::array<int, 4> counts_{};
};

/// What the tables say of runes.
namespace RuneM {

const Value& getDB(int runeId);
std::string getName(int runeId);
RuneSeries getSeries(int runeId);
/// The name of a series in the player's language.
std::string RuneName(RuneSeries series);

/// Whether the player has reached the level at which runes begin.
bool isOpenRune();
struct SlotState {
    bool open = false;
    int level = 0;  // at which it opens
};
/// The state of a rune slot, 1 to 4, at that level of the team. Without a level, the player's team counts.
SlotState JudgeUnlock(int slot, std::optional<int> teamLevel = {});

/// A rune at one level, and its way to the next.
struct Growth {
    std::string hurtValueDsc;      // what it does now
    std::string nextHurtValueDsc;  // what it will do, or that the highest level is reached
    int needLevel = 0;             // the team level that the next level takes; 0 at the highest
    int upNeedRuneP = 0;           // the talent points that it costs; 0 at the highest
    int beforeUpNeedRuneP = 0;     // those that this level has cost
};
Growth getunitRuneParam(int runeId, int level);

// In a fight

/// The balls that it takes to cast the rune.
ElementCounts getNeed(int runeId);
bool isCanPlay(int runeId, const ElementCounts& gathered);
/// "fire", "sacred", "lightning" or "dark", as in the names of pictures: "rune_slot_fire".
std::string getElementName(RuneElementID element);
/// The picture of a ball, from the battle scene's resources.
std::string getRuneElementPath(RuneElementID element);

/// The figure of the spirit that casts the runes of a series.
std::string getRuneRoleNameEn(RuneSeries series);
std::string getRuneSoundByEntry(RuneSeries series);
std::string getRuneSoundByLeave(RuneSeries series);
/// The movement of the spirit.
std::string getActionName(int runeId);
/// The key of the rune's own sound.
std::string getRuneSound(int runeId);
/// How the spirit goes to its target, as SkillM::getSkillEffectDB tells it.
const Value& getRuneEffectDBBySkillID(int runeId);

}  // namespace RuneM
