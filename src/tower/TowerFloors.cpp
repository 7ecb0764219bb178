#include "tower/TowerFloors.h"

#include "engine/Digits.h"
#include "engine/Label.h"
#include "engine/ScrollView.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/Screen.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "tower/TowerM.h"
#include "uikit/UICommModule.h"

namespace {

// Heights in the scene, from the foot up
constexpr float kFoot = 148;  // on which the first floor stands
constexpr float kFloorHeight = 103, kChestHeight = 74;
constexpr float kChestMiddle = 33, kTopMiddle = 72;  // over what they stand on
constexpr float kOverChest = 18;                     // a closed chest lifts the hat, so that its face can be seen
constexpr float kAbove = 172;                        // the sky over the highest floor
constexpr Vec2 kReward{-351, 0};                     // from the middle of the floor that gives it

constexpr const char* kGoldDigits = "res/asset/common/textures/digital/comm_plump_";  // on the plate of who is awake
constexpr int kBubbleHead = 3;                                                        // blows a bubble in its sleep

// A new floor slides in, and the hat jumps onto it.
constexpr double kSlide = 0.5;
constexpr float kJump = 150, kSquash = 0.06f;

// The fall counts ticks, of which there are 60 a second.
constexpr double kTick = 1.0 / 60;
constexpr float kStep = 0.05f, kGravity = 9.8f, kGone = -200;
constexpr int kTurn = 720;  // degrees in half a second
constexpr double kTopFalls = 1.5;

constexpr Vec2 kQuestion{118, 16};  // from the middle of the chest
constexpr double kGlint = 0.08, kGlintsApart = 2;
constexpr int kGlints = 6;

/// Lets the eyes of a head shut for a moment, every few seconds.
Action blinking(Sprite& head, int floor) {
    const auto look = [&head, floor](const char* kind) {
        return call([&head, picture = TowerFloors::headOf(kind, floor)] { head.setPicture(picture); });
    };
    const auto blink = [&] { return sequence({look(TowerFloors::kBlinking), delay(0.13), look(TowerFloors::kAwake)}); };
    return sequence({delay(3.2), blink(), delay(0.2), blink()}).forever();
}

Action swelling() {
    return sequence({scaleTo(1.6, 1.35f).ease(Ease::SineInOut), scaleTo(1.2, 0.5f).ease(Ease::SineInOut)}).forever();
}

}  // namespace

std::string TowerFloors::headOf(std::string_view kind, int floor) {
    return fmt::format("{}{}.png", kind, (floor - 1) % kHeads + 1);
}

void TowerFloors::onEnter() {
    height_ = kFoot;
    placeTop();
    ScrollView& view = get<ScrollView>("ScrollView_Scene");
    view.setInnerSize({Screen.width, Screen.height});
    onTap("Button_toBottom", [&view] { view.scrollTo(view.largestOffset(), 0.5); });
    onTap("Button_toTop", [&view] { view.scrollTo({}, 0.5); });
    view.onEvent(*this, [this](ScrollView::Event) { showWays(); });
    listen<TowerChestGone>([this] { openBoxOver(); });
}

void TowerFloors::onUpdate(double seconds) {
    if (!m_nResetFlag_) return;
    for (fallTicks_ += seconds / kTick; fallTicks_ >= 1 && m_nResetFlag_; fallTicks_ -= 1) fall();
}

void TowerFloors::setFloorNum(int num) {
    if (m_nResetFlag_) return;
    clear();
    for (int i = 1; i <= num; ++i) {
        const bool closed = i == num && TowerM::getOpenBox();
        if (TowerM::getBoxInfoByIdx(i)) createNewBox(closed);
        if (!imgCurOpenBox_) createNewFloor();
    }
    get<Digits>("Label_CurrentFloor").setNumber(num);
    placeTop();
    growScene();
}

Node& TowerFloors::floorAt(int number) const {
    return get(fmt::format("floor{}", number));
}

/// The hat lies on whatever is highest.
void TowerFloors::placeTop() {
    get("ImageView_Top").stopActions();
    get("ImageView_Top").setPosition(0, height_ + kTopMiddle + (imgCurOpenBox_ ? kOverChest : 0));
}

void TowerFloors::growScene() {
    get<ScrollView>("ScrollView_Scene")
        .setInnerSize({Screen.width, height_ + kAbove + (imgCurOpenBox_ ? kOverChest : 0)});
    showWays();
}

