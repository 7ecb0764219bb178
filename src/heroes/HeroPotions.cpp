#include "heroes/HeroPotions.h"

#include "catalogue/AttribM.h"
#include "catalogue/HeroM.h"
#include "catalogue/ItemM.h"
#include "dialogs/UISystemTips.h"
#include "effects/cae.h"
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/Progress.h"
#include "framework/Audio.h"
#include "framework/functions.h"
#include "heroes/DMRole.h"
#include "heroes/HeroAttributes.h"
#include "menu/GameGuideM.h"
#include "menu/TriggerGuideM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "network/ResumedEvent.h"
#include "player/PlayerM.h"
#include "player/RewardEntry.h"
#include "uikit/UICommModule.h"

#include <algorithm>

namespace {

using enum AttribM::Attrib;
constexpr std::array kPotions{20001, 20002, 20003};
constexpr int kGrowing[] = {Attack, HP, Pdefense, Mdefense, Speed};
constexpr double kRepeat = 0.2;  // seconds, while a button is held
constexpr float kRow = 28, kRowSize = 18;

}  // namespace

void HeroPotions::onEnter() {
    screen_.onControl("Btn_AddLevel", [this] {
        GameGuideM::stepUpdate("AddExperience");
        screen_.showUpLevelPanel(true);
    });
    onTap("Btn_UpCanel", [this] { screen_.showUpLevelPanel(false); });
    onTap("Btn_UpConfirm", [this] {
        GameGuideM::stepUpdate("DrinkPotions");
        confirm();
    });
    listen<LevelUpModeChanged>([this](const LevelUpModeChanged& mode) {
        release();
        potions_ = {};
        if (mode.on) onUpdatePanelUpExp();
    });
    listen<HeroShown>([this] {
        if (get("Panel_UpExp").visible()) onUpdatePanelUpExp();
    });
    on(msgid_P_USEEXP_ACK, [this](const Reply& reply) { trained(reply); });
    listen<ResumedEvent>([this](const ResumedEvent& resumed) {
        if (resumed.unanswered == msgid_P_USEEXP_REQ) potions_ = {};  // the server may have used them
    });
}

/// Begins a new plan. The potions that the player has chosen stay chosen, as far as they still fit.
void HeroPotions::onUpdatePanelUpExp() {
    const DMRole::OwnHero& hero = DMRole::chosen();
    plan_ = {hero.level, hero.exp, PlayerM::getPlayLevel()};
    for (std::size_t i = 0; i < potions_.size(); ++i) {
        const int id = kPotions[i], chosen = potions_[i].nUseNum;
        potions_[i] = {.id = id, .value = ItemM::getDB(id)["Value"].integer(), .nNum = DMRole::findItemFromItemBar(id)};
        Node& row = get("Potion" + std::to_string(i + 1));
        UICommModule::put(row.get("Icon"), UICommModule::createItemImg(id));
        row.get<Label>("Name").setText(ItemM::getChinaName(id));
        row.get<Label>("Exp").setText(fmt::format("EXP+{}", potions_[i].value));
        wire(row, "Btn_Add", i, Add);
        wire(row, "Btn_Sub", i, TakeBack);
        wire(row, "Btn_All", i, All);
        int taken = 0;
        while (taken < chosen && !plan_.add(potions_[i])) ++taken;
    }
    showPlan();
}

void HeroPotions::wire(Node& row, const char* button, std::size_t potion, Deed deed) {
    Node& node = row.get(button);
    if (node.tag() != 0) return;  // it is wired already
    node.setTag(1);
    node.onTouch(*this, [this, potion, deed](const Touch& touch) {
        if (touch.began()) return press(potion, deed);
        if (!pressed_ || (touch.moved() && touch.inside)) return;
        release();
        Audio::playSound("SFX_002");
        if (isAnyChosen()) GameGuideM::stepUpdate("Potion");
    });
}

void HeroPotions::press(std::size_t potion, Deed deed) {
    release();
    pressed_ = true;
    if (step(potion, deed))
        holding_ = every(kRepeat, [this, potion, deed] {
            if (!step(potion, deed)) holding_.end();
        });
}

void HeroPotions::release() {
    pressed_ = false;
    holding_.end();
}

