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

StateParam back(const char* screen) {
    return {.target = [screen] { return find(std::string(screen) + "/BackBtn"); }, .Scale = Vec2{0.45f, 0.52f}};
}

/// Where nothing can be touched while a line is read.
StateParam bright(Vec2 middle, Vec2 scale) {
    return {.ArrowPos = middle, .Scale = scale};
}

/// For what is said of a hero who has just arrived. His card shines in the list.
StateParam arrived(int hero) {
    StateParam param = heroCard(hero);
    param.Scale = Vec2{1.5f, 1.75f};
    param.afterCelebration = true;
    return param;
}

/// Where the hints point, by their names.
const std::map<std::string_view, StateParam>& places() {
    static const std::map<std::string_view, StateParam> all = {
        // the city
        {"Menu", {.target = widget("UIMainMenu/ImageView_Menu"), .Scale = Vec2{0.9f, 0.6f}}},
        {"Formation", menuEntry("UIMainMenu/Embattle")},
        {"Heroes", menuEntry("UIMainMenu/Role")},
        {"Altar", building("DrawHero")},
        {"Campaign", building("Trip")},
        {"Smithy", building("Smithy")},
        {"Arena", building("Stadium")},
        {"Shop", building("Shop")},
        {"Sanctuary", building("Rune")},
        {"SoulTree", building("Soul")},
        {"Tower", building("Tower")},
        {"AboutSmithy", building("Smithy", kWhole)},
        {"AboutArena", building("Stadium", kWhole)},
        {"AboutShop", building("Shop", kWhole)},
        {"AboutSanctuary", building("Rune", kWhole)},
        {"AboutTower", building("Tower", kWhole)},
        // the altar
        {"CoinDraw", at("UIDrawHero/Btn_One1", 80)},
        {"DiamondDraw", at("UIDrawHero/Btn_One2", 80)},
        {"LeaveAltar", back("UIDrawHero")},
        // the formation
        {"Bench", at("UIEmbattle/SeleBtn")},
        {"BenchHero", {.target = heroOnBench, .Scale = Vec2{1.25f, 1.4f}, .targetDistance = 80, .HeroID = kFirstHero}},
        {"LeaveBench", back("UIEmbSelection")},
        {"MoveHero",
         {.target = placeToDrag(true),
          .target2 = placeToDrag(false),
          .Scale = Vec2{1.25f, 1.25f},
          .TouchSize = Vec2{0.8f, 0.8f}}},
        {"LeaveFormation", back("UIEmbattle")},
        // fights
        {"EliteTab", at("UIStrongholdMap/FunctionBtn2")},
        {"EpicTab", at("UIStrongholdMap/FunctionBtn3")},
        {"Stronghold", {.target = nextStronghold, .targetDistance = 80}},
        {"Rival", at("uiArena/Button_Fight", 40)},
        {"TowerFloor", {.target = towerFloor}},
        {"Fight", {.target = fightButton}},
        {"EndInCity", {.ClearUp = true}},
        // the heroes
        {"Hero7", heroCard(kFirstHero)},
        {"Hero37", heroCard(kRecruit)},
        {"WeaponSlot", at("UIRole/EquipSlot2")},
        {"WearWeapon", at("uiEquipInfoPanel/Btn_Go", 80)},
        {"SkillTab", at("UIRole/Btn_Skill")},
        {"SkillUp", at("UIRole/Btn_SkillUp")},
        {"Advance", at("UIRole/Btn_Advance")},
        {"AddStar", at("UIRole/Btn_AddStar")},
        {"AboutGrowth", {.ArrowPos = kBigMiddle, .Scale = Vec2{3, 3}, .afterCelebration = true}},
        {"AboutRecruit", arrived(kRecruit)},
        {"AddExperience", at("UIRole/Btn_AddLevel")},
        {"Potion", at("UIRole/Potion1/Btn_Add")},
        {"DrinkPotions", at("UIRole/Btn_UpConfirm")},
        {"LeaveHero", at("UIRole/Btn_Back")},
        {"LeaveHeroes", back("UIRole")},
        // the smithy
        {"SmithyWeapon", at("uiSmithy/SmBagSlot2")},
        {"Strengthen", at("uiSmithy/BtnIntensify", 60)},
        {"AboutStrength", {.ArrowPos = Vec2{574, 392}, .Scale = Vec2{4.2f, 3.1f}, .afterCelebration = true}},
        {"FuseTab", at("uiSmithy/FuseBtn")},
        {"PowderType", {.target = cellOf("uiSmithy/SV_ItemBar"), .targetDistance = 60}},
        {"Powder", {.target = cellOf("uiSmithy/SV_ItemBar1")}},
        {"Fuse", at("uiSmithy/FuseConfirmBtn", 60)},
        {"AboutFusing", bright({562, 226}, {4.4f, 3.5f})},
        {"InlayTab", at("uiSmithy/InlayBtn")},
        {"PieceForGem", {.target = pieceForGem}},
        {"GemHole", {.target = holeForGem}},
        {"Gem", {.target = cellOf("uiSmithy/ScrollView_Gem")}},
        {"SetGem", at("uiSmithy/ConfirmBtn", 60)},
        {"AboutHoles", bright({574, 360}, {4.4f, 2.6f})},
        {"LeaveSmithy", back("uiSmithy")},
        // the shops
        {"AboutGoods", bright({563, 333}, {6.3f, 3.3f})},
        {"OtherShop", at("UIShopTab/ShopMysteriousBar/shopSwitchBtn")},
        {"GemShelf", at("UIShopTab/Button_gem")},
        {"Ware", {.target = cellOf("UIShopTab/ScrollView_prop", isForSale), .targetDistance = 60}},
        {"MaxAmount", at("UIItemBuyPanel/MaxBtn")},
        {"Buy", at("UIItemBuyPanel/Btn_OK")},
        {"LeaveShop", back("UIShopTab")},
        // the runes
        {"AboutTrees", bright({57, 374}, {0.95f, 3.2f})},
        {"GrowRune", at("UIRuneTree/runeUpLvBtn")},
        {"AboutPrice", bright({285, 205}, {2.75f, 0.44f})},
        {"ConfirmRune", at("UIPWRune/confirmBtn")},
        {"RuneLoadout", at("UIRuneTree/runeConfigBtn")},
        {"ChooseRune", {.target = cellOf("UIRune/runeScrollView"), .targetDistance = 90}},
        {"LeaveRunes", back("UIRune")},
        // the Soul Tree
        {"OtherFoes", {.target = matchButton}},
        {"AboutHeart", {.target = widget("UIYGod/Heart"), .Scale = Vec2{0.9f, 0.9f}}},
        {"AboutTrait", bright({676, 349}, {1.5f, 0.5f})},
        // what the player may refuse
        {"Offer", {.showBtns = true}}};
    return all;
}

