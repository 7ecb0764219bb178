#include "settlement/editor/BattleEditorDialog.h"

#include "battle/Ultimates.h"
#include "engine/CheckBox.h"
#include "engine/EditBox.h"
#include "engine/Layout.h"
#include "framework/ObjectFactory.h"
#include "settlement/editor/BattleEditorFigure.h"
#include "settlement/editor/BattleEditorHero.h"

#include <algorithm>

namespace {

constexpr const char* kName = "PopDialog";
constexpr float kSwipe = 20;
constexpr Vec2 kToFoes{260, 0};  // where they would stand, seen from the preview

}  // namespace

void BattleEditorDialog::open(Node& layer, Skeleton& figure) {
    if (Node* before = layer.find(kName)) before->remove();
    Node& dialog = layer.attach(layout::read("res/asset/editorScene/json/AnimationDialog.json"));
    dialog.setName(kName);
    dialog.setZ(10);
    addComponent<BattleEditorDialog>(dialog, figure);
}

void BattleEditorDialog::hide(Node& layer) {
    Node* dialog = layer.find(kName);
    if (!dialog) return;
    dialog->setVisible(false);
    dialog->setEnabled(false);
}

void BattleEditorDialog::onAwake() {
    movements_ = figure_->movements();
    const auto chosen = std::ranges::find(movements_, setting().choice.animationName);
    if (chosen != movements_.end()) shown_ = static_cast<std::size_t>(chosen - movements_.begin());

    Node& place = get("Preview");
    Skeleton& preview = place.attach(ObjectFactory::newArmature(fightingFigure(setting().choice.roleName)));
    preview.setPosition(place.size().width / 2, 0);
    addFrameEvents(preview, setting().choice.roleName);
    preview_ = preview;
    showMovement();
    place.onTouch(*this, [this](const Touch& touch) {
        if (touch.ended()) leaf(touch.at.x - touch.start.x);
    });

    get<EditBox>("Distance").setText(setting().choice.distance.text());
    wireBoxes();
    showBoxes();
    onTap("confirmBtn", [this] { confirm(); });
}

void BattleEditorDialog::wireBoxes() {
    const auto choose = [this](const char* box, std::function<void(BattleEditorSetting::Choice&)> change) {
        get<CheckBox>(box).onChange(*this, [this, change = std::move(change)](bool) {
            change(setting().choice);
            showBoxes();
        });
    };
    choose("CheckBoxAttacker", [](auto& choice) { choice.isAttacker = true; });
    choose("CheckBoxDefender", [](auto& choice) { choice.isAttacker = false; });
    choose("singleAttack", [](auto& choice) { choice.multiAttack = false; });
    choose("multiAttack", [](auto& choice) { choice.multiAttack = true; });
}

void BattleEditorDialog::showBoxes() {
    const BattleEditorSetting::Choice& choice = setting().choice;
    get<CheckBox>("CheckBoxAttacker").setSelected(choice.isAttacker);
    get<CheckBox>("CheckBoxDefender").setSelected(!choice.isAttacker);
    get<CheckBox>("singleAttack").setSelected(choice.isAttacker && !choice.multiAttack);
    get<CheckBox>("multiAttack").setSelected(choice.isAttacker && choice.multiAttack);
    for (const char* kind : {"singleAttack", "multiAttack"}) get(kind).setEnabled(choice.isAttacker);
}

void BattleEditorDialog::showMovement() {
    if (movements_.empty()) return;
    get<Label>("Movement").setText(movements_[shown_]);
    animationOf(*preview_).play(movements_[shown_], WrapMode::Once);
}

/// A swipe shows the next or the previous movement, and a tap lets the shown one play with its lights.
void BattleEditorDialog::leaf(float way) {
    if (way < -kSwipe) {
        if (shown_ + 1 >= movements_.size()) return;
        ++shown_;
        showMovement();
    } else if (way > kSwipe) {
        if (shown_ == 0) return;
        --shown_;
        showMovement();
    }
    setEffectEvent();
}

void BattleEditorDialog::setEffectEvent() {
    if (movements_.empty()) return;
    for (const EffectEventEntry& entry : Timing::EffectConfig(setting().choice.roleName)) {
        if (entry.action != movements_[shown_]) continue;
        animationOf(*preview_).waitFrameEvent(entry.frameEvent, id(), [this, entry](auto&) {
            showLight(*preview_, entry, preview_->position() + kToFoes);
        });
    }
}

void BattleEditorDialog::confirm() {
    BattleEditorSetting& kept = setting();
    kept.choice.distance = get<EditBox>("Distance").text();
    if (!movements_.empty()) kept.choice.animationName = movements_[shown_];
    kept.hasConfig = true;
    if (auto* before = getComponent<BattleEditorHero>(*figure_)) before->remove();
    addComponent<BattleEditorHero>(*figure_);
    preview_->remove();
    root().setVisible(false);
    root().setEnabled(false);
}
