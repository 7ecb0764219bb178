#include "formation/EmbSelectionBar.h"

#include "engine/Label.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "menu/GameGuideM.h"
#include "uikit/UICommModule.h"

namespace {

constexpr int kTank = 1, kSupport = 3;  // the first and the last career
constexpr Vec2 kStamp{99, 106};         // over the head of a hero who fell

}  // namespace

void EmbSelectionBar::onEnter() {
    tabs_.connect(*this, {"AllBtn", "TankBtn", "AttackBtn", "AssistBtn"}, [this](int tab) { screening(tab); });
    tabs_.choose(0);
    listen<GuideEnded>([this] { heroListTouchEnabled(true); });
    const Ref<EmbSelectionBar> open = *this;
    GameGuideM::stepUpdate("Bench", {.startFunc = [open](int heroId) -> std::optional<Vec2> {
                               if (!open) return {};
                               open->heroListTouchEnabled(false);
                               return heroId == 0 ? std::optional<Vec2>() : open->getHeroPosValue();
                           }});
}

void EmbSelectionBar::screening(int tab) {
    shown_.clear();
    for (const EmbHeroRecord& hero : DMEmbattle::getHeroData())
        if (tab == 0 ? hero.careerId >= kTank && hero.careerId <= kSupport : hero.careerId == tab)
            shown_.push_back(&hero);
    auto& list = get<ListView>("EmbSelBar");
    list.fill(shown_, [this](Node& cell, const EmbHeroRecord* hero) { showHero(cell, *hero); });
    list.setOffset({});
}

void EmbSelectionBar::showHero(Node& cell, const EmbHeroRecord& hero) {
    cell.setName(fmt::format("Hero{}", hero.id));
    Node* head = UICommModule::put(cell.get("Head"),
                                   UICommModule::createHeroHeadImg({hero.id, hero.color, hero.star, hero.level}));
    cell.get("Chosen").setVisible(hero.fights());
    if (hero.isDeath) {
        head->setGrey(true);
        cell.attach(ccs::imageText(res::common("comm_selDeath_cn"))).setPosition(kStamp);
        return;
    }
    onTap(cell, [this, id = hero.id] { tapped_(id); });
}

int EmbSelectionBar::find(const std::function<bool(const EmbHeroRecord&)>& wanted) const {
    const auto found = std::ranges::find_if(shown_, [&](auto* hero) { return wanted(*hero); });
    return found == shown_.end() ? -1 : static_cast<int>(found - shown_.begin());
}

void EmbSelectionBar::upDateHero(int heroId) {
    const int index = find([heroId](auto& hero) { return hero.id == heroId; });
    Node* cell = index < 0 ? nullptr : get<ListView>("EmbSelBar").cell(index);
    if (cell) showHero(*cell, *shown_[static_cast<std::size_t>(index)]);
}

void EmbSelectionBar::heroListTouchEnabled(bool enabled) {
    get<ListView>("EmbSelBar").setTouchable(enabled);
}

std::optional<Vec2> EmbSelectionBar::getHeroPosValue() {
    auto& list = get<ListView>("EmbSelBar");
    Node* cell = list.cell(find([](auto& hero) { return hero.fomtIdx == 0; }));
    if (!cell) return {};
    list.show(*cell, 0);
    return cell->worldCenter();
}
