#pragma once

#include "catalogue/Records.h"
#include "formation/EmbType.h"

#include <optional>
#include <vector>

/// A hero of the player, and his place in a line-up: an entry of `HeroLst`, and of the tower's `MycInfo`.
struct EmbHeroRecord {
    static EmbHeroRecord read(const Value& entry);
    /// True when he has a place and is alive.
    bool fights() const { return fomtIdx != 0 && !isDeath; }

    int id = 0;
    int level = 0, color = 0, star = 0, power = 0;  // the colour is his quality step
    int fomtIdx = 0;                                // his place, 1 to 6; 0 for none
    bool isDeath = false;                           // he fell in the tower
    int careerId = 0;
    std::optional<AttrBlock> attr{};
    std::optional<std::vector<SkillRecord>> skills{};
};

/// A rune of the player, and its slot in a line-up: an entry of `RuneLst` and `RuneEditQueue`.
struct RuneRecord {
    static RuneRecord read(const Value& entry);
    /// The runes of a list, without its empty slots.
    static std::vector<RuneRecord> readAll(const Value& list);
    /// The runes that a line-up carries, from the reply that opens it.
    static std::vector<RuneRecord> readLoaded(const Value& reply);

    int id = 0;
    int slot = 0;   // 1 to 4; 0 for none
    int level = 0;  // 0 until the player has learnt it
    int power = 0;  // what it adds to the line-up's power
};

/// The line-up that the player looks at and changes. Places 1 to 3 are the front column, 4 to 6 the back one, each from
/// the top. The server learns of changes by `closeWithSendMsg` only.
///
/// Pointers to heroes are valid until a line-up is opened or comes from the server.
namespace DMEmbattle {

constexpr int kPlaces = 6, kMostHeroes = 5, kRuneSlots = 4;

/// Asks the server for a line-up. Until it comes, there is none: nobody can be placed, and nothing is saved.
void open(EmbType type);
/// Takes the reply that opens a line-up. False when nobody waits for it: after a lost connection it can come a second
/// time, and the player may have moved his heroes since. Then only the runes are taken.
bool InitData(EmbType type, const Value& reply);
/// Takes what the tower says of its fighters, who replace the same heroes of `InitData`.
void InitTowerData(const Value& reply);

/// All heroes: those with a place first, then the strongest first.
const std::vector<EmbHeroRecord>& getHeroData();
/// The heroes who fight, from place 6 to place 1.
std::vector<const EmbHeroRecord*> countPlaceWithShow();
/// Whoever has that place, dead or alive, or nullptr.
const EmbHeroRecord* getHeroByPos(int place);

/// Whether a hero may join. Five can fight, and a dead hero keeps his place from the others.
bool judgePutInConfig(int heroId);
/// Gives a hero the lowest free place. False when he may not join, or only the last place is free.
bool addHeroWithPlace(int heroId);
void takeOutWithPlace(int heroId);
/// Moves the hero of a place to another one. Who stands there takes his place. False when nothing changed.
bool exchangeSpace(int from, int to);

/// The runes that are loaded, without gaps.
const std::vector<RuneRecord>& getRunes();
void setRunes(std::vector<RuneRecord> runes);
/// Asks the server for the runes once more, because the player has changed them in their trees.
void renewRunes();

/// What heroes and runes are worth together.
int calculatePower();

/// The screen that asks for a save. The server's answer closes it.
enum class Plane { HeroPool, Formation };
/// Sends the line-up if the server has another one. False when nothing was sent, and the screen can close at once. The
/// hero pool doesn't send again what the server has refused, so that the player can leave it.
bool closeWithSendMsg(Plane plane);
/// The server has taken the line-up that was sent. Gives the screen that sent it, or nothing when another line-up was
/// opened meanwhile.
std::optional<Plane> saved();
/// The server has refused the line-up that was sent.
void refused();
/// The connection was lost, and no answer will come. True when a line-up was on its way, which counts as not saved.
bool unanswered();

}  // namespace DMEmbattle
