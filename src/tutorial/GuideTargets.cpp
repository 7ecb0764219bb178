#include "tutorial/GuideTargets.h"

#include "engine/ListView.h"
#include "engine/PageView.h"
#include "formation/DMEmbattle.h"
#include "framework/SceneM.h"
#include "smithy/SmithyM.h"
#include "tower/TowerM.h"

using guideTargets::Target;

Node* guideTargets::find(std::string_view path) {
    const std::size_t slash = path.find('/');
    Node* node = SceneM::getCCSUI(path.substr(0, slash));
    for (std::size_t at = slash; node && at != std::string_view::npos;) {
        const std::size_t next = path.find('/', at + 1);
        node = node->find(path.substr(at + 1, next == std::string_view::npos ? next : next - at - 1));
        at = next;
    }
    return node;
}

Target guideTargets::widget(const char* path) {
    return [path] { return find(path); };
}

Target guideTargets::cellOf(const char* list, std::function<bool(const Node&)> fits) {
    return [list, fits = std::move(fits)]() -> Node* {
        const auto* view = dynamic_cast<ListView*>(find(list));
        for (int i = 0; view && i < view->count(); ++i)
            if (Node* cell = view->cell(i); cell && cell->visible() && fits(*cell)) return cell;
        return nullptr;
    };
}

Node* guideTargets::heroOnBench() {
    if (static_cast<int>(DMEmbattle::countPlaceWithShow().size()) >= DMEmbattle::kMostHeroes) return nullptr;
    return cellOf("UIEmbSelection/EmbSelBar", [](const Node& cell) { return !cell.get("Chosen").visible(); })();
}

Target guideTargets::placeToDrag(bool front) {
    return [front]() -> Node* {
        constexpr int kRow = 3;
        for (const int place : {2, 3, 1})
            if (DMEmbattle::getHeroByPos(place) && !DMEmbattle::getHeroByPos(place + kRow))
                return find(fmt::format("UIEmbattle/placeCellPanel{}", front ? place : place + kRow));
        return nullptr;
    };
}

Node* guideTargets::pieceForGem() {
    const auto& place = SmithyM::gemPlace();
    return place ? find(fmt::format("uiSmithy/SmBagSlot{}", place->position)) : nullptr;
}

Node* guideTargets::holeForGem() {
    const auto& place = SmithyM::gemPlace();
    return place ? find(fmt::format("uiSmithy/SmInlResBack{}", place->hole)) : nullptr;
}

Node* guideTargets::nextStronghold() {
    const auto* map = dynamic_cast<PageView*>(find("UIStrongholdMap/MapPageView"));
    const Node* page = map && map->pages() > 0 ? map->page(map->current()) : nullptr;
    if (page)
        for (const auto& place : page->children())
            if (Node* light = place->find("IconLight"); light && light->visible()) return place->find("ShBtn");
    return nullptr;
}

Node* guideTargets::fightButton() {
    for (const char* button : {"UIShContent/GoToBtn2", "uiArena/Button_Enter"})
        if (Node* found = find(button)) return found;
    return find("UITower/Button_Fight");
}

Node* guideTargets::towerFloor() {
    return find(fmt::format("UITower/floor{}/Press", TowerM::getCurFloor()));
}

Node* guideTargets::matchButton() {
    Node* refresh = find("UIYGod/Button_Refresh");
    return refresh && refresh->visible() ? refresh : find("UIYGod/Button_Match");
}
