#include "battle/BattleDials.h"

#include "catalogue/HeroM.h"
#include "engine/Label.h"
#include "engine/Layout.h"
#include "engine/Sprite.h"
#include "uikit/HeroCard.h"

#include <algorithm>

namespace {

constexpr const char* kLayout = "res/asset/battleScene/json/attackerDials.json";
constexpr int kSlots = 5;
constexpr int kSlotOrder[kSlots] = {3, 2, 4, 1, 5};  // of the first fighter, the second, and so on
// Behind a head, by the grade of its quality
constexpr Color kGrounds[] = {{125, 139, 172}, {47, 154, 74}, {46, 124, 222}, {138, 67, 214}, {226, 116, 32}};
constexpr float kStep = 35, kBase = 45, kWaiting = 0.6f;
constexpr double kTurn = 0.5;
constexpr int kFrontZ = 10, kTurnTag = 1;

void turn(Node& node, float degrees) {
    node.stopAction(kTurnTag);
    node.run(rotateTo(kTurn, degrees), kTurnTag);
}

}  // namespace

BattleDials::BattleDials(Node& hud, const BattleRecord::Wave& wave, bool againstBoss)
    : panel_(hud.attach(layout::read(kLayout))) {
    fill(panel_->get("OwnDial"), wave.own, true);
    fill(panel_->get("FoeDial"), wave.foes, false);
    panel_->get("FoeDial").setVisible(!againstBoss);
    for (const BattleRecord::Team* team : {&wave.own, &wave.foes})
        if (!team->fighters.empty()) select(fighterId(team == &wave.own, team->fighters.front().place));
}

BattleDials::~BattleDials() {
    if (panel_) panel_->remove();
}

void BattleDials::fill(Node& dial, const BattleRecord::Team& team, bool own) {
    for (std::size_t i = 0; i < team.fighters.size() && i < std::size(kSlotOrder); ++i) {
        const BattleRecord::Fighter& fighter = team.fighters[i];
        const int slot = kSlotOrder[i];
        slots_[fighterId(own, fighter.place)] = slot;
        Node& head = dial.get("Head" + std::to_string(slot));
        head.get<Sprite>("Picture").setPicture(HeroM::getIconPath(fighter.kind));
        const int grade =
            std::clamp(HeroM::getLevelParam(fighter.color).grade, 1, static_cast<int>(std::size(kGrounds)));
        head.get("Ground").setColor(kGrounds[grade - 1]);
        writeHeroName(head.get<Label>("Name"), HeroM::getDispName(fighter.kind, fighter.color), fighter.color);
    }
}

void BattleDials::select(FighterId who) {
    const bool own = isOwn(who);
    auto slot = slots_.find(who);
    if (slot == slots_.end() || selected_[own] == who || !panel_) return;
    Node& dial = panel_->get(own ? "OwnDial" : "FoeDial");
    const float side = own ? 1 : -1, angle = side * (kBase + static_cast<float>(slot->second - 1) * kStep);
    selected_[own] = who;
    Node& heads = dial.get("Heads");
    turn(heads, angle);
    turn(dial.get("Gear"), angle);
    for (int number = 1; number <= kSlots; ++number) {
        Node& head = *heads.childByTag(number);
        const bool acts = number == slot->second;
        head.setScale(acts ? 1 : kWaiting);
        head.setZ(acts ? kFrontZ : 1);
        head.get("NamePlate").setVisible(acts);
        turn(head, -angle);
    }
}
