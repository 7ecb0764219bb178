#include "smithy/SmFuseBar.h"

#include "catalogue/ItemM.h"
#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "engine/Button.h"
#include "engine/ListView.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/functions.h"
#include "menu/GameGuideM.h"
#include "messages/MsgID.h"
#include "player/EncourageM.h"
#include "smithy/FusionShow.h"
#include "smithy/SmithyEvents.h"
#include "smithy/SmithyParts.h"
#include "smithy/UISmithyController.h"
#include "smithy/Vein.h"
#include "uikit/InfoPanels.h"
#include "uikit/PopWinM.h"
#include "uikit/UICommModule.h"

#include <numbers>

namespace {

constexpr int kSeats = 5, kFilledAtOnce = 3;
constexpr int kChancePerGem = 20, kLeastChance = 60;  // percent

// The horseshoe: its places stand on the lower half of an ellipse round the target.
constexpr Vec2 kMiddle{562, 314}, kRadius{168, 150};
constexpr float kSeatAngles[] = {180, 223, 270, 317, 360};  // counterclockwise from the right
constexpr float kTargetSide = 50, kSeatSide = 34;           // from the middle of a place to where a vein ends

Vec2 onShoe(float angle) {
    const float turn = angle * std::numbers::pi_v<float> / 180;
    return kMiddle + Vec2{std::cos(turn), std::sin(turn)} * kRadius;
}

std::vector<Vec2> along(float from, float to) {
    constexpr int kSteps = 3;  // a Vein rounds what lies between
    std::vector<Vec2> way;
    for (int step = 0; step <= kSteps; ++step)
        way.push_back(onShoe(from + (to - from) * static_cast<float>(step) / kSteps));
    return way;
}

std::vector<std::vector<Vec2>> ways() {
    const Vec2 left = onShoe(180), right = onShoe(0);
    std::vector<std::vector<Vec2>> all{{left + Vec2{kSeatSide, 0}, kMiddle - Vec2{kTargetSide, 0}}};
    for (int seat = 1; seat < kSeats; ++seat) all.push_back(along(kSeatAngles[seat], kSeatAngles[seat - 1]));
    all.push_back({right - Vec2{kSeatSide, 0}, kMiddle + Vec2{kTargetSide, 0}});
    return all;
}

/// The picked gem has a bright frame, and is larger than the others.
void showPicked(Node& cell, bool picked) {
    cell.get("Check").setVisible(picked);
    cell.get("Icon").setScale(picked ? 1.1f : 1);
}

/// The gem of the next level, or 0 when there is none.
int nextGem(int gem) {
    const Value& row = ItemM::getDB(gem);
    for (const Value& other : ItemM::getGemListByType(row["Param1"].integer()))
        if (other["Value"].integer() == row["Value"].integer() + 1) return other["ID"].integer();
    return 0;
}

}  // namespace

void SmFuseBar::onEnter() {
    for (const std::vector<Vec2>& way : ways()) veins_.push_back(&get("FuseMeters").add<Vein>(way));
    for (int seat = 1; seat <= kSeats; ++seat) onTap(seatAt(seat), [this, seat] { touchSeat(seat); });
    onTap("Img_Item0", [this] {
        if (target_ != 0) UICommModule::createItemInfoPanel(target_, screen_.data().held(target_), false);
    });
    smithy::onPress(*this, get("FuseConfirmBtn"), [this] { press(); });
    listen<GuideEnded>([this] { GemTypeListTouchEnabled(true); });
    on(
        msgid_P_RECAST_ACK, [this](const Reply& reply) { onFused(reply); },
        [](const Reply& reply) { PopWinM::JudgeMoneyFor(reply.errCode(), getTips("synthese")); });
    clearBoard();
}

Node& SmFuseBar::seatAt(int seat) const {
    return get(fmt::format("Img_Item{}", seat));
}

void SmFuseBar::GemTypeListTouchEnabled(bool enabled) {
    get("SV_ItemBar").setTouchable(enabled);
}

// ---- what can be fused

