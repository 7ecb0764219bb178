/*
 * Fills the board of the Soul Tree with the foes of the current group: their heads, their power,
 * their kind and the rewards. The data is read afresh from YGodM at each step and not kept here,
 * so a step shows what the manager holds at that moment. `show` writes everything at once,
 * `forget` puts question marks in its place, and `reveal` runs the same filling steps one by one
 * on a timer. `revealing_` holds that timer and `covered_` the lock on touches, and `show` ends
 * both before it writes. The heart with its multiple is left to TreeHeart.
 */
#include "soultree/TreeFoes.h"

#include "catalogue/HeroM.h"
#include "effects/cae.h"
#include "framework/ResM.h"
#include "framework/functions.h"
#include "soultree/YGodM.h"
#include "uikit/HeroCard.h"

namespace {

constexpr int kHeads = 5, kPlaces = 6, kRewards = 4, kTalentPoints = 21;
// The position is the value of `MonsterPType`, so the order must not change: 2 gives
// `str_phy_des_group`.
constexpr const char* kKinds[] = {"str_ordi_group",      "str_magic_des_group", "str_phy_des_group",
                                  "str_magic_out_group", "str_phy_out_group",   "str_hight_blood_group"};
constexpr float kLeaderSize = 1.15f;
constexpr double kHeadTurns = 0.1, kRewardTurns = 0.2, kKindOpens = 0.2;  // half a turn takes so long
constexpr double kTick = 1.0 / 60;
// The power runs through at most this many numbers, however great it is.
constexpr int kMostCounted = 20;
constexpr double kSway = 1.6;  // how long a head rises or sinks

const Value& group() {
    return YGodM::getyGodInstanceProp(YGodM::getYGodIf().MIdx);
}

struct Foe {
    HeroLook look;
    std::string name;
    int step = 0;  // in whose colour the name is written
    bool leads = false;
};

/// The monsters in the order of their places, and behind them the hero who leads them.
std::vector<Foe> foes() {
    std::vector<Foe> all;
    for (int place = 1; place <= kPlaces; ++place) {
        const int id = group()[fmt::format("Group1_FmtIdx{}_MonsterID", place)].integer();
        // An empty place leaves no gap: with places 1, 2 and 4 taken, the foes fill heads 1, 2 and
        // 3.
        if (id == 0) continue;
        const Value& row = HeroM::getDBByID(id);
        const int step = row["Step"].integer();
        all.push_back({.look = {.id = id, .color = step, .level = row["Level"].integer()},
                       .name = HeroM::getDispName(id),
                       .step = step});
    }
    const YIf& tree = YGodM::getYGodIf();
    if (const int id = tree.HeroID; id != 0) {
        // The leader's card has the hero's own colour, but the name is written in the group's
        // `MColor`. For a monster, `Step` serves both.
        const int own = HeroM::getDBByID(id)["Color"].integer();
        all.push_back({.look = {.id = id, .color = own, .star = tree.Star, .level = tree.Level},
                       .name = HeroM::getDispName(id, own),
                       .step = group()["MColor"].integer(),
                       .leads = true});
    }
    // Six places and a leader could make seven foes, but only five heads hang in the tree.
    if (all.size() > kHeads) all.resize(kHeads);
    return all;
}

/// Turns a node round like a coin. What it shows changes in the middle of the turn.
void turn(
    Node& node, double half, std::function<void()> change = [] {}) {
    // The width grows back towards the height, which is read anew in each frame because `change`
    // may have set another size. A leader's head set to 1.15 in the middle of the turn thus opens
    // to 1.15 and not to 1.
    const auto open = [](Node& turned, float share) { turned.setScale(turned.scale().y * share, turned.scale().y); };
    node.run(sequence({scaleTo(half, 0, node.scale().y), call(std::move(change)), during(half, open)}));
}

std::string head(int number) {
    return fmt::format("Image_Monster_{}", number);
}
std::string reward(int number) {
    return fmt::format("Image_Item_{}", number);
}

}  // namespace

void TreeFoes::onAwake() {
    heart_ = addComponent<TreeHeart>(get("Panel_Reward"));
    const auto move = [](float up) { return moveBy(kSway, {0, up}).ease(Ease::SineInOut); };
    // Each head starts 0.8 seconds after the one before, half of a rise, so they never sway in
    // step. The moves are relative and touch only the position, so they can go on while `turn`
    // changes the scale.
    for (int i = 1; i <= kHeads; ++i)
        get(head(i)).run(sequence({delay(kSway / 2 * i), sequence({move(3), move(-3)}).forever()}));
}

void TreeFoes::show() {
    // A reveal still under way must end first, or its later steps would count and turn over what
    // is written here.
    revealing_.end();
    covered_.end();
    if (group().isNothing()) return forget();
    for (int i = 1; i <= kHeads; ++i) showHead(i);
    get("Panel_Monster").get("Image_Power").get<Label>("Label_Value").setText(YGodM::getYGodIf().MPower);
    nameKind();
    showRewards();
    heart_->show(YGodM::getYGodIf().MulEnc);
}

