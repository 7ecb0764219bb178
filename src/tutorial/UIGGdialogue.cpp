#include "tutorial/UIGGdialogue.h"

#include "catalogue/HeroM.h"
#include "effects/cae.h"
#include "engine/Label.h"
#include "engine/Layers.h"
#include "engine/Layout.h"
#include "engine/Stage.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "tutorial/GuideLayer.h"

namespace {

constexpr const char* kLayout = "res/asset/common/json/guideDialog.json";
constexpr int kDim = 100;
constexpr float kRaised = 1.0f / 3;  // of the screen's height
constexpr float kMask = 120;         // the size of the picture that leaves a place bright
constexpr float kBelow = 24;         // how far the window reaches below its place
constexpr Color kLeftName{61, 194, 244}, kRightName{141, 240, 106};

// Text and arrow stand on the side away from the picture.
constexpr float kTextBesideLeft = 330, kTextBesideRight = 80, kTextWidth = 550;
constexpr float kPictureLeft = 176, kPictureRight = 784, kPictureScale = 0.95f;

constexpr float kNextWay = 10;
constexpr double kNextTime = 0.7;
constexpr float kBob = 3;  // points by which the sprite floats up and down
constexpr double kBobTime = 1.2;

}  // namespace

UIGGdialogue& UIGGdialogue::onScene() {
    Scene& scene = SceneM::curScene();
    auto* known = getComponent<UIGGdialogue>(scene);
    return known ? *known : *addComponent<UIGGdialogue>(scene);
}

void UIGGdialogue::createDialog(Dialog dialog) {
    deleteDialog();
    dialog_ = std::move(dialog);
    line_ = 0;
    TouchLayer& panel = root().add<TouchLayer>(guideLayer::kPriority, true);
    panel_ = panel;
    panel.setName(getName());
    panel.setZ(guideLayer::kZ);
    if (dialog_.hole)
        cae::CreateZoneMask({.node = panel,
                             .img = dialog_.hole->mask,
                             .pos = dialog_.hole->pos,
                             .scale = dialog_.hole->scale,
                             .isTouch = false});
    else
        panel.add<ColorLayer>(Color{0, 0, 0, 255}, kDim);
    std::unique_ptr<Node> made = layout::read(kLayout);
    if (!made) return nextDialog();
    Node& window = panel.attach(std::move(made));
    if (dialog_.raised) window.get("Speech").setY(raisedPlace());

    window.get("Screen").onTouch(*this, [this](const Touch& touch) {
        if (touch.began() && !dialog_.showCloseBtn) nextDialog();
    });
    window.get("CloseBtn").setVisible(dialog_.showCloseBtn);
    window.get("GoBtn").setVisible(dialog_.jumpFunc != nullptr);
    window.get("Next").setVisible(!dialog_.jumpFunc);
    press(window.get("CloseBtn"), {});
    press(window.get("GoBtn"), dialog_.jumpFunc);
    window.get("Next").run(sequence({moveBy(kNextTime, {0, kNextWay}), moveBy(kNextTime, {0, -kNextWay})}).forever());
    nextDialog();
}

/// Leaves the lower third of the screen free, and all of the place that is spoken of.
float UIGGdialogue::raisedPlace() const {
    const float third = stage::size().height * kRaised;
    return dialog_.hole ? std::max(third, dialog_.hole->pos.y + dialog_.hole->scale.y * kMask / 2 + kBelow) : third;
}

void UIGGdialogue::press(Node& button, std::function<void()> deed) {
    onTap(button, [this, deed = std::move(deed)] {
        if (deed) deed();
        nextDialog();
    });
}

void UIGGdialogue::nextDialog() {
    if (!panel_) return;
    if (line_ >= dialog_.dialog.size()) {
        const auto callback = std::move(dialog_.callback);
        deleteDialog();
        if (callback) callback();  // may open the next window
        return;
    }
    const Line& line = dialog_.dialog[line_++];
    setRole(line.id, line.pos);
    panel_->get<Label>("Text").setText(line.text);
}

/// Shows who speaks. Somebody who goes on speaking stays where he is.
void UIGGdialogue::setRole(int id, Side side) {
    if (speaker_ == id) return;
    speaker_ = id;
    const bool left = side == Left;
    auto& picture = panel_->get<Sprite>("Speaker");
    picture.stopActions();
    if (id == kBoss) return picture.setPicture("");  // speaks out of nowhere
    picture.setPicture(id == kSprite ? res::common("comm_guide") : ResM::getHeroImgPath(HeroM::getEnName(id) + "_img"));
    picture.setPosition(left ? kPictureLeft : kPictureRight, 0);
    // The sprite is painted looking to the left, and heroes to the right: both look at the text.
    picture.setScale(left == (id == kSprite) ? -kPictureScale : kPictureScale, kPictureScale);
    if (id == kSprite)
        picture.run(sequence({moveBy(kBobTime, {0, -kBob}).ease(Ease::SineInOut),
                              moveBy(kBobTime, {0, kBob}).ease(Ease::SineInOut)})
                        .forever());

    const float text = left ? kTextBesideLeft : kTextBesideRight;
    auto& name = panel_->get<Label>("Name");
    name.setText(id == kSprite ? getTips("boss_sprite") : HeroM::getDispName(id));
    name.setColor(left ? kLeftName : kRightName);
    name.setAlign(left ? AlignX::Left : AlignX::Right);
    for (const char* part : {"Name", "Text", "Line"}) panel_->get(part).setX(text + kTextWidth / 2);
    panel_->get("Next").setX(text + kTextWidth - 26);
}

void UIGGdialogue::deleteDialog() {
    if (panel_) panel_->remove();
    panel_ = nullptr;
    speaker_.reset();
}
