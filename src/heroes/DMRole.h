#pragma once

#include "catalogue/Records.h"
#include "uikit/InfoPanels.h"

#include <string>
#include <vector>

/// A hero was chosen on the hero screen, or the chosen one has changed. All that shows him shows him anew.
struct HeroShown {
    bool another = false;  // false: the same hero, with new values
    int rollNum = 0;       // by how much his power has changed, when the player shall see it count
};
/// One of the player's heroes has changed, or a new one has joined him. Teams that other screens show are out of date.
struct HeroesChanged {};
/// The cell of a hero in the list shows something old.
struct HeroCellOutdated {
    int heroId = 0;
};
/// What is worn or lies in the bag has changed, so all cells show old gear.
struct GearOutdated {};

/// What the hero screen knows: the player's heroes, those he could recruit, and what he has in the bag for them. The
/// screen's parts change it when the server has answered, and hear from it what has changed.
namespace DMRole {

inline constexpr int kBonds = 3;  // that a hero can have

struct OwnHero : HeroRecord {
    std::vector<SkillRecord> vSkills = {};  // by slot; empty until `InitSkill`
};
struct WaitingHero : HeroRecord {
    bool bFull = false;  // there are enough souls to recruit him
    Value reply = {};    // his entry of the server's list, which tells where his souls are found
};

/// Takes the reply that opens the screen. No hero is chosen then.
void InitData(const Value& reply);
/// Takes the skills of all heroes.
void InitSkill(const Value& reply);

// The heroes. Places count from 1, and heroes keep theirs as long as the screen is open.

const std::vector<OwnHero>& heroes();
const std::vector<WaitingHero>& waiting();
/// Gives nothing for a place where no hero stands.
OwnHero* getHero(int place);
/// Gives the hero's place among the player's own, or 0.
int getOwnHeroIdx(int heroId);
/// Gives nothing when the player doesn't own the hero.
OwnHero* getOwnHero(int heroId);
/// Gives nothing when the player owns the hero already.
const WaitingHero* getWaitingHero(int heroId);

/// Chooses the hero at that place, unless he is chosen already. Posts HeroShown.
void choose(int place);
/// Gives the place of the chosen hero, or 0.
int chosenPlace();
/// Gives the chosen hero, or an empty record before one was chosen.
OwnHero& chosen();
/// Call this when heroes have changed. Posts HeroShown for the chosen one, and HeroesChanged.
void showAgain(int rollNum = 0);

/// Takes over what a reply says of a hero, but not what he wears: replies to a single change leave that out.
void onUpdateHeroData(OwnHero& hero, const Value& record);
/// Puts a new record in the place of the hero, who keeps his skills.
void replaceHero(OwnHero& hero, const Value& record);
/// Takes the hero out of those who wait, and puts him behind the player's own.
void addRecruit(const Value& record, const Value& skills);

// The bag

/// How many the player has of goods, of a piece of equipment, or of fragments.
int findItemFromItemBar(int goodsId);
int getEquipNumFormData(int equipId);
int getChipNumFormData(int goodsId);
/// Set how many are left.
void changeItemFromItemBar(int goodsId, int count);
void setEquipNum(int equipId, int count);
void setChipNum(int goodsId, int count);

// Gear

/// A wear slot, 1 to 6: the piece in it, or the one that belongs there.
struct Slot {
    UICommModule::EquipSlotState state = UICommModule::Missing;
    HeroEquip piece = {};
};
Slot checkEquipSlotState(const OwnHero& hero, int slot);

/// What a hero needs before he can advance.
struct AdvCondition {
    bool wearsAll = false, allStrengthened = false;

    bool met() const { return wearsAll && allStrengthened; }
};
AdvCondition CheckHeroAdvCondition(const OwnHero& hero);

// Bonds with other heroes

struct FetterEntry {
    std::string FetterName, Desc;
    int FettersKindID = 0;  // the partner; 0 for none
    int FettersAttrFlag = 0;
    bool isRate = false;  // the values are percentages of the hero's own attribute
    std::vector<int> FettersValue = {};

    /// What the bond brings while the partner has so many stars. There are values for 1 to 5 stars.
    int valueAt(int star) const;
};
/// Gives one of the three bonds of a hero.
FetterEntry getHeroHistoryID(int heroId, int number);
/// How much all bonds add to an attribute. Only partners count whom the player owns.
int getFettersAttr(const OwnHero& hero, int attributeId);

}  // namespace DMRole
