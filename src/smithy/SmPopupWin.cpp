#include "smithy/SmPopupWin.h"

#include "catalogue/EquipM.h"
#include "catalogue/ItemM.h"
#include "db/Cells.h"
#include "dialogs/UISystemTips.h"
#include "engine/ListView.h"
#include "framework/functions.h"
#include "menu/GameGuideM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "smithy/SmithyParts.h"
#include "smithy/UISmithyController.h"
#include "uikit/UICommModule.h"

namespace {

constexpr int kPlaces = 5;  // in the window for taking out; the last one is always locked
constexpr const char* kNoPrice = "$$";

}  // namespace

void SmPopupWin::onEnter() {
    onBack("Ground", [this] { closeWindow(); });
    onTap("CGCloseBtn", [this] { closeWindow(); });
    onTap("Btn_ProCancel", [this] { closeWindow(); });
    onTap("Btn_ProConfirm", [this] { fuse(); });
    for (const char* button : {"ConfirmBtn", "UnloadBtn"}) smithy::onPress(*this, get(button), [this] { confirm(); });
    listen<UpDateChooseGemShow>([this](const UpDateChooseGemShow& at) { openGems(Deed::Set, at.equip, at.idx); });
    listen<UpDateRemoveGemShow>([this](const UpDateRemoveGemShow& at) { openGems(Deed::Remove, at.equip, at.idx); });
    listen<UpDateProbabilityShow>([this](const UpDateProbabilityShow& fusion) { askFusion(fusion); });
    listen<OnPopWinGoBackTouch>([this] { closeWindow(); });
    closeWindow();
}

void SmPopupWin::show(const char* window) {
    root().setVisible(true);
    for (const char* one : {"ChooseGem", "Img_Probability"}) get(one).setVisible(one == std::string_view(window));
}

void SmPopupWin::closeWindow() {
    root().setVisible(false);
}

// ---- gems for a piece

void SmPopupWin::openGems(Deed deed, HeroEquip* equip, int hole) {
    if (!equip) return;
    deed_ = deed;
    equip_ = equip;
    piece_ = equip->idx;
    hole_ = hole;
    gem_ = 0;
    const bool sets = deed == Deed::Set;
    get("ChooseGem").get("SetTitle").setVisible(sets);
    get("ChooseGem").get("UnloadTitle").setVisible(!sets);
    get("ConfirmBtn").setVisible(sets);
    get("UnloadBtn").setVisible(!sets);
    get<Label>("Label_Txt").setText(punctuated(getTips(sets ? "insert_cose" : "take_away_cose"), ':'));
    get<Label>("Label_Num").setText(kNoPrice);
    listGems();
    show("ChooseGem");
}

void SmPopupWin::listGems() {
    deed_ == Deed::Set ? listFitting() : listInlaid();
}

void SmPopupWin::renew() {
    if (!root().visible()) return;
    if (get("Img_Probability").visible()) {
        if (!canFuse()) closeWindow();
        return;
    }
    equip_ = screen_.data().findPiece(piece_);
    if (!isDue()) return closeWindow();
    auto& list = get<ListView>("ScrollView_Gem");
    const Vec2 place = list.offset();
    listGems();
    list.setOffset(place);
}

/// Whether the piece still has an empty hole here, or the gem that is to be taken out.
bool SmPopupWin::isDue() const {
    if (!equip_) return false;
    const int content = equip_->gems[static_cast<std::size_t>(hole_ - 1)];
    return deed_ == Deed::Remove ? content != 0 : content == 0 && (gem_ == 0 || screen_.data().held(gem_) > 0);
}

void SmPopupWin::listFitting() {
    get<ListView>("ScrollView_Gem")
        .fill(EquipM::getEquipInlaySlotInfo(equip_->id, hole_), [this](Node& cell, const Value& row) {
            const int gem = row["ID"].integer(), held = screen_.data().held(gem);
            showGem(cell, gem);
            cell.get<Label>("Count").setText(held);
            cell.get("Check").setVisible(gem == gem_);
            if (held == 0) return cell.get("Icon").setGrey(true);
            onTap(cell, [this, &cell, gem] {
                GameGuideM::stepUpdate("Gem");
                pick(cell, gem, hole_);
            });
        });
}

void SmPopupWin::listInlaid() {
    get<ListView>("ScrollView_Gem").fill(kPlaces, [this](Node& cell, int index) {
        const ListCell types(equip_->db()["InlayGemCfg"]);
        const int hole = index + 1;
        if (hole > types.size() || hole == kPlaces) return cell.get("Lock").setVisible(true);
        const int gem = types.atStep(hole).integer() == 0 ? 0 : equip_->gems[static_cast<std::size_t>(index)];
        if (gem == 0) return cell.get<Label>("GemName").setText(getTips("no_set"));
        showGem(cell, gem);
        cell.get("Check").setVisible(gem_ != 0 && hole == hole_);
        onTap(cell, [this, &cell, gem, hole] { pick(cell, gem, hole); });
    });
}

void SmPopupWin::showGem(Node& cell, int gem) {
    UICommModule::put(cell.get("Icon"), UICommModule::createItemImg(gem));
    cell.get<Label>("GemName").setText(ItemM::getChinaName(gem));
    cell.get<Label>("GemName").setColor(ccs::legible(ItemM::getColorById(gem)));
    cell.get<Label>("GemValue").setText(fmt::format("+{}", ItemM::getDB(gem)["Param2"].integer()));
}

void SmPopupWin::pick(Node& cell, int gem, int hole) {
    const ListView& list = get<ListView>("ScrollView_Gem");
    for (int i = 0; i < list.count(); ++i) list.cell(i)->get("Check").setVisible(list.cell(i) == &cell);
    gem_ = gem;
    hole_ = hole;
    const ItemM::InlayCost cost = ItemM::getGemInlayCost(gem);
    get<Label>("Label_Num").setText(deed_ == Deed::Set ? cost.assemble : cost.disassemble);
}

void SmPopupWin::confirm() {
    if (deed_ == Deed::Set) GameGuideM::stepUpdate("SetGem");
    if (gem_ == 0) return UISystemTips::SystemTips(deed_ == Deed::Set ? "select_set_gem" : "select_unload_gem");
    screen_.setSlotIdx(hole_);
    NetController::sendMsg(msgid_P_INLAY_REQ, {{"Idx", equip_->idx}, {"HoleId", hole_}, {"GoodsID", gem_}});
}

// ---- the risk of a fusion

void SmPopupWin::askFusion(const UpDateProbabilityShow& fusion) {
    fusion_ = fusion;
    if (fusion.nProbability == 100) return fuse();
    get<Label>("Label_Dsc").setText(getTips("synthesis_tips_gem", {fusion.nProbability}));
    get<Label>("Label_Prompt ").setText(getTips("input_more_improve_probability"));
    show("Img_Probability");
}

bool SmPopupWin::canFuse() const {
    const Value::List& filled = fusion_.FmtIdxInfo.items();
    return !filled.empty() && screen_.data().held(filled.front()["ID"].integer()) >= static_cast<int>(filled.size());
}

void SmPopupWin::fuse() {
    Value request = Value::object({{"FmtIdxInfo", fusion_.FmtIdxInfo}});
    if (fusion_.DestID != 0)
        request.set("DestID", fusion_.DestID);
    else
        request.set("FlyFlag", 1);
    NetController::sendMsg(msgid_P_RECAST_REQ, request);
    closeWindow();
}
