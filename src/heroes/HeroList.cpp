#include "heroes/HeroList.h"

#include "catalogue/HeroM.h"
#include "engine/Button.h"
#include "engine/Label.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "heroes/HeroSkills.h"
#include "heroes/HeroStars.h"
#include "heroes/UIRoleHelper.h"
#include "menu/GameGuideM.h"
#include "menu/MenuM.h"
#include "uikit/InfoPanels.h"

namespace {

/// The career tabs. The state of the screen keeps their numbers.
enum Tab { All = 1, Tanks, Damage, Support };
struct TabButton {
    Tab tab;
    const char* name;
};
constexpr TabButton kTabs[] = {{All, "Btn_All"}, {Tanks, "Btn_Def"}, {Damage, "Btn_Ack"}, {Support, "Btn_Ass"}};

constexpr float kOwnTitle = 50, kWaitingTitle = 55, kFoot = 45;  // heights of the rows that hold no heroes
constexpr float kTitleX = -2;
constexpr float kGuideHeight = 280;  // at which the tutorial shows a hero, from the lower edge of the list
constexpr Vec2 kFingertip{85, 110};  // on a cell

bool passes(int heroId, int tab) {
    return tab == All || HeroM::getCareerID(heroId) == tab - 1;
}

}  // namespace

void HeroList::onEnter() {
    for (const auto& [tab, name] : kTabs) onTap(name, [this, tab = tab] { onUpdateHeroType(tab); });
    listen<GuideEnded>([this] { heroListTouchEnabled(true); });
    listen<HeroCellOutdated>([this](const HeroCellOutdated& outdated) {
        if (Node* cell = cellOf(outdated.heroId)) showCell(*cell, outdated.heroId);
    });
    listen<GearOutdated>([this] {
        for (const DMRole::OwnHero& hero : DMRole::heroes())
            if (Node* cell = cellOf(hero.id)) UIRoleHelper::onUpdateOwnHeroEquipInfo(*cell, hero);
    });
}

void HeroList::createHeroList() {
    const Vec2 before = list().offset();  // the heroes come anew after a lost connection
    order_.clear();
    for (const DMRole::OwnHero& hero : DMRole::heroes()) order_.push_back(hero.id);
    for (const DMRole::WaitingHero& hero : DMRole::waiting()) order_.push_back(hero.id);
    onUpdateHeroType(screen_.lastState().nSelectHeroType);
    // The two titles and the foot take a row each.
    list().fill(static_cast<int>(order_.size()) + 3, [this](Node& cell, int index) { fill(cell, index); });
    if (before == Vec2{}) return;
    list().finishFilling();
    list().setOffset(before, true);
}

void HeroList::fill(Node& cell, int index) {
    const int own = static_cast<int>(DMRole::heroes().size()), all = static_cast<int>(order_.size());
    if (index == 0) return addTitle(cell, "comm_title_bg3", "str_haved_recruit", kOwnTitle);
    if (index == own + 1) return addTitle(cell, "comm_title_bg2", "str_didnot_recruit", kWaitingTitle);
    if (index == all + 2) {
        addTitle(cell, nullptr, nullptr, kFoot);
        getComponent<HeroSkills>(root())->sendMsgForOpenSkill();
        return;
    }
    const int heroId = order_[static_cast<std::size_t>(index <= own ? index - 1 : index - 2)];
    cell.setName("Hero" + std::to_string(heroId));
    cell.setTag(heroId);
    cell.setVisible(passes(heroId, tab_));
    onTap(cell, [this, heroId] { DMRole::getOwnHeroIdx(heroId) != 0 ? open(heroId) : openWaiting(heroId); });
    showCell(cell, heroId);
}

void HeroList::addTitle(Node& cell, const char* ribbon, const char* text, float height) {
    cell.removeChildren();
    cell.setName("ListTitle");
    cell.setSize(Size{list().size().width, height});
    if (!ribbon) return;
    Sprite& title = cell.add<Sprite>(res::common(ribbon));
    title.setAnchor(0, 0.5f);
    title.setPosition(kTitleX, height - kOwnTitle / 2);
    Label& words = title.add<Label>(getTips(text), ccs::outlined(18, Color{0xff, 0xf6, 0xd8}, 2));
    words.setAnchor(0, 0.5f);
    words.setPosition(38, title.size().height / 2 + 2);
    title.setSize(Size{words.size().width + 72, title.size().height});
}

void HeroList::showCell(Node& cell, int heroId) {
    if (const DMRole::OwnHero* hero = DMRole::getOwnHero(heroId))
        UIRoleHelper::onUpdateOneOwnHeroPanel(cell, *hero);
    else if (const DMRole::WaitingHero* waiting = DMRole::getWaitingHero(heroId))
        UIRoleHelper::onUpdateOtherOwnHeroItem(cell, *waiting);
}

Node* HeroList::cellOf(int heroId) {
    return list().inner().childByTag(heroId);
}

void HeroList::open(int heroId) {
    GameGuideM::stepUpdate(fmt::format("Hero{}", heroId));
    heroListTouchEnabled(true);
    screen_.clickHeroHandle(DMRole::getOwnHeroIdx(heroId));
}

void HeroList::openWaiting(int heroId) {
    GameGuideM::stepUpdate(fmt::format("Hero{}", heroId));
    heroListTouchEnabled(true);
    const DMRole::WaitingHero* hero = DMRole::getWaitingHero(heroId);
    if (!hero) return;
    if (hero->bFull) return getComponent<HeroStars>(root())->recruit(heroId);
    UICommModule::createHeroInfoPanel(screen_, *hero, ItemM::getSoulSources(heroId, hero->reply),
                                      [this] { screen_.leaveFor(MenuM::eMenu_DHero); });
}

void HeroList::onUpdateHeroType(int type) {
    screen_.state().nSelectHeroType = type;
    for (const auto& [tab, name] : kTabs) {
        const bool chosen = tab == type;
        Button& button = get<Button>(name);
        button.setPictures(res::common(chosen ? "comm_btn6" : "comm_btn5"));
        button.get("Img_Flag").setColor(chosen ? ccs::COLOR_WHITE : ccs::kQuiet);
        button.get<Label>("Text").setColor(chosen ? ccs::COLOR_WHITE : ccs::kQuiet);
    }
    onUpdateHeroList(type);
}

void HeroList::onUpdateHeroList(int type) {
    tab_ = type;
    for (const int heroId : order_)
        if (Node* cell = cellOf(heroId)) cell->setVisible(passes(heroId, type));
    list().setOffset({});
}

void HeroList::onInsertOwnHero(int heroId) {
    Node* cell = cellOf(heroId);
    if (!cell) return;
    showCell(*cell, heroId);
    list().moveCell(*cell, DMRole::getOwnHeroIdx(heroId));
    onUpdateHeroList(tab_);
}

void HeroList::onUpdateOneHeroFetter(int heroId) {
    const DMRole::OwnHero* hero = DMRole::getOwnHero(heroId);
    if (Node* cell = cellOf(heroId); cell && hero) UIRoleHelper::onUpdateOneHeroFetter(*cell, *hero);
}

std::optional<Vec2> HeroList::getHeroPosValue(int heroId) {
    list().finishFilling();
    Node* cell = cellOf(heroId);
    if (!cell) return {};
    const float below = list().inner().size().height - cell->box().center().y;
    const float offset = below - (list().size().height - kGuideHeight);
    list().setOffset({0, std::min(offset, list().largestOffset().y)}, true);
    return cell->get("Ground").toWorld(kFingertip);
}

void HeroList::heroListTouchEnabled(bool enabled) {
    list().setTouchable(enabled);
}
