#include "base/Chance.h"
#include "db/DB.h"
#include "engine/Touch.h"
#include "heroes/DMRole.h"
#include "heroes/UIRoleController.h"
#include "localworld/Heroes.h"
#include "localworld/Lineups.h"
#include "menu/GameM.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>

namespace {

using ServerPlayer = localworld::Player;

/// A player whose heroes can all grow in every way.
void prepare(ServerPlayer& player) {
    localworld::makeVeteran(player, 30);
    player.set("SkillP", 2000);
    for (auto& [id, hero] : player.heroes) {
        hero.color = 1;
        hero.hasNewFetters = true;
        player.souls[id] = 150;
        for (int slot = 1; slot <= 6; ++slot) {
            localworld::Piece& piece = dress(player, hero, gearFor(hero, slot));
            piece.level = DB::getTable("equipprop")[piece.id]["StrengthenCeiling"].integer();
        }
    }
}

Value about(int level, int exp, int star, int color, std::size_t gear, int souls, int power) {
    return Value::list({level, exp, star, color, gear, souls, power});
}

/// The heroes as the screen knows them.
Value known() {
    Value::Entries heroes;
    for (const DMRole::OwnHero& hero : DMRole::heroes())
        heroes.emplace_back(std::to_string(hero.id), about(hero.level, hero.exp, hero.star, hero.color,
                                                           hero.equips.size(), hero.soulNum, hero.power));
    std::ranges::sort(heroes, {}, &Value::Entry::first);
    return {{"heroes", Value::object(heroes)}, {"coins", PlayerM::getCoin()}, {"power", PlayerM::getCurPower()}};
}

/// The heroes as they are.
Value real(const ServerPlayer& player) {
    Value::Entries heroes;
    for (const auto& [id, hero] : player.heroes)
        heroes.emplace_back(std::to_string(id),
                            about(hero.level, hero.exp, hero.star, hero.color, hero.gear.size(),
                                  localworld::countOf(player.souls, id), strengthOf(player, hero).power()));
    std::ranges::sort(heroes, {}, &Value::Entry::first);
    return {{"heroes", Value::object(heroes)}, {"coins", player["Coin"]}, {"power", powerOf(player)}};
}

/// Lets time pass in large steps.
void pass(double seconds) {
    for (double left = seconds; left > 0; left -= 0.1) stage::frame(0.1);
}

/// Taps where the widget is, whatever lies there, and often too often.
void poke(const std::string& name) {
    const Node& node = *hand::see(name);
    const Vec2 at = node.worldCenter();
    for (int taps = chance::between(1, 3); taps > 0; --taps) {
        touches::begin(at);
        touches::end(at);
        stage::frame(0.05);
    }
}

}  // namespace

TEST(ImpatientPlayer, SeesWhatTheServerKnowsHoweverFastHeTaps) {
    Playground play;
    const ServerPlayer& player = play.enterAs(prepare);
    constexpr const char* kElsewhere[] = {MenuM::eMenu_DHero, MenuM::eMenu_Smi, MenuM::eMenu_Arena};
    for (const char* elsewhere : kElsewhere) MenuM::setOpener(elsewhere, [](const Value&) { return true; });

    std::vector<std::string> widgets{"Btn_Back",  "Btn_Last", "Btn_UpCanel", "fetter_hero_1",
                                     "Btn_Close", "BackBtn",  "CancelBtn"};
    for (const char* deed :
         {"Btn_AddStar", "Btn_Advance", "Btn_AddLevel", "Btn_UpConfirm", "Btn_Next", "Btn_Skill", "Btn_Attr",
          "Btn_History", "Skill1/Btn_SkillUp", "Skill3/Btn_SkillUp", "Potion1/Btn_Add", "Potion3/Btn_All",
          "Potion2/Btn_Sub", "EquipSlot1", "EquipSlot4", "uiEquipInfoPanel/Btn_Go"})
        widgets.insert(widgets.end(), 4, deed);
    // Potions are chosen in a panel that most taps close.
    for (const char* drink : {"Potion1/Btn_Add", "Btn_UpConfirm"}) widgets.insert(widgets.end(), 16, drink);

    std::map<int, int> asked;
    play.servers.first.watch = [&asked](int id, const Value&) { ++asked[id]; };
    const int deeds[] = {msgid_P_ASESTAR_REQ, msgid_P_RAISE_STAR_REQ, msgid_P_USEEXP_REQ, msgid_P_SKILLUP_REQ};
    const auto isDone = [&asked](int deed) { return asked[deed] > 0; };
    for (int action = 0; action < 500 || (action < 3000 && !std::ranges::all_of(deeds, isDone)); ++action) {
        if (!SceneM::isOpen<UIRoleController>()) {
            Value before;
            for (const char* elsewhere : kElsewhere)
                if (const auto left = GameM::popScene(elsewhere)) before = left->value;
            MenuM::clickMenu(MenuM::eMenu_Role, before);
            pass(1);
        }
        std::string widget = widgets[static_cast<std::size_t>(chance::between(0, int(widgets.size()) - 1))];
        if (hand::shows("Panel_One")) widget = "SV_HeroList/Hero" + std::to_string(chance::between(1, 40));
        if (!hand::shows(widget)) continue;
        poke(widget);
        pass(0.1 * chance::between(0, 5));
        if (chance::between(1, 10) > 1) continue;

        pass(8);  // until a celebration can end
        if (!SceneM::isOpen<UIRoleController>()) continue;
        poke("Panel_HeroShow");
        pass(2);
        if (!SceneM::isOpen<UIRoleController>()) continue;
        ASSERT_EQ(known().json(), real(player).json()) << "after action " << action << ": " << widget;
    }
    for (const int deed : deeds) EXPECT_TRUE(isDone(deed)) << messageName(deed);
}
