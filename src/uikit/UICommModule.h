#pragma once

#include "engine/Label.h"
#include "framework/Behavior.h"
#include "player/RewardEntry.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

/// The square picture of a thing: its slot, the thing, and the frame of its quality. It looks alike on all screens.
class Icon : public Node {
public:
    Icon();

    /// Writes how many there are into the lower right corner; 0 takes the number away.
    void setCount(double count);
    /// Writes a level into the lower right corner; 0 takes it away. Things with a level have no count.
    void setLevel(int level);
    /// Writes the thing's name under the icon.
    void showName();

    /// Sets the name that `showName` writes.
    void setThing(std::string name) { thing_ = std::move(name); }

protected:
    std::unique_ptr<Node> blank() const override { return std::make_unique<Icon>(); }
    void copy(const Node& from) override;

private:
    std::string thing_;
};

/// What is known of a hero whose head is shown. What is left out isn't shown.
struct HeroLook {
    int id = 0;
    int color = 1;  // his quality step
    int star = 0;
    int level = 0;
    std::optional<bool> placed = {};  // whether he stands in the line-up
};

/// The small parts that screens are put together from. They take ids and numbers and give nodes. The code stands in
/// `Icons.cpp`, `HeroCard.cpp`, `Places.cpp`, `VipBadge.cpp` and `Explain.cpp`:
///
///     UICommModule::put(get("Prize"), UICommModule::createItemImg(20001));
namespace UICommModule {

// Icons. An id that no table knows gives nothing, with which `put` only empties the place.

/// Shows a reward of any kind, without its count.
std::unique_ptr<Icon> createImgByParams(const RewardEntry& reward);
/// Shows goods, equipment, or a hero: his souls, or with `chip` false the whole hero.
std::unique_ptr<Icon> createItemImg(int id, bool chip = true);
/// Shows a piece of equipment that was strengthened so often.
std::unique_ptr<Icon> createEquipImg(int id, int level);

// Heroes. They take monsters as well.

/// Shows a hero in his frame, with his name, career, level and stars.
std::unique_ptr<Node> createHeroHeadImg(const HeroLook& hero);
/// Shows a hero's head in a small frame of his quality step.
std::unique_ptr<Icon> createHeroImg(int id, int color);
/// Writes a hero's name in the colour of his quality step.
std::unique_ptr<Label> createHeroNameLabel(int id, int color);

// Filling the places of a layout

/// Puts a node into the middle of a place, as large as it fits in, over what was put there before.
Node* put(Node& place, std::unique_ptr<Node> node);
/// Fills a place with icons that tell their counts, and on a tap what they are. With columns they begin at the top and
/// stand so many in a row; without, all stand in one row in the middle. The content of a scroll view grows with them.
void putRewards(Behavior& screen, Node& place, const std::vector<RewardEntry>& rewards, int columns = 0);
/// More stars than these are never shown, whatever a number from outside says.
inline constexpr int kMostShownStars = 12;
/// Shows so many copies of a star in a row, whose middle is the star's place.
void showStars(Node& star, int count, float apart);
/// Writes a VIP level on its badge, the picture "comm_vip". A game without VIP hides the badge, and so does level 0,
/// unless the screen wants to show it, too.
void showVip(Node& badge, int level, bool withZero = false);
/// Shows a price behind the sign of its money, a kind of RewardEntry. It is red when the player can't pay it.
void showPrice(Node& place, int rewardKind, double price, bool enough = true);

/// The name of a reward, without its count: "Coins", "Gem Powder".
std::string nameOf(const RewardEntry& reward);
/// Shows one floating tip that names everything that the player has got. It begins with "You got", or with `lead`.
void showAwardInfo(const std::vector<RewardEntry>& gained, const std::string& lead = {});

// What a thing is, in a box beside it. Wiring a node again takes the place of what it told before.

/// Tells on a tap what a reward is, and how many the player had before.
Handle explain(Behavior& screen, Node& touched, const RewardEntry& reward, std::optional<int> had = {});
/// Tells on a tap what a reward is, and what it sells for.
Handle explainPrice(Behavior& screen, Node& touched, const RewardEntry& reward);
/// Tells on a tap who a hero or a monster is.
Handle explainHero(Behavior& screen, Node& touched, const HeroLook& hero, bool boss = false);
/// Tells what a skill does at that level and attack, while a finger rests on the node.
void explainSkill(Behavior& screen, Node& touched, int skillId, int level, double attack);
/// Tells what a rune does at that level, while a finger rests on the node.
void explainRune(Behavior& screen, Node& touched, int runeId, int level);

}  // namespace UICommModule
