#include "bag/UIBagAction.h"

#include "bag/BagM.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "uikit/TeamLvM.h"

namespace {

// Seconds from the start
constexpr double kStill = 1.0, kBack = 1.1, kLift = 1.4, kFirst = 1.7;
constexpr double kTurn = 0.2;                    // of a swing, and back to upright
constexpr double kOpening = 0.3, kFlight = 0.3;  // how long the lid and a reward take
constexpr float kSwing = 40, kLid = 30;
constexpr float kWidth = 960;
constexpr Vec2 kMouth{475, 520};  // where the rewards come out
constexpr float kRow = 230;       // where they land
constexpr float kIcon = 84, kGap = 20;
constexpr float kSunk = 24;  // how much of those who watch stays below the edge

}  // namespace

void UIBagAction::onEnter() {
    untouchable_ = lockTouches();
    Node& panel = get("Panel_Box");
    panel.setOpacity(0);
    panel.run(fadeIn(0.2));
    get("Image_light").run(rotateBy(1.5, 360).forever());
    get("Glow").setOpacity(0);
    rock();
    performWithDelay([this] { lift(); }, kLift);
    performWithDelay([this] { flyOut(); }, kFirst);
    onBack("Panel_Box", [this] {
        close();
        TeamLvM::showTeamLvUp();
    });
}

void UIBagAction::rock() {
    Node& box = get("Image_boxNode");
    box.setScale(0.8f);
    const ActionRun rocking = box.run(sequence({rotateTo(kTurn, kSwing), rotateTo(kTurn, -kSwing)}).forever());
    performWithDelay([rocking] { rocking.end(); }, kStill);
    performWithDelay([this] { get("Image_boxNode").run(rotateTo(kTurn, 0)); }, kBack);
}

void UIBagAction::lift() {
    Node &lid = get("Image_boxHead"), &sparks = get("Sparks");
    lid.run(moveBy(kOpening, {0, kLid}).ease(Ease::BackOut));
    get("Glow").run(fadeIn(kOpening));
    sparks.setScale(0.3f);
    sparks.run(sequence({together({fadeIn(0.08), scaleTo(kOpening, 1).ease(Ease::SineOut)}), fadeOut(0.5)}));
    Node& friends = get("Friends");
    friends.run(moveTo(kOpening, {friends.position().x, friends.size().height / 2 - kSunk}).ease(Ease::BackOut));
}

void UIBagAction::flyOut() {
    const std::vector<RewardEntry>& gained = BagM::getBoxParams();
    for (std::size_t i = 0; i < gained.size(); ++i) fly(gained[i], i, gained.size());
    performWithDelay([this] { untouchable_.end(); }, kFlight * static_cast<double>(gained.size()));
}

/// Sends a reward to the middle of its share of the row.
void UIBagAction::fly(const RewardEntry& reward, std::size_t index, std::size_t many) {
    std::unique_ptr<Icon> icon = UICommModule::createImgByParams(reward);
    if (!icon) return;
    const float cell = std::floor(kWidth / static_cast<float>(many));
    const Vec2 goal{std::floor(cell / 2) + cell * static_cast<float>(index), kRow};
    icon->setCount(reward.count);
    Node& gift = get("Panel_Info").add<Node>();
    gift.setName(fmt::format("Gift{}", index + 1));
    Sprite& glow = gift.add<Sprite>(res::picture("bag_glow"));
    glow.setAdditive(true);
    glow.setScale(0.6f);
    gift.attach(std::move(icon));
    Label& name = gift.add<Label>(UICommModule::nameOf(reward), ccs::outlined(18, ccs::COLOR_WHITE, 1.8f));
    name.setBox({cell - 8, 42}, true);
    name.setAlign(AlignX::Center, AlignY::Top);
    name.setAnchor(0.5f, 1);
    name.setPosition(0, -44);
    gift.setPosition(kMouth);
    gift.setScale(0.01f);
    gift.setVisible(false);
    const double start = kFlight * static_cast<double>(index);
    const float size = std::min(1.0f, (cell - kGap) / kIcon);
    gift.run(sequence({delay(start), show(),
                       together({moveTo(kFlight, goal), rotateBy(kFlight, 1080), scaleTo(kFlight, size)}),
                       call([this] { hop(12); })}));
    glow.run(sequence({delay(start + kFlight), fadeOut(0.2)}));
}

void UIBagAction::hop(float height) {
    get("Friends").run(jumpBy(0.2, {}, height, 1));
}
