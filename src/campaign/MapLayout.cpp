#include "campaign/MapLayout.h"

#include "campaign/JourneyM.h"
#include "campaign/UIShContentController.h"
#include "campaign/UIShMapController.h"
#include "campaign/UIShPSRController.h"
#include "effects/CAFlashingStars.h"
#include "effects/cae.h"
#include "engine/Button.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "menu/GameGuideM.h"
#include "uikit/UICommModule.h"

#include <cmath>
#include <numbers>

namespace {

constexpr const char* kIcons[] = {"OrdinaryIcon", "EliteIcon", "EpicIcon"};
constexpr const char* kChests[] = {"comm_woodenChests", "comm_silverChests", "comm_goldChests"};
constexpr float kLift = 20;  // of a stronghold over its place in the table
constexpr float kStarsApart = 20;
constexpr float kDotsApart = 18, kRoadBegins = 10;
constexpr double kFlashAfter = 0.5, kFlashStep = 0.5;
constexpr int kArrowZ = 100;  // of a stronghold with the arrow, over all others
constexpr float kArrowSize = 0.72f;
constexpr float kArrowWay = 52, kArrowRoom = 68;        // from its stronghold, and what it needs to hide no other one
constexpr float kArrowSides[] = {0, 45, -45, 90, -90};  // from above, and from the sides

const Value& rowOf(int chapter, int place) {
    return JourneyM::journey().row({chapter, place});
}

Vec2 placeOf(const Value& row) {
    return {static_cast<float>(row["CoordinateX"].number()), static_cast<float>(row["CoordinateY"].number()) + kLift};
}

/// The side from which an arrow points at a stronghold without hiding another one.
float freeSide(int chapter, int place) {
    for (const float side : kArrowSides) {
        const float turn = side * std::numbers::pi_v<float> / 180;
        const Vec2 arrow = placeOf(rowOf(chapter, place)) + Vec2{std::sin(turn), std::cos(turn)} * kArrowWay;
        bool free = true;
        for (int other = 1; other <= kPlaces; ++other) {
            const Vec2 way = placeOf(rowOf(chapter, other)) - arrow;
            if (other != place && std::hypot(way.x, way.y) < kArrowRoom) free = false;
        }
        if (free) return side;
    }
    return kArrowSides[0];
}

}  // namespace

void MapLayout::onEnter() {
    const Journey& journey = JourneyM::journey();
    reach_ = {JourneyM::getLocalChLevelId(chapter_), journey.getPassLevel(chapter_),
              chapter_ == JourneyM::getUnlockChapterNum()};
    listen<UpDateBox>([this](const UpDateBox& changed) {
        if (changed.chapter == chapter_) chestsShow();
    });
    starNumShow();
    chestsShow();
}

void MapLayout::starNumShow() {
    const Journey& journey = JourneyM::journey();
    get<Label>("StarNum").setText(
        fmt::format("{}/{}", journey.calculateMapStarNum(chapter_), journey.calculateMapStarMax(chapter_)));
}

void MapLayout::chestsShow() {
    const Chests states = JourneyM::journey().getMapBoxOpenInfo(chapter_);
    for (int chest = 1; chest <= 3; ++chest) {
        const auto prize = JourneyM::getBoxDBByMap(chapter_, chest);
        get(fmt::format("Chest{}", chest)).setVisible(prize.has_value());
        if (!prize) continue;
        const auto index = static_cast<std::size_t>(chest - 1);
        const std::string closed = kChests[index];
        auto& box = get<Button>(fmt::format("MapBox{}", chest));
        box.setPictures(res::common(states[index] == ChestState::Claimed ? closed + "_opened" : closed));
        get<Label>(fmt::format("Need{}", chest)).setText(prize->passStar);
        const bool claimable = states[index] == ChestState::Claimable;
        get(fmt::format("Glow{}", chest)).setVisible(claimable);
        Node& sparks = get(fmt::format("Sparks{}", chest));
        sparks.removeChildren();
        if (claimable) cae::RisingParticles({.node = sparks, .scale = {0.3f, 0.3f}, .loopmode = WrapMode::Loop});
        onTap(box, [this, chest] { SceneM::open<UIShPSRController>(chapter_, chest); });
    }
}

bool MapLayout::graduallyAddTexture() {
    if (drawn_ == 0) get<Sprite>("ShmImgMap").setPicture(res::common(fmt::format("comm_jourMap_1_{}", chapter_)));
    addStronghold(++drawn_);
    return drawn_ == kPlaces;
}