bool HeroPotions::step(std::size_t potion, Deed deed) {
    LevelPlan::Potion& chosen = potions_[potion];
    if (deed == TakeBack) {
        if (!plan_.takeBack(chosen)) return false;
    } else {
        const LevelPlan::Refusal refusal = deed == Add ? plan_.add(chosen) : plan_.addAll(chosen);
        if (refusal.noneLeft) UISystemTips::SystemTips(punctuated(getTips("drug_unenough"), '!'));
        if (refusal.levelFull) UISystemTips::SystemTips(punctuated(getTips("level_arrive_max"), '!'));
        if (refusal) return false;
    }
    showPlan();
    return true;
}

bool HeroPotions::isAnyChosen() const {
    return std::ranges::any_of(potions_, [](auto& potion) { return potion.nUseNum > 0; });
}

/// The buttons that take a potion back and that use them are grey while none is chosen.
void HeroPotions::showPlan() {
    for (std::size_t i = 0; i < potions_.size(); ++i) {
        const LevelPlan::Potion& potion = potions_[i];
        Node& row = get("Potion" + std::to_string(i + 1));
        row.get<Label>("Count").setText(fmt::format("{}/{}", potion.nUseNum, potion.nUseNum + potion.nNum));
        row.get<Button>("Btn_Sub").setBright(potion.nUseNum > 0);
    }
    get<Button>("Btn_UpConfirm").setBright(isAnyChosen());
    const int needed = HeroM::getHeroNextLvExp(plan_.nLevel);
    const int missing = needed == 0 ? 0 : needed - plan_.nExp;
    get<Label>("Label_UpLevel").setText(fmt::format("LV{}", plan_.nLevel));
    get<Label>("Label_LBValueUpLevel").setText(needed == 0 ? "Max" : fmt::format("{}/{}", plan_.nExp, needed));
    get<Progress>("LB_UpLevel")
        .setPercent(needed == 0 ? 100 : 100 * static_cast<float>(plan_.nExp) / static_cast<float>(needed));
    get<Label>("Label_UpGainExp").setText(captioned(getTips("str_get_exp"), plan_.nAddExp));
    get<Label>("Label_UpMaxExp").setText(captioned(getTips("str_full_levExp"), missing));
    onUpdatePanelUpInfo2();
}

void HeroPotions::onUpdatePanelUpInfo2() {
    const DMRole::OwnHero& hero = DMRole::chosen();
    Node& place = get("SV_Attr");
    place.removeChildren();
    float y = place.size().height - kRow / 2;
    for (const int id : kGrowing) {
        const int gain = (plan_.nLevel - hero.level) * HeroM::getBasicGrowthValue(hero.id, id, hero.color);
        place.attach(attributeRow(hero, id, gain, kRowSize)).setPosition(0, y);
        y -= kRow;
    }
}

void HeroPotions::confirm() {
    Value used = Value::list();
    for (const LevelPlan::Potion& potion : potions_)
        if (potion.nUseNum > 0) used.push({{"ID", potion.id}, {"Num", potion.nUseNum}});
    if (used.empty()) return;
    NetController::sendMsg(msgid_P_USEEXP_REQ,
                           {{"KindID", DMRole::chosen().id}, {"GdsNum", used.size()}, {"GdsLst", used}});
}

void HeroPotions::trained(const Reply& reply) {
    TriggerGuideM::setOperationEnd(TriggerGuideM::tgTrainHero);
    DMRole::OwnHero& hero = DMRole::chosen();
    const Value& gained = reply["EncIf"];
    if (gained["ID"].integer() == RewardEntry::Experience && gained["Param3"].integer() != hero.level) {
        Audio::playSound("SFX_019");
        performWithDelay(
            [this, trained = hero.id] {
                if (DMRole::chosen().id != trained) return;
                cae::CreateUpLevel(
                    {.node = get("LevelUp"), .z = 1000, .speed = 0.4f, .scale = 1.5f, .upLevelScale = 1.5f});
            },
            kRepeat);
    }
    for (const Value& left : entriesOf(reply.data, "GdsLst", "Num"))
        DMRole::changeItemFromItemBar(left["ID"].integer(), left["Num"].integer());
    const int powerBefore = hero.power;
    DMRole::onUpdateHeroData(hero, reply["HeroInfo"]);
    release();
    potions_ = {};
    DMRole::showAgain(hero.power - powerBefore);
    NotificationCenter::postEvent(HeroCellOutdated{hero.id});
}
