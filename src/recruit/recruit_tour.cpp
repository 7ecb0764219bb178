#include "catalogue/HeroM.h"
#include "engine/Tour.h"
#include "localworld/Daily.h"
#include "localworld/Rewards.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "recruit/DrawResults.h"
#include "recruit/UIDrawController.h"
#include "recruit/UIPubController.h"
#include "recruit/UnseenDraws.h"
#include "tests/Playground.h"

#include <set>

namespace {

constexpr int kFox = 2, kMostTries = 3000;

Value spent(double wait, int drawn = 1) {
    return {{"Drawn", drawn}, {"Paid", drawn}, {"FreeAt", timing::calendar() + wait}};
}

/// Draws again and again, until the server gives what is wanted.
template <class Wanted>
void drawUntil(localworld::Player& player, const char* button, Wanted wanted) {
    for (int i = 0; i < kMostTries; ++i) {
        for (const char* money : {"Coin", "Gold"}) player.set(money, 1e6);
        SceneM::openAnew<UIDrawController>();
        hand::wait(0.1);
        hand::tap(button);
        hand::wait(0.1);
        UnseenDraws::forget(UnseenDraws::latest());  // or a window would tell of each draw that isn't watched
        if (wanted()) return;
    }
    echoError("{} draws brought nothing of that kind", kMostTries);
}

bool got(SingleDrawItem::Type type) {
    return DMLottery::getOneReward() && DMLottery::getOneReward()->nType == type;
}

void altar(Walk& walk, localworld::Player& player) {
    const struct {
        const char* name;
        double coins, diamonds;
        Value coinChest, diamondChest;
        int freeDraws;
    } states[] = {{"both-free", 250000, 300, {}, {}, 0},
                  {"waiting", 250000, 21480, spent(431), spent(113048), 2},
                  {"poor", 9000, 300, spent(431), spent(113048), 5}};
    for (const auto& state : states) {
        player.set("Coin", state.coins);
        player.set("Gold", state.diamonds);
        player.set("CoinChest", state.coinChest);
        player.set("GemChest", state.diamondChest);
        player.set("Daily", Value());
        if (state.freeDraws) localworld::Daily{"FreeCoinDraws"}.add(player, state.freeDraws);
        localworld::tellTotals(player);
        SceneM::open<UIDrawController>();
        hand::wait(0.5);
        walk.picture(state.name);
        SceneM::close<UIDrawController>();
    }
}

/// The connection breaks before the answer to a draw has come.
void lostDraw(Walk& walk, Playground& play, localworld::Player& player) {
    for (const char* money : {"Coin", "Gold"}) player.set(money, 1e6);
    localworld::tellTotals(player);
    SceneM::open<UIDrawController>();
    hand::wait(0.5);
    play.loseAnswerTo("Btn_Set2");
    walk.picture("lost-draw");
    hand::tap("PrizesOk");
    SceneM::close<UIDrawController>();
}

void singleDraws(Walk& walk, localworld::Player& player) {
    drawUntil(player, "Btn_One1",
              [] { return got(SingleDrawItem::Item) && !isImportant(DMLottery::getOneReward()->params.id); });
    for (const double wait : {0.35, 0.5, 0.6, 0.25, 0.9}) walk.moment(wait);
    hand::tap("DrawShow/Card4");
    for (const double wait : {0.25, 0.1, 0.8}) walk.moment(wait);
    walk.picture("thing-card");
    hand::tap(Vec2{480, 20});
    walk.moment(1.5);
    walk.strip("thing");
    walk.picture("thing-end");

    const struct {
        const char *name, *button;
        SingleDrawItem::Type type;
        bool rare;
    } heroes[] = {{"common-hero", "Btn_One1", SingleDrawItem::NewHero, false},
                  {"rare-hero", "Btn_One2", SingleDrawItem::NewHero, true},
                  {"owned-hero", "Btn_One2", SingleDrawItem::OwnedHero, false}};
    const std::set<int> rare{26, 28, 30, 33, 36, 38, 39, 40};
    const std::map<int, localworld::Hero> all = player.heroes;
    for (const auto& one : heroes) {
        drawUntil(player, one.button, [&] {
            const bool wanted = got(one.type) && (!one.rare || rare.contains(DMLottery::getOneReward()->params.id));
            player.heroes = all;
            if (one.type == SingleDrawItem::NewHero) player.heroes = {*all.find(7)};
            return wanted;
        });
        hand::wait(2.5);
        hand::tap("DrawShow/Card9");
        for (const double wait : {0.25, 0.65, 0.8, 0.7, 0.5, 2.5}) walk.moment(wait);
        hand::wait(1);
        walk.picture(one.name);
        hand::tap("DrawShow/Hero");
        walk.moment(0.15);
        walk.moment(0.35);
        walk.moment(1.5);
        walk.strip(std::string(one.name) + "-strip");
        walk.picture(std::string(one.name) + "-end");
    }
    hand::tap("DrawShow/Card9");
    hand::wait(0.2);
    walk.picture("what-is-it");
    hand::tap(Vec2{480, 20});
}

void tenDraw(Walk& walk, localworld::Player& player) {
    drawUntil(player, "Btn_Set2", [] {
        int heroes = 0, rare = 0;
        for (const TenDrawItem& item : DMCoinTen::getAllList())
            item.nType == TenDrawItem::Important ? ++rare : heroes += item.nType > TenDrawItem::Important;
        return heroes == 1 && rare == 1;
    });
    for (const double wait : {2.0, 0.95}) walk.moment(wait);
    hand::waitFor([] { return hand::shows("DrawShow/Hero") && touches::enabled(); });
    walk.moment(2.5);
    hand::tap("DrawShow/Hero");
    for (const double wait : {0.4, 0.5, 0.35, 1.2}) walk.moment(wait);
    walk.picture("ten-rare");
    for (const double wait : {1.6, 1.2}) walk.moment(wait);
    walk.strip("ten-strip");
    hand::wait(1);
    walk.picture("ten");
}

/// Gives the pictures of the heroes time to load.
void settle() {
    hand::waitFor([] { return false; }, 0.5);
}

void pub(Walk& walk, localworld::Player& player) {
    std::erase_if(player.heroes, [](const auto& owned) { return owned.first % 3 == 0; });
    player.heroes.erase(kFox);
    player.souls = {{kFox, 8}};
    player.set("Stars", Value::object({{"4", 3}}));
    SceneM::open<UIPubController>();
    settle();
    walk.picture("pub");
    hand::tap("Btn_StarOk");
    settle();
    hand::tap("Btn_StarOk");
    settle();
    walk.picture("pub-skip");
    hand::tap("CancelBtn");
    hand::tap(Vec2{360, 240});
    settle();
    walk.picture("pub-hero");
    hand::tap(Vec2{20, 300});
    hand::tap("Btn_StarAdvOK");
    settle();
    walk.picture("pub-pay");
    hand::tap("OkBtn");
    settle();
    walk.picture("pub-joined");
    hand::tap(Vec2{20, 300});
    hand::drag({400, 300}, {640, 300});
    settle();
    walk.picture("pub-locked");
    hand::tap(Vec2{360, 240});
    settle();
    walk.picture("pub-locked-hero");
    hand::tap(Vec2{20, 300});
    touches::begin({500, 300});
    touches::move({380, 300});
    touches::move({330, 300});
    settle();
    walk.picture("pub-dragged");
    touches::end({330, 300});
    SceneM::close<UIPubController>();
    player.heroes.at(kFox).star = 5;
    player.heroes.erase(7);
    SceneM::open<UIPubController>();
    settle();
    for (int i = 0; i < 15; ++i) hand::drag({600, 300}, {100, 300});
    hand::drag({100, 300}, {200, 300});
    settle();
    walk.picture("pub-joined-long-ago");
    SceneM::close<UIPubController>();
    player.heroes.erase(kFox);
    player.souls[kFox] = 12;
    SceneM::open<UIPubController>();
    settle();
    hand::tap(Vec2{360, 240});
    settle();
    walk.picture("pub-enough-souls");
    hand::tap(Vec2{20, 300});
    player.tell(msgid_P_OPPUBTAB_ACK, {{"ErrCode", errcode::server_busy}});
    NetController::sendMsg(msgid_P_LOAD_REQ, Value::object({}), false);
    hand::wait(4);
    walk.picture("pub-without-a-list");
}

}  // namespace

WALK(recruit) {
    Playground play({}, language);
    localworld::Player& player = play.enterAsVeteran(30);
    altar(*this, player);
    lostDraw(*this, play, player);
    singleDraws(*this, player);
    tenDraw(*this, player);
    SceneM::close<UIDrawController>();
    pub(*this, player);
}
