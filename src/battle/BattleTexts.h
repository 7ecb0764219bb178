#pragma once

#include "battle/BattleFighter.h"
#include "battle/Battlefield.h"
#include "battle/Cue.h"

#include <map>
#include <memory>
#include <optional>
#include <vector>

/// What is written over the fighters: numbers, words, and the names of skills. Each text takes its place near a head,
/// where it covers as little as possible, and the texts that were there before make way. All of them remove themselves.
class BattleTexts {
public:
    using Fighters = std::map<FighterId, std::unique_ptr<BattleFighter>>;
    /// `elements` holds those that lie about until the player picks them up.
    BattleTexts(const Battlefield& field, Node& ground, const Fighters& fighters, const Node& elements)
        : field_(field), ground_(ground), fighters_(fighters), elements_(elements) {}

    /// Shows how much life a fighter has lost or gained.
    void number(const BattleFighter& fighter, int amount, bool gain, bool critical);
    void word(const cue::Word& word);
    void skillName(const cue::SkillName& name);
    void runeName(const cue::RuneName& name);

private:
    struct Text {
        Ref<Node> node;
        Size size;
        Vec2 wish;  // where its middle would stand if nothing else were there
        FighterId who = 0;
        std::optional<cue::Word::Kind> word{};

        Rect box() const;
    };
    /// Something that a text should leave free, and how much it costs to cover a point of it.
    struct Cover {
        Rect box;
        float cost = 0;
    };
    struct Place {
        Vec2 middle;
        float cost = 0;
    };
    void put(const Text& text);
    void makeWay(const Text& newest);
    std::vector<Cover> covers() const;
    Place bestPlace(const Text& text, const std::vector<Cover>& covers) const;
    float roomAbove(const Rect& box) const;

    const Battlefield& field_;
    Node& ground_;
    const Fighters& fighters_;
    const Node& elements_;
    std::vector<Text> texts_;
};