/// An arrow can't be seen when the view is already where it leads.
void TowerFloors::showWays() {
    const ScrollView& view = get<ScrollView>("ScrollView_Scene");
    const auto offer = [this](const char* arrow, bool leadsOn) {
        get(arrow).setEnabled(leadsOn);
        get(arrow).setOpacity(leadsOn ? 255 : 0);
    };
    offer("Button_toTop", view.offset().y > 1);
    offer("Button_toBottom", view.offset().y < view.largestOffset().y - 1);
}

// ---- Floors

Node& TowerFloors::createNewFloor() {
    ++floor_;
    Node& floor = get("ImageView_Ground").attach(get("Panel_Model").clone());
    floor.setName(fmt::format("floor{}", floor_));
    floor.setVisible(true);
    floor.setZ(floor_);
    floor.setPosition(0, height_ + kFloorHeight / 2);
    height_ += kFloorHeight;
    Sprite& head = floor.get<Sprite>("ImageView_FloorMould");
    head.setPicture(headOf(kAsleep, floor_));
    head.setRotation(turnOf(floor_));
    floor.get<Digits>("Num").setNumber(floor_);
    if (floor_ == TowerM::getCurFloor()) showCurrentFloor(floor);
    if (floor_ % kHeads == kBubbleHead && floor_ != TowerM::getCurFloor()) {
        floor.get("Bubble").setVisible(true);
        floor.get("Bubble").run(swelling());
    }
    return floor;
}

void TowerFloors::showCurrentFloor(Node& floor) {
    onTap(floor.get("Press"), [this] { pressed_(); });
    get<Digits>("Label_CurrentFloor").setNumber(floor_);
    if (TowerM::getTopFloorWin()) return;
    Sprite& head = floor.get<Sprite>("ImageView_FloorMould");
    head.setPicture(headOf(kAwake, floor_));
    head.run(blinking(head, floor_));
    floor.get<Sprite>("Plate").setPicture(res::picture("tower_plate_now"));
    floor.get<Digits>("Num").setPrefix(kGoldDigits);
    showReward(floor);
}

void TowerFloors::showReward(Node& floor) {
    Node& reward = floor.attach(get("Panel_RewardBef").clone());
    reward.setName("panelbefReward");
    reward.setVisible(true);
    reward.setPosition(floor.size().center() + kReward);
    reward.get<Label>("Label_rewardTip").setText(punctuated(getTips("towerdownreward"), ':'));
    reward.get<Label>("Label_RewardTip_2").setText(punctuated(getTips("towermaybedown"), ':'));
    reward.get<Label>("Label_goldNum").setText(fmt::format("X{}", TowerM::getRewardCoin()));
    int place = 0;
    for (const int item : TowerM::getRewardItems()) {
        const RewardEntry entry{.kind = RewardEntry::Item, .id = item};
        Node& cell = reward.get(fmt::format("Panel_befReward_{}", ++place));
        UICommModule::put(cell, UICommModule::createImgByParams(entry));
        UICommModule::explain(*this, cell, entry);
    }
}

void TowerFloors::addNewFloor() {
    Audio::playSound("SFX_007");
    Node& floor = createNewFloor();
    const Vec2 place = floor.position();
    floor.setX(-0.6f * Screen.width);
    floor.run(moveTo(kSlide, place).ease(Ease::ExponentialOut));
    // The hat lands on the head, which gives a little under it.
    Node& top = get("ImageView_Top");
    top.stopActions();
    top.run(sequence({jumpTo(kSlide, {0, height_ + kTopMiddle}, kJump, 1), call([&floor] {
                          floor.run(during(0.3, [](Node& head, float t) {
                              const float give = punch(kSquash, t);
                              head.setScale(1 + give, 1 - give);
                          }));
                      })}));
    growScene();
    get<ScrollView>("ScrollView_Scene").scrollTo({}, kSlide);
    m_nResetFlag_ = false;
}

// ---- Chests

