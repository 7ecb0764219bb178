#include "catalogue/HeroM.h"
#include "db/DB.h"
#include "engine/Tour.h"
#include "heroes/DMRole.h"
#include "localworld/Heroes.h"
#include "menu/MenuM.h"
#include "tests/Playground.h"

namespace {

constexpr int kFirst = 7, kSecond = 2;     // of a veteran's fighters
constexpr int kComplete = 1, kYoung = 20;  // heroes who join him for this tour

/// A veteran whose first hero can do everything: get a star, advance, learn, and tell of a bond. The second one has an
/// empty place of each kind.
void prepare(localworld::Player& player) {
    localworld::makeVeteran(player, 40);
    for (const int id : {kComplete, kYoung}) recruit(player, id);
    for (auto& [id, hero] : player.heroes) {
        hero.hasNewFetters = id == kFirst;
        player.souls[id] = id == kFirst ? 300 : 5 + id % 12;
    }

    localworld::Hero& second = player.heroes.at(kSecond);
    for (const int slot : {1, 2, 3, 4}) second.gear.erase(slot);
    player.bag[gearFor(second, 1)] = 1;
    const Value& recipe = DB::getTable("equipcompprop").find("ID", gearFor(second, 2));
    player.bag[recipe["Chip1ID"].integer()] = 60;
    for (const int slot : {3, 4}) player.bag.erase(gearFor(second, slot));
}

/// A hero who has everything, and one who is too young for the gear in the bag.
void prepareExtremes(localworld::Player& player) {
    localworld::Hero &complete = player.heroes.at(kComplete), &young = player.heroes.at(kYoung);
    complete.level = 60;
    complete.color = 11;
    complete.star = 5;
    for (int slot = 1; slot <= 6; ++slot) {
        localworld::Piece& piece = dress(player, complete, gearFor(complete, slot));
        piece.level = DB::getTable("equipprop")[piece.id]["StrengthenCeiling"].integer();
    }
    young.level = 5;
    young.color = 5;
    for (int slot = 1; slot <= 6; ++slot) player.bag[gearFor(young, slot)] = 1;
}

void openScreen() {
    NotificationCenter::postEvent(Menu{MenuM::eMenu_Role});
    hand::wait(1.5);
}

void tap(const char* widget, double wait = 0.6) {
    hand::tap(widget);
    hand::wait(wait);
}

void openHero(int id) {
    tap(fmt::format("SV_HeroList/Hero{}", id).c_str(), 1);
}

void goTo(int id) {
    const int place = DMRole::getOwnHeroIdx(id);
    for (int steps = DMRole::chosenPlace() - place; steps > 0; --steps) tap("Btn_Last", 0.1);
    for (int steps = place - DMRole::chosenPlace(); steps > 0; --steps) tap("Btn_Next", 0.1);
    hand::waitFor([] { return !hand::see("Img_Pos")->children().empty(); });  // the hero has entered the stage
    hand::wait(0.5);
}

int longestNamed() {
    const auto length = [](const DMRole::OwnHero& hero) { return HeroM::getDispName(hero.id, hero.color).size(); };
    const auto& heroes = DMRole::heroes();
    return std::ranges::max_element(heroes, {}, length)->id;
}

}  // namespace

WALK(heroes) {
    // The moments of a celebration, as a strip.
    const auto strip = [this](const char* what) {
        int number = 0;
        for (const double wait : {0.5, 1.2, 1.0, 0.8, 1.5, 2.5}) {
            hand::wait(wait);
            picture(fmt::format("{}-{}", what, ++number));
        }
        hand::wait(1);
        hand::tap(Vec2{480, 320});
        hand::wait(1.5);
    };

    Playground play({}, language);
    play.enter();
    hand::wait(1);
    openScreen();
    picture("new-player");
    openHero(DMRole::heroes().front().id);
    picture("beginner");
    tap("Btn_Advance");
    picture("conditions");
    tap("AdvDim");
    tap("Btn_AddStar");
    picture("souls");
    tap("Btn_Close");

    play.world.players.clear();
    play.enterAs([](localworld::Player& player) {
        prepare(player);
        prepareExtremes(player);
    });
    hand::wait(1);
    openScreen();
    picture("list");
    hand::drag({400, 100}, {400, 500}, 0.5);
    hand::wait(1.5);
    picture("list-middle");
    for (int i = 0; i < 8; ++i) hand::drag({400, 100}, {400, 500}, 0.3);
    hand::wait(1.5);
    picture("list-end");
    for (const char* tab : {"Btn_Def", "Btn_Ack", "Btn_Ass"}) {
        tap(tab);
        picture(tab + 4);
    }
    tap("Btn_All");

    openHero(kFirst);
    picture("hero");
    tap("Btn_Skill");
    picture("skills");
    tap("Skill1/Btn_SkillUp");
    picture("skill-learnt");
    hand::wait(3);
    tap("Btn_History");
    picture("bonds");
    tap("fetter_hero_1", 1);
    picture("bond-story");
    tap("fetter_hero_1", 1);
    tap("Btn_Attr");
    goTo(DMRole::getHero(8)->id);
    tap("Btn_AddLevel");
    hand::hold("Potion3/Btn_Add", 2);
    hand::wait(0.5);
    picture("potions");
    tap("Btn_UpConfirm", 0.9);
    picture("trained");
    tap("Btn_UpCanel");
    goTo(kFirst);
    tap("Btn_AddStar", 0.1);
    strip("star-up");
    tap("Btn_Advance", 0.1);
    strip("advance");
    picture("advanced");

    goTo(kSecond);
    picture("gear");
    for (const int slot : {1, 2, 3, 5}) {
        tap(fmt::format("EquipSlot{}", slot).c_str(), 1);
        picture(fmt::format("slot-{}", slot));
        tap("uiEquipInfoPanel/Btn_Close");
    }
    tap("EquipSlot1", 1);
    tap("uiEquipInfoPanel/Btn_Go", 0.8);
    picture("dressed");
    goTo(kComplete);
    picture("complete");
    goTo(kYoung);
    picture("too-young");
    tap("EquipSlot2", 1);
    tap("uiEquipInfoPanel/Btn_Go", 0.3);
    picture("refused");
    tap("uiEquipInfoPanel/Btn_Close");
    goTo(longestNamed());
    picture("longest-name");
    goTo(std::ranges::max(DMRole::heroes(), {}, &DMRole::OwnHero::id).id);
    picture("newest");
    tap("Btn_Back");

    for (int i = 0; i < 8; ++i) hand::drag({400, 100}, {400, 500}, 0.3);
    hand::wait(1.5);
    openHero(DMRole::waiting().back().id);
    picture("waiting-hero");
    tap("Btn_Close");
}