/// The windows of a feature, and the guides that lead there.
struct Feature {
    std::vector<const char*> windows;
    std::vector<int> guides;
};

const std::vector<Feature>& features() {
    static const std::vector<Feature> all = {
        {{"UIDrawHero"}, {DrawHeroA, DrawHeroB}},
        {{"UIEmbattle", "UIEmbSelection"}, {Embattle, tgEmbattle1}},
        {{"UIStrongholdMap", "UIShContent"}, {Trip, Elite, Epic}},
        {{"UIRole"}, {WearEqu, Skill, tgAdvancedHero, CallHero, tgTrainHero, UpStar}},
        {{"uiSmithy"}, {Intensify, Fuse, Inlay}},
        {{"uiArena"}, {Stadium}},
        {{"UIShopTab"}, {Shop}},
        {{"UIRuneTree", "UIRune"}, {RuneA, RuneB}},
        {{"UIYGod"}, {Soul}},
        {{"UITower"}, {Tower}}};
    return all;
}

}  // namespace

StateParam DMGameGuide::selectStepsProcessing(const Guide& guide, int idx) {
    if (idx < 1) return {};
    const auto place = places().find(guide.FlagLst[static_cast<std::size_t>(idx - 1)].Name);
    return place == places().end() ? StateParam() : place->second;
}

bool DMGameGuide::isInside(const Guide& guide) {
    return std::ranges::any_of(features(), [&guide](const Feature& feature) {
        return std::ranges::count(feature.guides, guide.Step) > 0 &&
               std::ranges::any_of(feature.windows, [](const char* name) { return SceneM::isOpen(name); });
    });
}
