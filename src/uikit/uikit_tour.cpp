#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "engine/Tour.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "localworld/People.h"
#include "player/EncourageM.h"
#include "tests/Playground.h"
#include "uikit/Confirmation.h"
#include "uikit/FriendDialog.h"
#include "uikit/InfoPanels.h"
#include "uikit/PopWinM.h"
#include "uikit/SystemOpenAni.h"
#include "uikit/UICommModule.h"
#include "uikit/UINoticeController.h"
#include "uikit/UIRPWinController.h"
#include "uikit/UIRefreshControl.h"
#include "uikit/UIRewardController.h"
#include "uikit/UITopPanel.h"

namespace {

/// An empty screen, on which parts of the kit are shown.
Behavior& openShelf() {
    Node& root = SceneM::curScene().add<ColorLayer>(Color{0x4a, 0x5f, 0x9e});
    root.setZ(600);
    return *addComponent<Behavior>(root);
}

Node& place(Behavior& shelf, float x, float y, float width, float height) {
    Node& made = shelf.root().add<Node>();
    made.setSize(Size{width, height});
    made.setPosition(x, y);
    return made;
}

void showIcons(Behavior& shelf) {
    using UICommModule::createImgByParams;
    const std::vector<RewardEntry> rows[] = {
        {{.kind = 1, .count = 2000},
         {.kind = 2, .count = 20},
         {.kind = 3, .count = 12},
         {.kind = 6, .count = 5},
         {.kind = 8, .count = 123456},
         {.kind = 20, .count = 80},
         {.kind = 21, .count = 7},
         {.kind = RewardEntry::Locked, .count = 31},
         {}},
        {{.kind = 4, .count = 1, .id = 901},
         {.kind = 4, .count = 2, .id = 1102},
         {.kind = 4, .count = 3, .id = 3101},
         {.kind = 4, .count = 4, .id = 4106},
         {.kind = 4, .count = 5, .id = 5102},
         {.kind = 17, .count = 10, .id = 1},
         {.kind = 17, .count = 12, .id = 7},
         {.kind = 18, .count = 1, .id = 7},
         {.kind = 19, .count = 1, .id = 8101}},
    };
    float y = 520;
    for (const auto& row : rows) {
        UICommModule::putRewards(shelf, place(shelf, 480, y, 900, 84), row);
        y -= 110;
    }
    int column = 0;
    for (const int id : {53101, 53102, 53103, 20001, 21001, 21401, 30001, 30102, 25001}) {
        auto icon = UICommModule::createItemImg(id);
        if (!icon) continue;
        icon->showName();
        UICommModule::put(place(shelf, 72 + 102 * static_cast<float>(column++), y, 84, 84), std::move(icon));
    }
    y -= 178;
    column = 0;
    for (const int id : {7, 1, 20, 33, 40}) {
        const HeroLook look{.id = id,
                            .color = 1 + column * 3,
                            .star = column + 1,
                            .level = 12 * column,
                            .placed = column % 2 == 0 ? std::optional(column == 0) : std::nullopt};
        UICommModule::put(place(shelf, 100 + 160 * static_cast<float>(column++), y, 148, 166),
                          UICommModule::createHeroHeadImg(look));
    }
    UICommModule::put(place(shelf, 880, y + 40, 70, 70), UICommModule::createEquipImg(1102, 3));
    UICommModule::put(place(shelf, 880, y - 40, 70, 70), UICommModule::createEquipImg(901, 5));
}

/// Shows everybody on a card: the heroes, and in further pictures those whom monsters look like. No hat may be cut off.
void showEverybody(Walk& walk) {
    constexpr int kColumns = 10, kRows = 4;
    std::vector<int> all;
    for (const Value& row : DB::getTable("heroprop")) all.push_back(row["ID"].integer());
    for (std::size_t first = 0; first < all.size(); first += kColumns * kRows) {
        Behavior& shelf = openShelf();
        for (std::size_t i = first; i < std::min(all.size(), first + kColumns * kRows); ++i) {
            const int number = static_cast<int>(i - first), column = number % kColumns, line = number / kColumns;
            UICommModule::put(
                place(shelf, 48 + 96 * static_cast<float>(column), 560 - 160 * static_cast<float>(line), 94, 150),
                UICommModule::createHeroHeadImg({.id = all[i], .color = 1 + number % 15, .star = 3, .level = 40}));
        }
        hand::wait(0.2);
        walk.picture("everybody");
        shelf.root().remove();
    }
}

/// Opens each box that tells what something is, and takes a picture of it.
void showTips(Walk& walk, Behavior& shelf) {
    using namespace UICommModule;
    Node& touched = place(shelf, 300, 250, 60, 60);
    touched.setName("Touched");
    const std::pair<const char*, std::function<void()>> boxes[] = {
        {"tip-goods", [&] { explain(shelf, touched, {.kind = 4, .id = 30102}, 126); }},
        {"tip-equipment", [&] { explain(shelf, touched, {.kind = 5102}, 2); }},
        {"tip-coins", [&] { explain(shelf, touched, {.kind = 1}, 20000); }},
        {"tip-price", [&] { explainPrice(shelf, touched, {.kind = 4, .id = 5102}); }},
        {"tip-hero", [&] { explainHero(shelf, touched, {.id = 33, .color = 9, .star = 4, .level = 41}); }},
        {"tip-boss", [&] { explainHero(shelf, touched, {.id = 20}, true); }},
    };
    for (const auto& [name, wire] : boxes) {
        wire();
        hand::tap("Touched");
        hand::wait(0.1);
        walk.picture(name);
        hand::tap(Vec2{940, 20});
    }
    touched.remove();
    for (const char* name : {"tip-skill", "tip-rune"}) {
        Node& held = place(shelf, 300, 250, 60, 60);
        std::string(name) == "tip-skill" ? explainSkill(shelf, held, 1201, 12, 1284)
                                         : explainRune(shelf, held, 8101, 12);
        touches::begin({300, 250});
        hand::wait(0.1);
        walk.picture(name);
        touches::end({300, 250});
        held.remove();
    }
}

}  // namespace

