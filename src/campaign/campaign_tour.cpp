#include "campaign/JourneyM.h"
#include "campaign/UIShPSRController.h"
#include "db/DB.h"
#include "engine/Tour.h"
#include "localworld/Strongholds.h"
#include "menu/MainCityM.h"
#include "tests/Playground.h"

namespace {

/// Wins so many of a type's strongholds, most of them with all stars.
void winMany(localworld::Player& player, int type, int count) {
    for (const Value& row : DB::getTable("instanceprop"))
        if (row["InstanceType"].integer() == type && row["Stop"].integer() == 0 && count-- > 0)
            localworld::win(player, row, count % 4 == 1 ? 2 : count % 7 == 3 ? 1 : 3);
}

void openMap(const Value& params) {
    JourneyM::enter(params);
    hand::waitFor([] { return hand::see("UIStrongholdMap"); });
    hand::wait(0.8);
}

void openStronghold(int idx) {
    openMap({{"nType", idx}});
    const Site site = siteOf(Idx{idx});
    hand::tap(fmt::format("Chapter{}/PreShowCell{}/ShBtn", site.chapter, site.place));
    hand::wait(0.5);
}

}  // namespace

WALK(campaign) {
    Playground play({}, language);
    play.enter();
    openMap({});
    picture("new-player");
    hand::tap("LockBtn2");
    hand::wait(0.5);
    picture("closed-type");
    hand::wait(3);
    hand::tap("Chapter1/PreShowCell1/ShBtn");
    hand::wait(0.5);
    picture("first-stronghold");

    // The team's new level opens a type
    play.world.players.clear();
    play.enterAs([](localworld::Player& player) {
        player.set("Level", 9);
        winMany(player, 1, 12);
    });
    NotificationCenter::postEvent(TeamLvUp{});
    openMap({});
    picture("lock-breaks");

    // Each type in the middle and at the end; its beginning with the ordinary strongholds won
    const struct {
        const char* name;
        int type, begun, middle, all;
    } kTypes[] = {{"Ordinary", 1, 5, 46, 100}, {"Elite", 2, 0, 18, 39}, {"Epic", 3, 0, 18, 39}};
    for (const auto& type : kTypes)
        for (const int won : {type.begun, type.middle, type.all}) {
            play.world.players.clear();
            play.enterAs([&](localworld::Player& player) {
                player.set("Level", 60);
                winMany(player, 1, type.type == 1 ? won : 100);
                if (type.type > 1) winMany(player, 2, type.type == 2 ? won : 39);
                if (type.type > 2) winMany(player, 3, won);
            });
            openMap({{"nType", type.name}});
            picture(fmt::format("{}-{}", type.name, won));
        }

    play.world.players.clear();
    play.enterAsVeteran(60, {{"VipLevel", 5}, {"Gold", 1350}});
    for (int chapter = 1; chapter <= 10; ++chapter) {
        openMap({{"nType", chapter * 10 - 4}, {"bLogo", true}});
        picture(fmt::format("land-{}", chapter));
    }
    for (int chest = 1; chest <= 3; ++chest) {
        hand::tap(fmt::format("Chapter10/MapBox{}", chest));
        hand::wait(0.5);
        picture(fmt::format("chest-{}", chest));
        hand::tap("btnGoBack");
        hand::wait(0.2);
    }
    openMap({{"nType", 6}});
    hand::tap("Chapter1/MapBox1");
    hand::wait(0.2);
    hand::tap("btnReceive");
    hand::wait(1);
    picture("received");
    hand::tap("Chapter1/MapBox1");
    hand::wait(0.5);
    picture("chest-taken");
    hand::tap("btnGoBack");

    for (const int idx : {2, 3, 40, 10010, 20048}) {
        openStronghold(idx);
        picture(fmt::format("stronghold-{}", idx));
        hand::tap("GoBackBtn");
        hand::wait(0.2);
    }
    openStronghold(2);
    hand::tap("RolePanel1");
    hand::wait(0.3);
    picture("foe");
    hand::tap(Vec2{480, 600});
    hand::wait(0.2);
    hand::tap("FunctionBtn1");
    hand::wait(1.8);
    picture("sweeping");
    hand::wait(2);
    picture("swept");
    hand::tap("UIThrQui/GoBackBtn");
    hand::wait(0.5);
    hand::tap("FunctionBtn1");
    hand::wait(3.5);
    hand::tap("UIThrQui/GoBackBtn");
    hand::wait(0.5);
    picture("no-attempts");
    hand::tap("FunctionBtn3");
    hand::wait(0.5);
    picture("more-attempts");

    const auto enter = [&play](int level, int won) {
        play.world.players.clear();
        play.enterAs([level, won](localworld::Player& player) {
            player.set("Level", level);
            winMany(player, 1, won);
        });
        openMap({});
    };
    enter(21, 40);
    hand::tap("ShmRightBtn");
    hand::wait(0.3);
    picture("closed-land");
    enter(22, 42);
    hand::tap("Chapter5/PreShowCell3/ShBtn");
    hand::wait(0.5);
    hand::tap("GoToBtn2");
    hand::wait(0.3);
    picture("closed-stronghold");
}