void TreeFoes::forget() {
    for (int i = 1; i <= kHeads; ++i) {
        Node& place = get(head(i));
        // Undoes what `showHead` may have left: places hidden for want of a foe, the leader's size
        // and light, or a turn stopped halfway with a narrow head.
        place.setVisible(true);
        place.setTouchable(false);
        place.setScale(1);
        place.get("Unknown").setVisible(true);
        place.get("Known").setVisible(false);
        place.get<Sprite>("Light").setPicture(res::picture("ygod_soul"));
    }
    get("Panel_Monster").get("Image_Power").get<Label>("Label_Value").setText("？");
    get("UnknownKind").setVisible(true);
    get("Panel_Monster").get<Label>("Label_Desc").setText("");
    for (int i = 1; i <= kRewards; ++i) get(reward(i)).removeChildren();
    get("Image_Str").setVisible(false);  // the caption of the rewards
    heart_->sleep();
}

void TreeFoes::wait() {
    // The heads and rewards of the old foes stay as they are. Only the heart changes.
    heart_->beat();
}

void TreeFoes::reveal() {
    if (group().isNothing()) return show();
    covered_ = lockTouches();
    // The old rewards go at once, so that they are not seen beside the new heads.
    for (int i = 1; i <= kRewards; ++i) get(reward(i)).removeChildren();
    for (int i = 1; i <= kHeads; ++i) turn(get(head(i)), kHeadTurns, [this, i] { showHead(i); });
    // One tick for each number counted: a power of 5 takes 5/60 of a second, and 3000 takes 20/60.
    const double counts = kTick * std::clamp(YGodM::getYGodIf().MPower, 0, kMostCounted);
    // Each delay lasts as long as the step before it. With a power of 3000 the count starts at 0.2
    // seconds, the kind opens at about 0.53 and the rewards turn at about 0.73.
    revealing_ =
        root().run(sequence({delay(2 * kHeadTurns), call([this, counts] { countPower(counts); }), delay(counts),
                             call([this] { openKind(); }), delay(kKindOpens), call([this] { turnRewards(); })}));
}

void TreeFoes::showHead(int number) {
    Node& place = get(head(number));
    const std::vector<Foe> all = foes();
    place.setVisible(number <= static_cast<int>(all.size()));
    // Without a foe for this head there is nothing to read, and the index below would run past the
    // end.
    if (!place.visible()) return;
    const Foe& foe = all[static_cast<std::size_t>(number - 1)];
    place.setScale(foe.leads ? kLeaderSize : 1);
    place.get("Unknown").setVisible(false);
    place.get("Known").setVisible(true);
    place.get("Boss").setVisible(foe.leads);
    place.get<Sprite>("Light").setPicture(res::picture(foe.leads ? "ygod_soul_boss" : "ygod_soul"));
    fillHeroCard(place, foe.look);
    writeHeroName(place.get<Label>("Name"), foe.name, foe.step);
    UICommModule::explainHero(*this, place, foe.look, foe.leads);
}

void TreeFoes::countPower(double seconds) {
    const int power = YGodM::getYGodIf().MPower;
    cae::LabelNumScroll(get("Panel_Monster").get("Image_Power").get<Label>("Label_Value"),
                        std::max(1, power - kMostCounted + 1), power, seconds);
}

/// Says what the foes are good at. A kind that has no words leaves those of the foes before.
void TreeFoes::nameKind() {
    get("UnknownKind").setVisible(false);
    const int kind = group()["MonsterPType"].integer();
    if (kind >= 0 && kind < static_cast<int>(std::size(kKinds)))
        get("Panel_Monster").get<Label>("Label_Desc").setText(getTips(kKinds[kind]));
}

void TreeFoes::openKind() {
    nameKind();
    Node& words = get("Panel_Monster").get("Label_Desc");
    // Only the width is closed, so the words open sideways from the middle of the reveal on.
    words.setScale(0, 1);
    words.run(scaleTo(kKindOpens, 1));
}

void TreeFoes::showRewards() {
    get("Image_Str").setVisible(true);
    for (int i = 1; i <= kRewards; ++i) {
        const std::string column = fmt::format("EncourageItem{}", i);
        // An id of 0 means no reward: the place stays empty and its root is hidden. The count
        // stands in the column of the same name with `Num` behind it.
        const int id = group()[column].integer(), count = group()[column + "Num"].integer();
        get(reward(i)).removeChildren();
        get(fmt::format("Sap{}", i)).setVisible(id != 0);
        // This id stands for talent points and not for an item, so the entry goes out under its
        // own kind and without an id.
        if (id == kTalentPoints)
            UICommModule::putRewards(*this, get(reward(i)), {{.kind = RewardEntry::TalentPoints, .count = count}});
        else if (id != 0)
            UICommModule::putRewards(*this, get(reward(i)),
                                     {{.kind = RewardEntry::ItemOrHero, .count = count, .id = id}});
    }
}

void TreeFoes::turnRewards() {
    showRewards();
    // The rewards are already in place, so nothing is left to change in the middle of the turn.
    for (int i = 1; i <= kRewards; ++i) turn(get(reward(i)), kRewardTurns);
    heart_->spin(YGodM::getYGodIf().MulEnc);
    // Let go only after `spin` has taken a lock of its own, so touches stay shut without a gap
    // until the number stands.
    covered_.end();
}
