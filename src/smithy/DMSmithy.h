#pragma once

#include "catalogue/Records.h"

#include <map>
#include <optional>
#include <vector>

/// A hero as the smithy lists him.
struct SmithyHero : HeroRecord {
    int pos = 0;  // 2 in the formation, 1 carried along, 0 in the pub
};

/// An empty hole of a worn piece, and a hero who wears it.
struct GemPlace {
    int hero = 0, position = 0, hole = 0;
};

/// What the smithy works with: the heroes with what they wear, and the materials and gems that the player holds. The
/// panels write the server's answers into it, so it always tells how things stand.
class DMSmithy {
public:
    /// Takes in the reply that opens the smithy, and puts the heroes in their order: who fights comes first. A reply
    /// without heroes changes nothing, because every player has one.
    void InitData(const Value& reply);

    /// The heroes. They keep their places in memory until the next reply that opens the smithy.
    std::vector<SmithyHero>& heroes() { return heroes_; }
    /// How many of these goods the player holds.
    int held(int goodsId) const;
    void setHeld(int goodsId, int count);
    /// Takes over the list `LeftIf` of a reply: what the player has left of the things that he paid with.
    void takeLeft(const Value& left);

    /// The worn piece of that `idx`, or nothing.
    HeroEquip* findPiece(int idx);
    /// The piece that a hero wears at a position, 1 to 6, or nothing.
    static HeroEquip* getHeroEquip(SmithyHero& hero, int position);
    /// Whether the player holds a gem that fits into an empty hole of the piece.
    bool checkInlay(const HeroEquip& piece) const;
    /// The first hole of all into which the player could set one of his gems, or nothing.
    std::optional<GemPlace> findGemPlace() const;
    /// Whether the piece can grow, and the player holds the materials for it. Coins don't count here.
    bool checkEquipCanIntensify(const HeroEquip& piece) const;

private:
    /// The first empty hole into which a gem fits that the player holds, or 0.
    int holeFor(const HeroEquip& piece) const;

    std::vector<SmithyHero> heroes_;
    std::map<int, int> held_;  // counts by goods id
};