Sprite& TowerFloors::createNewBox(bool closed) {
    Sprite& box = get("ImageView_Ground").add<Sprite>(res::picture(closed ? "tower_body_box" : "tower_body_box1"));
    box.setPosition(0, height_ + kChestMiddle);
    box.setZ(floor_);
    if (floor_ % 2 == 0) box.setScale(-1, 1);
    height_ += kChestHeight;
    tBoxList_.emplace_back(box);
    if (!closed) return box;
    imgCurOpenBox_ = box;
    box.setName("ClosedBox");
    const Vec2 middle = box.size().center();
    Sprite& question = box.add<Sprite>(res::picture("tower_question"));
    question.setName("Question");
    question.setPosition(middle + Vec2{box.scale().x * kQuestion.x, kQuestion.y});
    question.setScale(box.scale().x, 1);
    Sprite& glint = box.add<Sprite>(res::picture("tower_liuguang1"));
    glint.setName("Glint");
    glint.setPosition(middle);
    glint.setVisible(false);
    playOpenBox();
    onTap(box, [] { NetController::sendMsg(msgid_P_OPBOXPROP_REQ, {{"Ext", 0}, {"ReOpenFlag", 0}}); });
    return box;
}

/// The question mark shakes and a glint runs over the chest, again and again.
void TowerFloors::playOpenBox() {
    Sprite& glint = imgCurOpenBox_->get<Sprite>("Glint");
    std::vector<Action> way{show()};
    for (int i = 1; i <= kGlints; ++i) {
        way.push_back(call([&glint, i] { glint.setPicture(res::picture(fmt::format("tower_liuguang{}", i))); }));
        way.push_back(delay(kGlint));
    }
    way.push_back(hide());
    way.push_back(delay(kGlintsApart));
    glint.run(sequence(way).forever());

    Node& question = imgCurOpenBox_->get("Question");
    const Vec2 at = question.position();
    std::vector<Action> shake;
    for (const float aside : {-10.0f, 10.0f, -10.0f, 10.0f, 0.0f}) shake.push_back(moveTo(kGlint, at + Vec2{aside, 0}));
    shake.push_back(delay(kGlintsApart + kGlint));
    question.run(sequence(shake).forever());
}

void TowerFloors::openBoxOver() {
    TowerM::setOpenBox(false);
    if (!imgCurOpenBox_) return;
    imgCurOpenBox_->setTouchable(false);
    imgCurOpenBox_->removeChildren();
    imgCurOpenBox_->setPicture(res::picture("tower_body_box1"));
    imgCurOpenBox_ = nullptr;
    addNewFloor();
}

// ---- The reset

void TowerFloors::removeAllFloor() {
    if (m_nResetFlag_) return;
    m_nResetFlag_ = true;
    fallTicks_ = 0;
    m_fTime_ = 0;
    if (Node* reward = find("panelbefReward")) reward->remove();
    if (imgCurOpenBox_) imgCurOpenBox_->setTouchable(false);
    imgCurOpenBox_ = nullptr;
    for (int i = 1; i <= floor_; ++i) {
        Node& floor = floorAt(i);
        floor.stopActions();
        floor.get("Press").setTouchable(false);
        floor.run(rotateBy(0.5, static_cast<float>(i % 2 == 1 ? kTurn : -kTurn)).forever());
    }
    height_ = kFoot;
    Node& top = get("ImageView_Top");
    top.stopActions();
    top.run(moveTo(kTopFalls, {0, height_ + kTopMiddle}).ease(Ease::BounceOut));
    ScrollView& view = get<ScrollView>("ScrollView_Scene");
    view.scrollTo(view.largestOffset(), 0.5);
}

/// One tick: the chests drop straight down, the floors drift apart. It ends when the last one has left the screen.
void TowerFloors::fall() {
    for (const Ref<Sprite>& box : tBoxList_) box->setY(box->position().y - 2.5f * kGravity * m_fTime_ * m_fTime_);
    m_fTime_ += kStep;
    bool gone = true;
    for (int i = 1; i <= floor_; ++i) {
        Node& floor = floorAt(i);
        const float aside = (i % 2 == 1 ? 1.0f : -1.0f) * (8 + 0.2f * static_cast<float>(i)) * m_fTime_;
        floor.setPosition(floor.position() + Vec2{aside, -0.5f * kGravity * m_fTime_ * m_fTime_});
        if (floor.position().y >= kGone) gone = false;
    }
    if (!gone) return;
    clear();
    addNewFloor();
}

void TowerFloors::clear() {
    for (int i = 1; i <= floor_; ++i) floorAt(i).remove();
    for (const Ref<Sprite>& box : tBoxList_) box->remove();
    tBoxList_.clear();
    imgCurOpenBox_ = nullptr;
    floor_ = 0;
    height_ = kFoot;
}
