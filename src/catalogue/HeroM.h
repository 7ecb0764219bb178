#pragma once

#include "base/Value.h"
#include "engine/Geometry.h"

#include <string>
#include <vector>

/// What the tables say of heroes and monsters. Most questions take the id of either. A monster has a name and a career
/// of its own, and the figure, pictures and sounds of the hero that is its model.
namespace HeroM {

constexpr int kMostStars = 5;

bool isHero(int id);
/// All heroes that a player can own, by ascending id.
const std::vector<int>& heroIDList();
/// The row of a hero.
const Value& getDB(int heroId);
const Value& getMonsterDB(int monsterId);
/// Tells by the row of a monster whether it is a boss.
bool isBoss(const Value& monster);
/// The row of either.
const Value& getDBByID(int id);
/// The hero whose looks it has; a hero's own id.
int getModelID(int id);

// Texts in the player's language

/// With a quality step, the name carries the step's bonus: "Ember Squire+1".
std::string getDispName(int id, int step = 0);
std::string getDispDsc(int id);
struct Soul {
    std::string name, description;
};
Soul getHeroSoulDB(int heroId);

// Looks and sounds

/// The key of the pictures: "ember_squire", "ember_squire_img".
std::string getEnName(int id);
/// The name of the figure.
std::string getAnimationName(int id);
/// The path of the head; empty when there is no such picture.
std::string getIconPath(int id);
/// The path of the second portrait.
std::string getIcon2Path(int id);
std::string getHeroSoulIcon(int heroId);
std::string getAttackSound(int id);
std::string getDieSound(int id);
/// The key of what is heard with the fanfare when the hero is recruited, gains a star or advances: his own tune, or the
/// one of all who have none. Empty when there is no such sound.
std::string getHeroStartUpSoundDB(int heroId);

// Careers

enum eHeroType { eHType_Def = 1, eHType_Ack, eHType_Ass };
int getCareerID(int id);
/// The key of the badge among the shared pictures.
std::string getCareerIDIcon(int id);

// Quality steps: white has 1, green 2, blue 3, purple 4, orange 5

struct Quality {
    int grade = 0;  // 1 white to 5 orange
    int bonus = 0;  // steps taken within the grade
};
Quality getLevelParam(int step);
/// The colour in which the name of a hero with that quality step is written.
Color getLevelColor(int step);

// Growth

/// Experience from a level to the next; 0 at the highest.
int getHeroNextLvExp(int level);
/// Experience from a level to another one, or to the highest that there is.
int getHeroMaxLvNeedExp(int level, int highest);
/// Souls for the next star; at five stars, those for the fifth.
int getHeroNextStarSoul(int heroId, int star);
int getRecuritHeroNeedSoul(int heroId);
/// The hero's row in the pub, which tells how fast he grows.
const Value& getPubPosProp(int heroId);
/// What an attribute gains with each level at that quality step: HP, attack, both defences and speed grow.
int getBasicGrowthValue(int heroId, int attributeId, int step);

// Skills and gear

/// The skills of a hero or monster, in the order of their slots.
std::vector<int> getHeroSkillList(int id);
/// The equipment that the hero wears in a slot, 1 to 6, at that quality step; 0 for none.
int getMatchingHeroEquipID(int heroId, int step, int slot);

}  // namespace HeroM
