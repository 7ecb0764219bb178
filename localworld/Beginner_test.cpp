#include "base/Chance.h"
#include "base/Clock.h"
#include "db/DB.h"
#include "localworld/Entry.h"
#include "localworld/Handlers.h"
#include "localworld/Lineups.h"
#include "localworld/Tasks.h"
#include "messages/Constants.h"

#include <gtest/gtest.h>

using namespace localworld;

namespace {

constexpr int kChannel = 6, kPortrait = 7;       // this channel gives no presents
constexpr int kCoinChest = 1, kSavings = 40000;  // he pays for draws with the coins above these
constexpr std::size_t kTeam = 5;
constexpr int kPotions[] = {20001, 20002, 20003};
constexpr double kMinute = 60, kDay = 24 * 3600;

/// Somebody who has just begun and knows what is good for him. He takes what he has earned, draws heroes, trains the
/// strongest, and fights for the next stronghold. He never pays money, and fights in old strongholds only after a
/// defeat or until his team may enter the next one.
class Beginner {
public:
    explicit Beginner(unsigned seed) { chance::seed(seed); }

    void prepare() {
        timing::turn(kMinute);
        collect();
        draw();
        chooseTeam();
        for (const auto& [place, hero] : lineupOf(player_, Formation::Normal).heroes) train(hero);
        chooseTeam();
    }
    bool wins(int stronghold) {
        reach(stronghold);
        timing::turn(kMinute);
        const Value reply = ask(msgid_P_INSB_REQ, {{"ID", stronghold}});
        EXPECT_EQ(reply["ErrCode"].integer(), 0) << "he can't even fight at " << stronghold;
        return reply["Score"].integer() > 0;
    }
    /// Looks for gear and materials where he has won last.
    void practise(int stronghold) {
        constexpr int kOld = 5;
        for (int old = stronghold - kOld; old < stronghold; ++old) may(msgid_P_INSB_REQ, {{"ID", old}});
    }
    int power() const { return powerOf(player_); }
    int evenings() const { return evenings_; }

private:
    Value ask(int request, const Value& data) { return findHandler(request)({request, data, world_}, player_); }
    bool may(int request, const Value& data) { return ask(request, data)["ErrCode"].integer() == 0; }
    /// Does something as often as the server allows it.
    void repeat(int request, const Value& data) {
        while (may(request, data)) {
        }
    }

    void sleep() {
        timing::turn(kDay);
        ++evenings_;
    }

    /// Fights in old strongholds until his team may enter this one.
    void reach(int stronghold) {
        const Value& row = DB::getTable("instanceprop").find("Idx", stronghold);
        int old = stronghold - 1;
        while (player_["Level"].integer() < row["EnterLevel"].integer()) {
            if (may(msgid_P_INSB_REQ, {{"ID", old}}) || --old > 0) continue;
            sleep();
            old = stronghold - 1;
        }
        if (player_.stamina() < row["CostPhyStrength"].integer()) sleep();
    }

    void collect() {
        for (const Value& task : tasksOf(player_).items())
            repeat(msgid_P_RCV_TASK_ENC_REQ, {{"TLineID", task["TLineID"]}});
        for (const int chapter : {1, 2, 3, 4})
            for (const int chest : {1, 2, 3}) repeat(msgid_P_REV_BOX_REQ, {{"ChapterID", chapter}, {"BoxIdx", chest}});
        const std::map<int, int> bag = player_.bag;
        for (const auto& [item, count] : bag) repeat(msgid_P_USEGOODS_REQ, {{"ID", item}, {"Num", 1}});
    }

    void draw() {
        const Value chests = ask(msgid_P_OPPACKAGE_REQ, {})["ItemInfo"];
        for (const Value& chest : chests.items())
            if (chest["GFreeTime"].integer() == 0 && !chest["FreeOver"].truth())
                ask(msgid_P_USEPACKAGE_REQ, {{"PackageID", chest["PackageID"]}, {"UseType", 0}});
        while (player_["Coin"].integer() > kSavings &&
               may(msgid_P_USEPACKAGE_REQ, {{"PackageID", kCoinChest}, {"UseType", 0}})) {
        }
    }

    void chooseTeam() {
        std::multimap<int, int, std::greater<>> heroes;  // the strongest first
        for (const auto& [id, hero] : player_.heroes) heroes.emplace(strengthOf(player_, hero).power(), id);
        Value places = Value::list();
        for (const auto& [power, id] : heroes)
            if (places.size() < kTeam) places.push({{"FmtIdx", places.size() + 1}, {"HeroID", id}});
        ask(msgid_P_EMBATTLE_REQ, {{"HFmtIf", places}});
    }

    void train(int id) {
        const Hero& hero = player_.heroes.at(id);
        for (const int potion : kPotions) {
            const Value one = Value::list({Value::object({{"ID", potion}, {"Num", 1}})});
            while (hero.level < player_["Level"].integer() &&
                   may(msgid_P_USEEXP_REQ, {{"KindID", id}, {"GdsLst", one}})) {
            }
        }
        do {
            for (int slot = 1; slot <= G_DEF::MAX_HERO_EQUIP_NUM; ++slot)
                ask(msgid_P_DRESS_REQ, {{"KindID", id}, {"DressPos", slot}});
            for (const auto& [slot, piece] : hero.gear) repeat(msgid_P_INTENSIFY_REQ, {{"Idx", piece.number}});
        } while (may(msgid_P_RAISE_STAR_REQ, {{"KindID", id}}));
        if (!may(msgid_P_OPSKILLTAB_REQ, {})) return;  // his level is too low
        for (const Value& skill : skillList(hero).items())
            repeat(msgid_P_SKILLUP_REQ, {{"HeroID", id}, {"SkillID", skill["ID"]}});
    }

    World world_;
    Player& player_ = createPlayer(world_, 1, kPortrait, kChannel);
    int evenings_ = 1;
};

}  // namespace

TEST(Beginner, WinsFourChaptersInThreeEvenings) {
    constexpr int kStrongholds = 40, kEvenings = 3, kMostTraining = 3;
    timing::turn(0);
    for (const unsigned seed : {1, 2, 3, 4}) {
        Beginner beginner(seed);
        for (int stronghold = 1; stronghold <= kStrongholds && !HasFailure(); ++stronghold) {
            beginner.prepare();
            for (int trained = 0; !beginner.wins(stronghold) && !HasFailure(); ++trained) {
                EXPECT_LT(trained, kMostTraining) << "at " << stronghold << " with power " << beginner.power();
                beginner.practise(stronghold);
                beginner.prepare();
            }
        }
        EXPECT_LE(beginner.evenings(), kEvenings);
    }
    timing::follow();
}
