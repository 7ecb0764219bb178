#include "formation/UIRunTreeController.h"

#include "effects/Players.h"
#include "engine/ListView.h"
#include "engine/Progress.h"
#include "formation/RuneRequests.h"
#include "formation/UIPWRuneController.h"
#include "formation/UIPWRuneResetController.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "menu/GameGuideM.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "uikit/UICommModule.h"
#include "uikit/UITopPanel.h"

using DMRuneTree::Hindrance;

namespace {

constexpr RuneSeries kTabs[] = {RuneSeries::Fire, RuneSeries::Lightning, RuneSeries::Sacred, RuneSeries::Dark};
constexpr Color kOpen{0xa6, 0xe0, 0xff}, kLocked{0x9a, 0xa6, 0xc4}, kLevel{0xff, 0xe6, 0xa0},
    kNoLevel{0xff, 0xff, 0xff};
constexpr Color kLackInk{0xc0, 0x28, 0x28};              // on parchment
constexpr float kCell = 150, kHook = 73, kBranch = 808;  // widths of a cell, to its hook, and of the branch
constexpr float kBallsApart = 37, kBall = 0.7f;
constexpr Vec2 kLight{2.3f, 3};        // stretches the first light of a level-up over the whole card
constexpr double kFlow = 0.6;          // seconds in which the sap reaches a rune that opens
constexpr double kSecondLight = 14.4;  // frames after the first

/// The last word of the picture of a tree: "rune_tree_fire".
const char* pictureOf(RuneSeries series) {
    constexpr const char* kNames[] = {"fire", "lightning", "sacred", "dark"};
    return kNames[static_cast<std::size_t>(series)];
}

/// What the next level costs, or why there is none.
std::string needLine(Hindrance hindrance, int runeId, const RuneM::Growth& growth) {
    switch (hindrance) {
        case Hindrance::HighestLevel:
            return getTips("str_achieve_max_level");
        case Hindrance::TeamLevel:
            return getTips("str_need_team_level", {growth.needLevel});
        case Hindrance::RuneBefore:
            return getTips("str_last_rune_unopen");
        case Hindrance::PointsInTree:
            return getTips("str_need_point", {RuneM::getDB(runeId)["RuneNeedExp"]});
        case Hindrance::None:
            break;
    }
    return getTips("str_cost_skill_point", {growth.upNeedRuneP});
}

void showBalls(Node& place, int runeId) {
    place.removeChildren();
    const ElementCounts need = RuneM::getNeed(runeId);
    float x = 0;
    for (const RuneElementID element : kRuneElements)
        for (int i = 0; i < need[element]; ++i, x += kBallsApart) {
            Sprite& ball = place.add<Sprite>(res::picture("rune_slot_" + RuneM::getElementName(element)));
            ball.setScale(kBall);
            ball.setPosition(x, 0);
        }
}

}  // namespace

void UIRunTreeController::onStart() {
    NotificationCenter::postEvent(CloseRoleFrame{});
}

void UIRunTreeController::onExit() {
    NotificationCenter::postEvent(ShowRoleFrame{});
}

void UIRunTreeController::onEnter() {
    onStart();
    const TopBar bar = UITopPanel::addTopPanel(*this, {}, UITopPanel::BackOnly);
    onTap(
        bar.back, [this] { close(); }, "SFX_003");
    onTap("runeConfigBtn", [this] {
        NetController::sendMsg(msgid_P_OPRUNEEDIT_REQ, Value::object({}));
        close();
    });
    onTap("runeUpLvBtn", [this] {
        if (chosen_ >= tree().runes.size() || DMRuneTree::judgeLvUp(tree(), chosen_) != Hindrance::None) return;
        GameGuideM::stepUpdate("GrowRune");
        SceneM::open<UIPWRuneController>(tree().runes[chosen_]);
    });
    onTap("runeBtnReset", [this] {
        if (tree().powerTotalNum > 0) SceneM::open<UIPWRuneResetController>(series_, tree().powerTotalNum);
    });
    listen<UpDateRuneValue>([this](const UpDateRuneValue& points) {
        get<Label>("RemainingLabel").setText(getTips("str_last_skill_point") + std::to_string(points.RuneExp));
    });
    listen<UpLvRune>([this](const UpLvRune& rune) { levelledUp(rune.RuneID); });
    // The first answer is here already: the trees have opened with it.
    listen<AskAgain>([] { NetController::sendMsg(msgid_P_OPRUNESEL_REQ, Value::object({})); });
    listen(msgid_P_OPRUNESEL_ACK, [this] { showAnew(); });
    listen<ResetRune>([this](const ResetRune& tree) {
        if (tree.series == series_) screening(series_);
    });
    get<ListView>("runeScrollView").onEvent(*this, [this](ScrollView::Event) { showSap(); });
    get<Label>("runeExplain").setText(getTips("rune_price"));

    // Guides begin with lightning.
    const auto first = std::make_shared<int>(0);
    GameGuideM::stepUpdate("Sanctuary", {.StartFunc = [first] { *first = 1; }});
    tabs_.connect(*this, {"flameBtn", "lightningBtn", "holyBtn", "darkBtn"},
                  [this](int tab) { screening(kTabs[static_cast<std::size_t>(tab)]); });
    tabs_.choose(*first);
}

