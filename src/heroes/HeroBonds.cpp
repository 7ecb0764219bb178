#include "heroes/HeroBonds.h"

#include "catalogue/AttribM.h"
#include "catalogue/HeroM.h"
#include "engine/Label.h"
#include "framework/Audio.h"
#include "framework/functions.h"
#include "heroes/HeroList.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "uikit/UICommModule.h"

namespace {

constexpr float kHidden = -120, kOpen = 234;  // where the story stands
constexpr double kSlide = 0.5;                // seconds

std::string cardName(int number) {
    return "fetter_hero_" + std::to_string(number);
}

std::string written(const DMRole::FetterEntry& fetter, int star) {
    return fmt::format("+{}{}", fetter.valueAt(star), fetter.isRate ? "%" : "");
}

const HeroRecord* findPartner(int heroId) {
    if (const HeroRecord* own = DMRole::getOwnHero(heroId)) return own;
    return DMRole::getWaitingHero(heroId);
}

}  // namespace

void HeroBonds::onEnter() {
    get<Label>("fetter_title_label").setText(getTips("hero_fetter"));
    int heading = 0;
    for (const char* text : {"fetter_des", "attrite_add", "next_attrite_add", "up_condition"})
        get("itembg_" + std::to_string(++heading)).get<Label>("item_name").setText(getTips(text));
    screen_.onControl(
        "Btn_History", [this] { showFetters(); }, "");
    for (const char* place : {"Panle_fetter_right", "Stage"})
        onTap(
            place, [this] { closeStory(); }, "");
    listen<HeroShown>([this] { onUpdatePanelHeroHistory(); });
    listen<HeroPageLeft>([this] { hideStory(); });
    const ReplyHandler seen = [this](const Reply&) {
        getComponent<HeroList>(root())->onUpdateOneHeroFetter(DMRole::chosen().id);
    };
    on(msgid_P_FETTER_TIP_ACK, seen, seen);
}

void HeroBonds::showFetters() {
    screen_.showTab("Btn_History");
    get("Btn_History_bg").setVisible(false);
    DMRole::OwnHero& hero = DMRole::chosen();
    if (!std::exchange(hero.isHistoryShow, false)) return;
    NetController::sendMsg(msgid_P_FETTER_TIP_REQ, {{"HeroID", hero.id}});
}

/// While the page shows the same hero, an open story stays.
void HeroBonds::onUpdatePanelHeroHistory() {
    const int shown = DMRole::chosen().id;
    if (std::exchange(hero_, shown) != shown) hideStory();
    for (int number = 1; number <= DMRole::kBonds; ++number) showCard(number);
    if (showHistory_ != 0) showStory(showHistory_);
}

void HeroBonds::hideStory() {
    showHistory_ = 0;
    get("Panle_fetter_right").stopActions();
    get("Panle_fetter_right").setVisible(false);
}

void HeroBonds::showCard(int number) {
    const DMRole::FetterEntry fetter = DMRole::getHeroHistoryID(DMRole::chosen().id, number);
    const HeroRecord* partner = findPartner(fetter.FettersKindID);
    Node& card = get(cardName(number));
    card.setVisible(partner != nullptr);
    if (!partner) return;

    card.get("fetter_select_img").setVisible(number == showHistory_);
    UICommModule::put(card.get("Head"), UICommModule::createHeroHeadImg(
                                            {.id = partner->id, .color = partner->color, .star = partner->star}));
    card.get<Label>("relation_tx1").setText(getTips("fetter"));
    card.get<Label>("relation_tx2").setText(fetter.FetterName);
    const bool owned = DMRole::getOwnHeroIdx(partner->id) != 0;
    card.get("Head").setGrey(!owned);
    card.get("attribute_bg").setVisible(owned);
    card.get("Unowned").setVisible(!owned);
    card.get<Label>("fetter_unget").setText(getTips("unget"));
    card.get<Label>("attribute_tx1").setText(getTips("attribute"));
    card.get<Label>("attribute_tx2").setText(AttribM::getAttribDispName(fetter.FettersAttrFlag));
    card.get<Label>("attribute_tx3").setText(written(fetter, partner->star));
    onTap(card, [this, number] { showHeroHistoryDetail(number); });
}

bool HeroBonds::closeStory() {
    if (showHistory_ == 0) return false;
    Audio::playSound("SFX_003");
    showHeroHistoryDetail(showHistory_);
    return true;
}

void HeroBonds::historyDetailSelect(int number) {
    for (int card = 1; card <= DMRole::kBonds; ++card)
        get(cardName(card)).get("fetter_select_img").setVisible(card == number);
}

void HeroBonds::showHeroHistoryDetail(int number) {
    Node& story = get("Panle_fetter_right");
    story.stopActions();
    const int before = std::exchange(showHistory_, showHistory_ == number ? 0 : number);
    historyDetailSelect(showHistory_);
    showStory(number);
    story.setVisible(true);
    story.setX(before == 0 ? kHidden : kOpen);
    const float y = story.position().y;
    if (before == 0) story.run(moveTo(kSlide, {kOpen, y}));
    if (before == number) story.run(sequence({moveTo(kSlide, {kHidden, y}), hide(), place({kOpen, y})}));
}

void HeroBonds::showStory(int number) {
    const DMRole::FetterEntry fetter = DMRole::getHeroHistoryID(DMRole::chosen().id, number);
    const HeroRecord* partner = findPartner(fetter.FettersKindID);
    if (!partner) return;
    const bool owned = DMRole::getOwnHeroIdx(partner->id) != 0, top = owned && partner->star >= HeroM::kMostStars;
    const std::string attribute = AttribM::getAttribDispName(fetter.FettersAttrFlag);
    const std::string name = HeroM::getDispName(partner->id);

    get<Label>("Label_des").setText(fetter.Desc);
    get<Label>("Label_cur_value").setText(owned ? attribute : getTips("no_active"));
    get<Label>("cur_valueStr").setText(owned ? written(fetter, partner->star) : "");
    get<Label>("Label_next_value").setText(top ? getTips("arrive_max_level") : attribute);
    get<Label>("next_valueStr").setText(top ? "" : written(fetter, owned ? partner->star + 1 : 1));
    get<Label>("Label_condition")
        .setText(top     ? getTips("arrive_max_level")
                 : owned ? name + getTips("arrive_start", {partner->star + 1})
                         : name + getTips("when_active"));
}
