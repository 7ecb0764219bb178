#pragma once

#include "battle/BattleFigure.h"
#include "battle/BattlePace.h"
#include "battle/BattleUI.h"
#include "battle/Battlefield.h"
#include "battle/Cue.h"

#include <functional>
#include <map>
#include <memory>
#include <vector>

/// The runes of both sides: how far they are charged, which elements have been gathered for them, and the spirits that
/// cast them. The record alone decides when a rune strikes; this shows it coming.
class BattleRunes : public Owner {
public:
    /// `isTaken` tells whether somebody stands before a point of the ground, where an element would cover him.
    BattleRunes(BattleUI& hud, Battlefield& field, Node& ground, std::function<bool(Vec2)> isTaken);
    ~BattleRunes() override;

    /// Takes over the runes and elements with which a wave begins. What lay about before is lost.
    void begin(const BattleRecord::Wave& wave);
    /// Charges all runes by a round and gathers what lies about. Gives true when there was something.
    bool newRound();

    void gain(const cue::Elements& elements, const BattleFigure* at);
    void compose(const cue::Compose& compose);
    void enter(const cue::SpiritEnters& enters);
    void strike();
    void leave();
    /// The spirit that is on the field, or nobody.
    BattleFigure* spirit() const { return spirit_.get(); }

private:
    struct Rune {
        BattleRecord::Rune rune;
        int fullCharge = 1;
        Node* slot = nullptr;
        bool charged() const { return rune.charge >= fullCharge; }
    };
    struct Side {
        std::vector<Rune> runes;
        ElementCounts elements;
    };
    struct Drop {
        BattleRecord::Elements elements;
        Ref<Node> picture;
        bool taken = false;
    };

    void setUp(bool own, const BattleRecord::Team& team);
    void showCharge(Rune& rune);
    void mark(bool own);
    Rune* find(bool own, int rune);
    void count(bool own, RuneElementID element, int change);

    Vec2 freePlaceBefore(const BattleFigure& at) const;
    void drop(const BattleRecord::Elements& elements, const BattleFigure& at);
    void collect(const std::shared_ptr<Drop>& drop);
    void flyTo(Vec2 goal, Node& from, Vec2 offset);

    BattleUI& hud_;
    Battlefield& field_;
    Node& ground_;
    std::function<bool(Vec2)> isTaken_;
    std::map<bool, Side> sides_;
    bool ready_ = false;
    Ref<Node> halo_, shade_;
    std::vector<std::shared_ptr<Drop>> drops_;
    std::vector<Ref<Node>> passing_;  // copies of elements that shrink into their slots
    std::unique_ptr<BattleFigure> spirit_;
    Handle pace_;
};