void UIRunTreeController::screening(RuneSeries series) {
    series_ = series;
    chosen_ = 0;
    get<Sprite>("Branch").setPicture(res::picture(fmt::format("rune_tree_{}", pictureOf(series))));
    get<Sprite>("Sap").setPicture(res::picture(fmt::format("rune_sap_{}", pictureOf(series))));
    auto& list = get<ListView>("runeScrollView");
    list.fill(static_cast<int>(tree().runes.size()),
              [this](Node& cell, int index) { showCell(cell, static_cast<std::size_t>(index)); });
    list.setOffset({});
    showSap();
    showPoints();
    updateConfigBar();
}

Node* UIRunTreeController::cell(std::size_t index) const {
    return get<ListView>("runeScrollView").cell(static_cast<int>(index));
}

void UIRunTreeController::showCell(Node& cell, std::size_t index) {
    const DMRuneTree::Rune& rune = tree().runes[index];
    cell.get<Sprite>("Ground").setPicture(res::picture(rune.isOpen ? "rune_cell" : "rune_cell_locked"));
    auto& icon = cell.get<Sprite>("Icon");
    icon.setPicture(ResM::getRuneIconPath(rune.id));
    icon.setGrey(!rune.isOpen);
    auto &name = cell.get<Label>("Name"), &level = cell.get<Label>("Level");
    name.setText(RuneM::getName(rune.id));
    name.setColor(rune.isOpen ? kOpen : kLocked);
    level.setText(fmt::format("LV: {}", rune.level));
    level.setColor(rune.isOpen ? kLevel : kNoLevel);
    cell.get("Next").setVisible(rune.isOpen && index + 1 < tree().runes.size());
    cell.get("Chosen").setVisible(index == chosen_);
    onTap(cell, [this, index] { choose(index); });
}

void UIRunTreeController::choose(std::size_t index) {
    chosen_ = index;
    for (std::size_t i = 0; i < tree().runes.size(); ++i)
        if (Node* one = cell(i)) one->get("Chosen").setVisible(i == index);
    updateConfigBar();
}

void UIRunTreeController::showPoints() {
    get<Label>("promptLabel")
        .setText(getTips("str_have_getin_point", {RuneM::RuneName(series_), tree().powerTotalNum}));
    get<Button>("runeBtnReset").setBright(tree().powerTotalNum > 0);
}

void UIRunTreeController::showSap(double seconds) {
    const std::vector<DMRuneTree::Rune>& runes = tree().runes;
    const auto open = std::ranges::count_if(runes, &DMRuneTree::Rune::isOpen);
    const bool all = open == static_cast<std::ptrdiff_t>(runes.size());
    const float hook = static_cast<float>(open - 1) * kCell + kHook - get<ListView>("runeScrollView").offset().x;
    const float percent = all ? 100 : std::clamp(hook / kBranch * 100, 0.0f, 100.0f);
    auto& sap = get<Progress>("Sap");
    if (seconds > 0)
        sap.run(progressTo(seconds, percent));
    else
        sap.setPercent(percent);
}

void UIRunTreeController::updateConfigBar() {
    const bool any = chosen_ < tree().runes.size();
    get("runeConfig").setVisible(any);
    get<Button>("runeUpLvBtn").setBright(any);
    if (!any) return;
    const DMRuneTree::Rune& rune = tree().runes[chosen_];
    const RuneM::Growth growth = RuneM::getunitRuneParam(rune.id, rune.level);
    const Hindrance hindrance = DMRuneTree::judgeLvUp(tree(), chosen_);
    get<Button>("runeUpLvBtn").setBright(hindrance == Hindrance::None);
    UICommModule::put(get("IconPanel"), UICommModule::createImgByParams({.kind = RewardEntry::Rune, .id = rune.id}));
    get<Label>("RuneLevel").setText(fmt::format("LV: {}", rune.level));
    get<Label>("RuneDsc").setText(getDispText(RuneM::getDB(rune.id), "Dsc"));
    Label &need = get<Label>("RuneNeed"), &effect = get<Label>("RuneEffect");
    need.setText(needLine(hindrance, rune.id, growth));
    need.setColor(hindrance == Hindrance::None ? ccs::kGainInk : kLackInk);
    effect.setText(rune.level == 0 ? getTips("str_rune_donot_open") : growth.hurtValueDsc);
    effect.setColor(rune.level == 0 ? kLackInk : ccs::kGainInk);
    showBalls(get("runeColorPanel"), rune.id);
}

void UIRunTreeController::showAnew(double seconds) {
    for (std::size_t i = 0; i < tree().runes.size(); ++i)
        if (Node* one = cell(i)) showCell(*one, i);
    showSap(seconds);
    showPoints();
    updateConfigBar();
    // A guide waits for the first level of this rune, and the answer that told of it may have got lost.
    if (chosen_ < tree().runes.size() && tree().runes[chosen_].level > 0) GameGuideM::stepUpdate("ConfirmRune");
}

void UIRunTreeController::levelledUp(int runeId) {
    showAnew(kFlow);
    for (std::size_t i = 0; i < tree().runes.size(); ++i) {
        Node* one = cell(i);
        if (!one || tree().runes[i].id != runeId) continue;
        Node& light = one->get("Light");
        light.removeChildren();
        cae::GemSynthetic_SlotLight_Squad({.node = light, .scaleX = kLight.x, .scaleY = kLight.y});
        cae::PlayJsonAnim("light_s", "light_s", {.node = light, .delayframes = kSecondLight});
    }
}