void SmFuseBar::initPanel() {
    std::vector<Value> types;
    for (const Value& row : DB::getTable("gemcomposeprop")) types.push_back(row);
    get<ListView>("SV_ItemBar").fill(types, [this](Node& row, const Value& about) {
        const int type = about["type"].integer();
        row.get<Label>("TypeName").setText(getDispText(about, "Name"));
        row.get<Label>("ExplainLabel").setText(getTips("synthesis"));
        row.get<Sprite>("TypeIcon").setPicture(ResM::getTexturePath(ResM::getPname(about["icon"])));
        row.get<Sprite>("TypeFrame").setPicture(ResM::getFrameByColor(type == 0 ? 1 : 5));
        onTap(row, [this, &row, type] { chooseType(type, row); });
    });
}

void SmFuseBar::chooseType(int type, Node& row) {
    const ListView& rows = get<ListView>("SV_ItemBar");
    for (int i = 0; i < rows.count(); ++i) rows.cell(i)->get("Chosen").setVisible(rows.cell(i) == &row);
    type_ = type;
    gem_ = target_ = filled_ = 0;
    chance_.reset();
    clearBoard();
    listGems();
}

void SmFuseBar::listGems() {
    std::vector<int> gems;
    if (type_ == 0) {
        gems.push_back(ItemM::kGemPowder);
        GameGuideM::stepUpdate("PowderType", {.StartFunc = [this] { GemTypeListTouchEnabled(true); }});
    } else {
        for (const Value& row : ItemM::getGemListByType(type_)) gems.push_back(row["ID"].integer());
        if (!gems.empty()) gems.pop_back();  // nothing is better than the last one
    }
    get<ListView>("SV_ItemBar1").fill(gems, [this](Node& cell, const int& gem) {
        const int held = screen_.data().held(gem);
        UICommModule::put(cell.get("Icon"), UICommModule::createItemImg(gem));
        cell.get("Icon").setGrey(held == 0);
        cell.get<Label>("leb_amount").setText(held);
        cell.get<Label>("GemName").setText(ItemM::getChinaName(gem));
        cell.get<Label>("GemName").setColor(gem == ItemM::kGemPowder ? Color{}
                                                                     : ccs::legible(ItemM::getColorById(gem)));
        showPicked(cell, gem == gem_);
        onTap(cell, [this, &cell, gem] {
            const ListView& row = get<ListView>("SV_ItemBar1");
            for (int i = 0; i < row.count(); ++i) showPicked(*row.cell(i), row.cell(i) == &cell);
            pick(gem);
        });
    });
}

void SmFuseBar::pick(int gem) {
    gem_ = gem;
    target_ = gem == ItemM::kGemPowder ? 0 : nextGem(gem);
    if (gem == ItemM::kGemPowder) GameGuideM::stepUpdate("Powder");
    fill(std::min(screen_.data().held(gem), gem == ItemM::kGemPowder ? kSeats : kFilledAtOnce));
}

void SmFuseBar::upDatepane() {
    if (gem_ == 0) return;
    listGems();
    pick(gem_);
}

void SmFuseBar::showAnew() {
    if (gem_ == 0) return;
    listGems();
    fill(std::min(filled_, screen_.data().held(gem_)));
}

// ---- the board

/// A tap on any gem takes the last one out, and a tap on any empty place puts another one in.
void SmFuseBar::touchSeat(int seat) {
    if (gem_ == 0) return;
    if (seat <= filled_)
        fill(filled_ - 1);
    else if (screen_.data().held(gem_) > filled_)
        fill(filled_ + 1);
}

void SmFuseBar::fill(int count) {
    filled_ = count;
    chance_ = kChancePerGem * count;
    clearBoard();
    drawBoard();
}

