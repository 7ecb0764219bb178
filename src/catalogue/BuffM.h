#pragma once

#include <string>
#include <vector>

/// How buffs look on a fighter.
namespace BuffM {

struct Effect {
    std::string name;    // the figure of the effect
    std::string effect;  // its movement
    enum Loop { Once, Forever, HoldLastFrame } loop = Once;
    /// 0 where the fighter stands, 1 above him, 2 before him, 3 on his body, 4 at his feet, 11 to 13 amid a group.
    int pos = 0;
    int zOrder = 0;
};
/// For a buff that the skill placed on the attribute. Buffs without looks have none.
const std::vector<Effect>& getDB(int buffId, int skillId, int attributeId);
/// Everything that any look of the buff plays, to be loaded before a fight.
std::vector<std::string> getEffNameByID(int buffId);

}  // namespace BuffM
