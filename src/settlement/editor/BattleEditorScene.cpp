#include "settlement/editor/BattleEditorScene.h"

#include "battle/Ultimates.h"
#include "engine/Button.h"
#include "engine/Layers.h"
#include "engine/Panel.h"
#include "engine/ScrollView.h"
#include "framework/ObjectFactory.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/Screen.h"
#include "settlement/editor/BattleEditorController.h"
#include "settlement/editor/BattleEditorDialog.h"
#include "settlement/editor/BattleEditorFigure.h"

#include <algorithm>

namespace {

constexpr float kListHeight = 160, kApart = 200, kEdge = 80, kFirstEdge = 100;
constexpr double kStep = 0.05;     // seconds between two steps of the ground
constexpr float kStepWidth = 5.5;  // points

Skeleton& figureIn(const Node& item) {
    return item.get<Skeleton>("Figure");
}
BattleEditorSetting& settingOf(const Node& item) {
    return *getComponent<BattleEditorSetting>(figureIn(item));
}

void forget(std::vector<Ref<Skeleton>>& team, const Skeleton& figure) {
    std::erase_if(team, [&](const Ref<Skeleton>& one) { return !one || one == &figure; });
}
void join(std::vector<Ref<Skeleton>>& team, Skeleton& figure) {
    if (std::ranges::find(team, Ref<Skeleton>(figure)) == team.end()) team.emplace_back(figure);
}

bool isNearEdge(Vec2 at, float margin) {
    return at.x < margin || at.x >= Screen.width - margin;
}

}  // namespace

void BattleEditorScene::onEnter() {
    Sprite& ground = root().add<Sprite>(res::of("editorScene", "textures", "fightBg1"));
    ground.setPosition(Screen.cx, Screen.cy);
    ground_ = ground;
    Node& stage = root().add<TouchLayer>();
    stage_ = stage;
    const auto addButton = [&](const char* name, const char* sign, float y, std::function<void()> function) {
        Button& button = stage.add<Button>(res::picture("Icon_144"));
        button.setName(name);
        button.add<Sprite>(res::common(sign)).setPosition(button.size().center());
        button.setPosition(Screen.width - 50, y);
        onTap(button, std::move(function));
    };
    addButton("Play", "comm_arrow_right", Screen.height - 50, [this] { start(); });
    addButton("Leave", "kit_back", Screen.height - 130, [] { SceneM::run("mainScene"); });
    createList();
}

void BattleEditorScene::createList() {
    ScrollView& list = stage_->add<ScrollView>(Size{Screen.width, kListHeight}, ScrollView::Direction::Horizontal);
    list.setName("Figures");
    list.setAnchor(0, 0);
    float left = 0;
    for (const auto& [name, path] : res::group("animations").entries()) {
        Node& item = createScrollViewItem(list.inner(), name);
        item.setPosition(left + item.size().width / 2, item.size().height / 2);
        if (item.size().width > 0) left += kApart;  // some files hold only movements, which figures share
    }
    list.setInnerSize({left, kListHeight});
}

/// Heroes have two files, with and without their ultimate. Either stands for the whole hero.
Node& BattleEditorScene::createScrollViewItem(Node& list, const std::string& name) {
    const std::string role = figureOfFile(name);
    auto figure = ObjectFactory::newArmature(fightingFigure(role));
    Node& item = list.add<Panel>(figure->size());
    item.setName(name);
    figure->setName("Figure");
    figure->setPosition(item.size().width / 2, 0);
    Skeleton& shown = item.attach(std::move(figure));
    if (shown.has("stand")) animationOf(shown).play("stand", WrapMode::Loop);
    addComponent<BattleEditorSetting>(shown, BattleEditorSetting::Choice{.animationName = "stand", .roleName = role});
    item.onTouch(item, [this, &item](const Touch& touch) { onItemTouch(item, touch); });
    return item;
}

void BattleEditorScene::onItemTouch(Node& item, const Touch& touch) {
    if (touch.began() && item.tag() == InList) takeOut(item);
    if (touch.moved()) item.setWorldPosition(touch.at);
    if (touch.ended()) {
        item.setTag(OnStage);
        onTouchEnd(item, touch.at);
    }
    if (touch.cancelled() && item.tag() == FirstDrag) abandon(item, touch.at);
}

/// Another figure of that kind takes its place in the list.
void BattleEditorScene::takeOut(Node& item) {
    Node& next = createScrollViewItem(*item.parent(), item.name());
    next.setPosition(item.position());
    addFrameEvents(figureIn(item), settingOf(item).choice.roleName);
    const Vec2 place = item.worldPosition();
    item.setTag(FirstDrag);
    item.moveInto(*stage_);
    item.setWorldPosition(place);
}

/// A first drag that breaks off leaves the figure without a team, and it can't be touched any more.
void BattleEditorScene::abandon(Node& item, Vec2 at) {
    if (at.x > Screen.cx) figureIn(item).setScale(-1, 1);
    item.setTouchable(false);
    if (isNearEdge(at, kFirstEdge)) takeAway(item);
}

void BattleEditorScene::onTouchEnd(Node& item, Vec2 at) {
    Skeleton& figure = figureIn(item);
    BattleEditorSetting& setting = settingOf(item);
    const bool defends = at.x > Screen.cx;
    figure.setScale(defends ? -1.0f : 1.0f, 1);
    const bool attacked = std::ranges::find(teams_.attackers, Ref<Skeleton>(figure)) != teams_.attackers.end();
    forget(defends ? teams_.attackers : teams_.defenders, figure);
    join(defends ? teams_.defenders : teams_.attackers, figure);
    if (!defends || attacked) {
        setting.hasConfig = false;
        setting.choice.isAttacker = !defends;
    }
    if (isNearEdge(at, kEdge)) return takeAway(item);
    if (!setting.hasConfig) BattleEditorDialog::open(*stage_, figure);
}

void BattleEditorScene::takeAway(Node& item) {
    forget(teams_.attackers, figureIn(item));
    forget(teams_.defenders, figureIn(item));
    item.remove();
    BattleEditorDialog::hide(*stage_);
}

void BattleEditorScene::start() {
    if (isRunning_) return;
    isRunning_ = true;
    auto* controller = getComponent<BattleEditorController>(root());
    if (!controller) controller = addComponent<BattleEditorController>(root(), teams_, [this] { isRunning_ = false; });
    controller->go();
}

void BattleEditorScene::onUpdate(double seconds) {
    if (!isRunning_) return;
    sinceStep_ += seconds;
    if (sinceStep_ < kStep) return;
    sinceStep_ = 0;
    scrolled_ += kStepWidth;
    ground_->setRepeat(true, {-scrolled_, 0});
}