void SmFuseBar::clearBoard() {
    for (int seat = 1; seat <= kSeats; ++seat) {
        UICommModule::put(seatAt(seat).get("Img_Add"), nullptr);
        seatAt(seat).setTouchable(gem_ != 0);
    }
    for (Vein* vein : veins_) vein->setLit(0);
    UICommModule::put(get("Img_Item0").get("Img_Add"), nullptr);
    get<Label>("ItemName").setText(getTips("synthesis_gem"));
    get<Label>("ItemName").setColor({});
    get<Label>("Label_Probability ").setText(getTips("success_probability"));
    get<Label>("Label_ProValue").setText("0%");
    get<Label>("Label_Cost").setText(getTips("synthesis_cost"));
    get<Label>("Label_CostValue").setText("0");
    get<Button>("FuseConfirmBtn").setBright(chance_.value_or(0) >= kLeastChance);
}

void SmFuseBar::drawBoard() {
    if (*chance_ >= kLeastChance) get<Label>("Label_ProValue").setText(fmt::format("{}%", *chance_));
    get<Label>("Label_CostValue").setText(ItemM::getGemComposeCost(target_ != 0 ? target_ : gem_));
    for (int seat = 1; seat <= filled_; ++seat) {
        UICommModule::put(seatAt(seat).get("Img_Add"), UICommModule::createItemImg(gem_));
        veins_[static_cast<std::size_t>(seat - 1)]->setLit(1);
    }
    if (filled_ == kSeats) veins_.back()->setLit(1);
    drawTarget();
}

void SmFuseBar::drawTarget() {
    std::unique_ptr<Node> shown;
    if (target_ != 0)
        shown = UICommModule::createItemImg(target_);
    else
        shown = std::make_unique<Sprite>(res::common("smi_anyGem"));
    UICommModule::put(get("Img_Item0").get("Img_Add"), std::move(shown));
    get<Label>("ItemName").setText(target_ != 0 ? ItemM::getChinaName(target_) : getTips("synthesis_random"));
    get<Label>("ItemName").setColor(target_ != 0 ? ccs::legible(ItemM::getColorById(target_)) : Color{});
}

// ---- the fusion

void SmFuseBar::press() {
    if (!chance_) return;
    GameGuideM::stepUpdate("Fuse");
    if (*chance_ < kLeastChance) return UISystemTips::SystemTips("smithy_item_lack");
    Value filled = Value::list();
    for (int seat = 1; seat <= filled_; ++seat) filled.push({{"FmtIdx", seat}, {"ID", gem_}, {"Num", 1}});
    NotificationCenter::postEvent(UpDateProbabilityShow{*chance_, target_, filled});
}

void SmFuseBar::onFused(const Reply& reply) {
    DMSmithy& data = screen_.data();
    Audio::playSound("SFX_010");
    data.takeLeft(reply["LeftIf"]);
    const bool held = reply["ComposeCode"].integer() == 0;
    const int fused = held ? reply["DestGem"]["ID"].integer() : 0;
    data.setHeld(fused, reply["DestGem"]["Num"].amount());
    const Value& back = reply["EncInfo"];
    if (!held) {
        for (const Value& entry : back.items())
            if (const int id = entry["Param2"].integer()) data.setHeld(id, data.held(id) + entry["Param1"].amount());
        EncourageM::createEncourage(back);
    }
    celebrate(fused, rewardsOf(back));
}

void SmFuseBar::celebrate(int fused, const std::vector<RewardEntry>& gotBack) {
    FusionShow::Parts parts{.screen = screen_.root(), .target = get("Img_Item0"), .gem = fused};
    parts.lit = {&get("ItemName"), &get("Label_Probability "), &get("Label_ProValue")};
    for (int seat = 1; seat <= filled_; ++seat)
        parts.seats.push_back({seatAt(seat), *veins_[static_cast<std::size_t>(seat - 1)]});
    if (filled_ == kSeats) parts.shortcut = veins_.back();
    parts.light = smithy::lightOf(gem_);
    parts.tell = [fused, gotBack] {
        if (fused != 0)
            UISystemTips::addTips(getTips("synthesis_successful") +
                                  getTips("synthesis_gained", {ItemM::getChinaName(fused)}));
        else if (!gotBack.empty())
            UICommModule::showAwardInfo(gotBack, getTips("synthesis_fail"));
        else
            UISystemTips::SystemTips("synthesis_lost");
    };
    parts.done = [this] { upDatepane(); };
    FusionShow::play(std::move(parts));
}
