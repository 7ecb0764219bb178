#include "tutorial/DMGameGuide.h"

#include "engine/Node.h"
#include "framework/SceneM.h"
#include "menu/GameGuideM.h"
#include "menu/TriggerGuideM.h"
#include "tutorial/GuideTargets.h"

#include <algorithm>

namespace {

using namespace guideTargets;
using enum GameGuideM::Step;
using TriggerGuideM::CallHero, TriggerGuideM::tgAdvancedHero, TriggerGuideM::tgEmbattle1, TriggerGuideM::tgTrainHero,
    TriggerGuideM::UpStar;

constexpr int kFirstHero = 7, kRecruit = 37;
constexpr Vec2 kPointedAt{1.75f, 1.75f};  // of the bright place round a building that the player shall touch
constexpr Vec2 kWhole{2.15f, 2.15f};      // of the one round a building that is only spoken of
constexpr Vec2 kBigMiddle{480, 415};      // of the hero on his screen

bool isForSale(const Node& goods) {
    return goods.touchable();
}

/// The buttons above the city lie near the highest buildings, so the place that lets touches through is smaller.
StateParam building(const char* name, Vec2 scale = kPointedAt) {
    return {.target = [name] { return SceneM::curScene().find(name); },
            .building = true,
            .Scale = scale,
            .TouchSize = Vec2{1.4f, 1.4f},
            .targetDistance = 138};
}

StateParam at(const char* path, float distance = 45) {
    return {.target = widget(path), .targetDistance = distance};
}

StateParam heroCard(int hero) {
    return {
        .target = [hero] { return find(fmt::format("UIRole/Hero{}", hero)); }, .targetDistance = 80, .HeroID = hero};
}

/// An entry of the open menu, with its name. The next ones stand so near that a touch has to hit the picture.
StateParam menuEntry(const char* path) {
    return {.target = widget(path), .Scale = Vec2{0.95f, 0.95f}, .TouchSize = Vec2{0.45f, 0.45f}, .targetDistance = 84};
}

const StateParam kMenu{.target = widget("UIMainMenu/ImageView_Menu"), .Scale = Vec2{0.9f, 0.6f}};
const StateParam kFormation = menuEntry("UIMainMenu/Embattle"), kHeroes = menuEntry("UIMainMenu/Role");
const StateParam kDrag{.target = placeToDrag(true),
                       .target2 = placeToDrag(false),
                       .Scale = Vec2{1.25f, 1.25f},
                       .TouchSize = Vec2{0.8f, 0.8f}};
const StateParam kOnBench{
    .target = heroOnBench, .Scale = Vec2{1.25f, 1.4f}, .targetDistance = 80, .HeroID = kFirstHero};
const StateParam kButtons{.showBtns = true};

StateParam back(const char* screen) {
    return {.target = [screen] { return find(std::string(screen) + "/BackBtn"); }, .Scale = Vec2{0.45f, 0.52f}};
}

/// Where nothing can be touched while a line is read.
StateParam bright(Vec2 middle, Vec2 scale) {
    return {.ArrowPos = middle, .Scale = scale};
}

/// For what is said of a hero who has just been celebrated on his screen.
const StateParam kCelebrated{.ArrowPos = kBigMiddle, .Scale = Vec2{3, 3}, .afterCelebration = true};

/// For what is said of a hero who has just arrived. His card shines in the list.
StateParam arrived(int hero) {
    StateParam param = heroCard(hero);
    param.Scale = Vec2{1.5f, 1.75f};
    param.afterCelebration = true;
    return param;
}

/// The windows in which a guide leads, and those of its hints that show a place, by their numbers.
struct Places {
    std::vector<const char*> windows;
    std::map<int, StateParam> hints;
};

const std::map<int, Places>& places() {
    static const std::vector<const char*> altar{"UIDrawHero"}, formation{"UIEmbattle", "UIEmbSelection"},
        map{"UIStrongholdMap", "UIShContent"}, heroes{"UIRole"}, smithy{"uiSmithy"}, arena{"uiArena"},
        shop{"UIShopTab"}, runes{"UIRuneTree", "UIRune"}, soulTree{"UIYGod"}, tower{"UITower"}, none;
    static const std::map<int, Places> all = {
        {DrawHeroA, {altar, {{2, building("DrawHero")}, {3, at("UIDrawHero/Btn_One1", 80)}}}},
        {DrawHeroB,
         {altar,
          {{2, building("DrawHero")}, {3, at("UIDrawHero/Btn_One2", 80)}, {6, back("UIDrawHero")}}}},
        {Embattle,
         {formation,
          {{2, kMenu},
           {3, kFormation},
           {4, at("UIEmbattle/SeleBtn")},
           {5, kOnBench},
           {6, kOnBench},
           {7, back("UIEmbSelection")},
           {8, kDrag},
           {9, kDrag},
           {10, back("UIEmbattle")}}}},
        {Trip,
         {map,
          {{2, building("Trip")},
           {4, {.target = nextStronghold, .targetDistance = 80}},
           {5, at("UIShContent/GoToBtn2")},
           {7, {.ClearUp = true}}}}},
        {WearEqu,
         {heroes,
          {{2, kMenu},
           {3, kHeroes},
           {4, heroCard(kFirstHero)},
           {5, at("UIRole/EquipSlot2")},
           {6, at("uiEquipInfoPanel/Btn_Go", 80)},
           {7, at("UIRole/Btn_Back")},
           {9, back("UIRole")}}}},
        {Intensify,
         {smithy,
          {{1, building("Smithy", kWhole)},
           {2, building("Smithy")},
           {3, at("uiSmithy/SmBagSlot2")},
           {4, at("uiSmithy/BtnIntensify", 60)},
           {5, bright({574, 392}, {4.2f, 3.1f})},
           {6, back("uiSmithy")}}}},
        {Elite,
         {map,
          {{2, building("Trip")},
           {3, at("UIStrongholdMap/FunctionBtn2")},
           {4, {.target = nextStronghold}},
           {6, at("UIShContent/GoToBtn2")}}}},
        {Stadium,
         {arena,
          {{1, building("Stadium", kWhole)},
           {2, building("Stadium")},
           {3, at("uiArena/Button_Fight", 40)},
           {4, at("uiArena/Button_Enter", 40)}}}},
        {Skill,
         {heroes,
          {{2, kMenu},
           {3, kHeroes},
           {4, heroCard(kFirstHero)},
           {5, at("UIRole/Btn_Skill")},
           {6, at("UIRole/Btn_SkillUp")}}}},
        {Shop,
         {shop,
          {{1, building("Shop", kWhole)},
           {2, building("Shop")},
           {3, bright({563, 333}, {6.3f, 3.3f})},
           {4, at("UIShopTab/ShopMysteriousBar/shopSwitchBtn")},
           {6, at("UIShopTab/Button_gem")},
           {7, {.target = cellOf("UIShopTab/ScrollView_prop", isForSale), .targetDistance = 60}},
           {8, at("UIItemBuyPanel/MaxBtn")},
           {9, at("UIItemBuyPanel/Btn_OK")},
           {10, back("UIShopTab")}}}},
        {RuneA,
         {runes,
          {{1, building("Rune", kWhole)},
           {2, building("Rune")},
           {3, bright({57, 374}, {0.95f, 3.2f})},
           {4, at("UIRuneTree/runeUpLvBtn")},
           {5, at("UIPWRune/confirmBtn")}}}},
        {RuneB,
         {runes,
          {{1, building("Rune", kWhole)},
           {2, building("Rune")},
           {3, at("UIRuneTree/runeConfigBtn")},
           {4, {.target = cellOf("UIRune/runeScrollView"), .targetDistance = 90}},
           {6, back("UIRune")}}}},
        {Soul,
         {soulTree,
          {{2, building("Soul")},
           {3, {.target = matchButton}},
           {4, {.target = widget("UIYGod/Heart"), .Scale = Vec2{0.9f, 0.9f}}},
           {5, bright({676, 349}, {1.5f, 0.5f})}}}},
        {Tower,
         {tower,
          {{1, building("Tower", kWhole)},
           {2, building("Tower")},
           {4, {.target = towerFloor}},
           {5, at("UITower/Button_Fight")}}}},
        {Fuse,
         {smithy,
          {{2, building("Smithy")},
           {3, at("uiSmithy/FuseBtn")},
           {4, {.target = cellOf("uiSmithy/SV_ItemBar"), .targetDistance = 60}},
           {5, {.target = cellOf("uiSmithy/SV_ItemBar1")}},
           {6, at("uiSmithy/FuseConfirmBtn", 60)},
           {7, bright({562, 226}, {4.4f, 3.5f})}}}},
        {Inlay,
         {smithy,
          {{2, building("Smithy")},
           {3, at("uiSmithy/InlayBtn")},
           {4, {.target = pieceForGem, .targetDistance = 45}},
           {5, {.target = holeForGem, .targetDistance = 45}},
           {6, {.target = cellOf("uiSmithy/ScrollView_Gem")}},
           {7, at("uiSmithy/ConfirmBtn", 60)},
           {8, bright({574, 360}, {4.4f, 2.6f})},
           {9, back("uiSmithy")}}}},
        {Epic,
         {map,
          {{2, building("Trip")},
           {3, at("UIStrongholdMap/FunctionBtn3")},
           {4, {.target = nextStronghold}},
           {5, at("UIShContent/GoToBtn2")}}}},
        {tgAdvancedHero,
         {heroes,
          {{2, kMenu}, {3, kHeroes}, {4, heroCard(kFirstHero)}, {5, at("UIRole/Btn_Advance")}, {6, kCelebrated}}}},
        {CallHero, {heroes, {{2, kMenu}, {3, kHeroes}, {4, heroCard(kRecruit)}, {5, arrived(kRecruit)}}}},
        {tgEmbattle1,
         {formation,
          {{2, kMenu}, {3, kFormation}, {4, at("UIEmbattle/SeleBtn")}, {5, kOnBench}, {6, back("UIEmbSelection")}}}},
        {tgTrainHero,
         {heroes,
          {{2, kMenu},
           {3, kHeroes},
           {4, heroCard(kRecruit)},
           {5, at("UIRole/Btn_AddLevel")},
           {6, at("UIRole/Potion1/Btn_Add")},
           {7, at("UIRole/Btn_UpConfirm")},
           {9, at("UIRole/Btn_Back")}}}},
        {UpStar,
         {heroes,
          {{2, kMenu}, {3, kHeroes}, {4, heroCard(kFirstHero)}, {5, at("UIRole/Btn_AddStar")}, {6, kCelebrated}}}},
        {TriggerGuideM::tgWearEquip, {none, {{1, kButtons}}}},
        {TriggerGuideM::tgIntensifyEquip, {none, {{1, kButtons}}}},
        {TriggerGuideM::tgEmbattle2, {none, {{1, kButtons}}}},
        {TriggerGuideM::tgCallHero2, {none, {{1, kButtons}}}}};
    return all;
}

}  // namespace

StateParam DMGameGuide::selectStepsProcessing(const Guide& guide, int idx) {
    const auto known = places().find(guide.Step);
    if (known == places().end()) return {};
    const auto place = known->second.hints.find(idx);
    return place == known->second.hints.end() ? StateParam() : place->second;
}

bool DMGameGuide::isInside(const Guide& guide) {
    const auto known = places().find(guide.Step);
    return known != places().end() && std::any_of(known->second.windows.begin(), known->second.windows.end(),
                                                  [](const char* name) { return SceneM::isOpen(name); });
}