void MapLayout::addStronghold(int place) {
    const Value& row = rowOf(chapter_, place);
    if (place > 1)
        adjustPath(placeOf(rowOf(chapter_, place - 1)), placeOf(row),
                   place <= reach_.passed ? "beforeRoad"
                   : place <= reach_.open ? "cullRoad"
                                          : "notRoad");
    Node& cell = root().attach(cell_->clone());
    cell.setName(fmt::format("PreShowCell{}", place));
    cell.setVisible(true);
    cell.setPosition(placeOf(row));
    // A stronghold further down stands before those behind it.
    cell.setZ(static_cast<int>(root().size().height - cell.position().y) / 10);
    showLook(cell, place);
    if (row["Stop"].truth()) return;
    if (place <= reach_.passed) showStars(cell, place);
    showMarks(cell, place);
    onTap(cell.get("ShBtn"), [this, place] { onCellBtnTouch(place); });
}

void MapLayout::showLook(Node& cell, int place) {
    const Value& row = rowOf(chapter_, place);
    auto& button = cell.get<Button>("ShBtn");
    if (row["Stop"].truth()) {
        button.setPictures(res::common("LockedIcon"));
        button.setTouchable(false);
        button.setScale(0.5f);
        cell.get("ShmShadow").setVisible(false);
        return;
    }
    if (row["BossFlag"].integer() == 1) {
        button.setPictures(res::common(fmt::format("BossIcon{}", chapter_)));
        button.setPosition(cell.size().center());
        auto& light = cell.get<Sprite>("ShmShadow");
        light.setPicture(res::common("BossLight"));
        light.setPosition(button.position());
        return;
    }
    const bool locked = place > reach_.open;
    button.setPictures(res::common(locked ? "LockedIcon" : kIcons[static_cast<int>(JourneyM::journey().type())]));
    cell.get("QuestionMark").setVisible(locked);
}

void MapLayout::showStars(Node& cell, int place) {
    const WonStronghold* won = JourneyM::journey().won({chapter_, place});
    if (!won || won->score == 0) return;
    Node& star = cell.get("ShStar");
    UICommModule::showStars(star, won->score, kStarsApart);
    const int first = JourneyM::takeNewStars({chapter_, place});
    if (first == 0) return;
    std::vector<Node*> stars;
    for (const auto& child : cell.children())
        if (child->visible() && child->name().starts_with("ShStar")) stars.push_back(child.get());
    flashStars(stars, first);
}

void MapLayout::flashStars(std::vector<Node*> stars, int first) {
    std::ranges::sort(stars, {}, [](Node* one) { return one->position().x; });
    std::vector<Ref<Node>> all;
    for (Node* star : stars) {
        all.emplace_back(star);
        star->setVisible(static_cast<int>(all.size()) < first);
    }
    performWithDelay(
        [this, all, first] {
            CAFlashingStars::Param flash{
                .obList = {}, .starIdx = first, .parent = get("Flashes"), .unitNextTime = kFlashStep};
            for (const Ref<Node>& star : all) flash.obList.push_back(star.pointer());
            addComponent<CAFlashingStars>(root(), flash);
        },
        kFlashAfter);
}

/// Marks the stronghold that comes next, or the one for whose sake the player came.
void MapLayout::showMarks(Node& cell, int place) {
    const auto marked = JourneyM::marked();
    const bool next = reach_.last && place == reach_.open, wanted = marked == Site{chapter_, place};
    cell.get("IconLight").setVisible((next && !marked) || wanted);
    const bool arrow = (next && (JourneyM::OutInstance() || (!marked && !guided_))) ||
                       (wanted && !JourneyM::OutInstance() && !guided_);
    if (!arrow) return;
    cell.setZ(kArrowZ);
    Node& centre = cell.add<Node>();
    centre.setPosition(cell.size().center());
    centre.setScale(kArrowSize);
    centre.setRotation(freeSide(chapter_, place));
    cae::CreateGuideArrow(centre);
    arrow_ = centre;
}

void MapLayout::leaveToGuide() {
    guided_ = true;
    if (arrow_ && !JourneyM::OutInstance()) arrow_->remove();
}

/// Lays a dotted road. The dots lie along it, equally far apart on its longer side.
void MapLayout::adjustPath(Vec2 from, Vec2 to, const char* dots) {
    const Vec2 way = to - from;
    const float steps = std::max(std::abs(way.x), std::abs(way.y));
    if (steps == 0) return;
    const float turn = std::atan2(-way.y, way.x) * 180 / std::numbers::pi_v<float>;
    for (int i = 0; i <= static_cast<int>(steps / 20); ++i) {
        const float share = (kRoadBegins + kDotsApart * static_cast<float>(i)) / steps;
        auto& dot = get("Roads").add<Sprite>(res::common(dots));
        dot.setPosition(from + way * share);
        dot.setRotation(turn);
    }
}

void MapLayout::onCellBtnTouch(int place) {
    if (place > reach_.open) return;
    JourneyM::setBackUp({chapter_, place});
    SceneM::open<UIShContentController>();
    SceneM::close<UIShMapController>();
    GameGuideM::stepUpdate("Stronghold");
}