WALK(uikit) {
    Playground play({}, language);
    play.enterAsVeteran(40);
    Behavior& shelf = openShelf();
    UITopPanel::addTopPanel(shelf).title.setText(localworld::said(play.world, "铁匠铺", "Smithy"));
    showIcons(shelf);
    hand::wait(0.2);
    picture("icons");

    showTips(*this, shelf);
    shelf.root().remove();
    showEverybody(*this);
    for (const auto& [type, name] : {std::pair(PopWinM::BuyGold, "coins"), std::pair(PopWinM::BuyStrength, "stamina"),
                                     std::pair(PopWinM::BuyGem, "diamonds")}) {
        PopWinM::open(type);
        hand::wait(1);
        picture(name);
    }
    PopWinM::open(PopWinM::BuyGold, {.info = getTips("gold_not_enough_to") + getTips("refresh")});
    hand::wait(0.5);
    picture("shortage");
    hand::tap("GoToBtn");
    hand::wait(0.6);
    picture("bought");

    hand::wait(4);
    Owner asks;
    const HeroEquip worn{.id = 4106, .idx = 1, .level = 12, .color = 4, .gems = {}};
    for (int state = UICommModule::Worn; state <= UICommModule::Missing; ++state) {
        UICommModule::createOwnEquipInfoPanel(
            asks, {.piece = worn, .state = UICommModule::EquipSlotState(state), .owned = 2, .chips = 35},
            [](UICommModule::EquipAnswer) {});
        hand::wait(0.3);
        if (state == UICommModule::Worn) hand::tap("Btn_Gain");
        hand::wait(0.4);
        picture(fmt::format("equipment-{}", state));
        hand::tap("Btn_Close");
    }
    UICommModule::createItemInfoPanel(21001, 126);
    hand::wait(0.3);
    hand::tap("Btn_Gain");
    hand::wait(0.4);
    picture("goods");
    hand::tap("Btn_Close");
    UICommModule::createItemInfoPanel(23001, 0, false);
    hand::wait(0.3);
    picture("goods-alone");
    hand::tap("Btn_Close");
    const HeroRecord hero{.id = 33, .level = 30, .color = 5, .star = 2, .soulNum = 21};
    UICommModule::createHeroUpStarInfoPanel(asks, hero, [] {});
    hand::wait(0.3);
    hand::tap("Btn_Gain");
    hand::wait(0.4);
    picture("hero");
    hand::tap("Btn_Close");

    Confirmation(asks, getTips("str_sure_delete_fri") + "?", [] {});
    hand::wait(0.1);
    picture("confirmation");
    hand::tap("Button_Cancel");
    SystemPrompt(getTips("max_soul_other"));
    hand::wait(0.1);
    picture("prompt");
    hand::tap("Button_Confirm");
    SceneM::open<UIRefreshControl>(getTips("refreshnowneed") + "50", 2, [] {});
    hand::wait(0.1);
    picture("refresh");
    hand::tap("Button_cancel");
    UICommModule::setKnownPlayers([](const std::string&) {
        return PlayerCard{.name = "Moth & Lantern", .level = 42, .vip = 12, .power = 128450, .rank = 17, .captain = 33};
    });
    Behavior& friends = openShelf();
    UICommModule::createFriendDialog(friends, "5", [](bool) {});
    hand::wait(0.1);
    picture("friend");
    friends.root().remove();

    EncourageM::createEncourage(
        *Value::parse(R"([{"ID":1,"Param1":2000},{"ID":2,"Param1":20},{"ID":3,"Param1":12,"CurValue":90},
                          {"ID":8,"Param1":350,"CurValue":10},{"ID":4,"Param1":10,"Param2":21401},
                          {"ID":4,"Param1":1,"Param2":5102},{"ID":4,"Param1":5,"Param2":20001}])"));
    SceneM::open<UIRPWinController>();
    hand::wait(1.5);
    picture("reward");
    hand::tap("PopUpWin");
    EncourageM::createEncourage(*Value::parse(R"([{"ID":1,"Param1":2000}])"));
    SceneM::open<UIRPWinController>();
    hand::wait(1);
    picture("reward-coins");
    hand::tap("PopUpWin");
    SceneM::open<UIRewardController>(
        Value::object({{"EncCoin", 2000}, {"EncGold", 10}, {"NextCoin", 3000}, {"NextGold", 15}}));
    hand::wait(0.5);
    picture("log-in-reward");
    SceneM::close<UIRewardController>();

    UICommModule::createItemSellPanel(asks, 21401, [] {});
    hand::wait(0.1);
    picture("sell");
    hand::tap("Btn_Close");
    UICommModule::createBoxInfoPanel(30001);
    hand::tap("Btn_Info");
    hand::wait(0.4);
    picture("box");
    hand::tap("Btn_Close");
    for (int type = 1; type <= 5; ++type) {
        UICommModule::createHeroPopPanel(asks, {{"PopType", type}, {"SrcHeroID", 33}, {"HeroSoulNum", 10}}, [] {});
        hand::wait(0.1);
        if (type <= 3) picture(fmt::format("gained-{}", type));
        hand::tap("Btn_OK");
    }

    const auto said = [&play](const char* chinese, const char* english) {
        return localworld::said(play.world, chinese, english);
    };
    UICommModule::createSystemOpenAni(
        {.str = said("荣,誉,图,腾,开,启,！", "The ,Totem ,Tower ,is ,open!"), .buildName = "Tower", .func = [] {}});
    hand::wait(0.5);
    picture("opened-begins");
    hand::wait(2.9);
    picture("opened");
    UISystemTips::SystemDlg("gold_not_enough");
    hand::wait(0.5);
    picture("opened-notice");
    hand::tap("SystemDlg/OkBtn");
    hand::tap(Vec2{480, 100});
    UICommModule::createSystemOpenAni({.str = getTips("英,雄,契,约,开,启,!"), .hero = "ember_squire", .func = [] {}});
    hand::wait(4.5);
    picture("opened-hero");
    hand::tap(Vec2{480, 100});

    Value::List news{
        {{"t", said("铁匠回来了", "The smith is back")}, {"r", 255}, {"g", 230}, {"b", 160}, {"s", 24}, {"c", 1}}};
    const std::string words =
        said("他去看了大海，还带回一座新铁砧。每位英雄都可以用它强化一件装备。",
             "He has seen the sea, and brings a new anvil. Every hero may strengthen one piece with it.");
    for (int line = 0; line < 7; ++line) news.push_back({{"t", words}, {"r", 74}, {"g", 47}, {"b", 22}, {"s", 18}});
    SceneM::open<UINoticeController>(Value::object({{"repairMessage", Value(news).json()}}));
    hand::wait(0.1);
    picture("news");
}
