#include "localworld/Occasions.h"

#include "base/Chance.h"
#include "base/Clock.h"
#include "db/DB.h"
#include "localworld/Guides.h"
#include "localworld/Handlers.h"
#include "localworld/Rewards.h"
#include "localworld/Veteran.h"

#include <gtest/gtest.h>

using namespace localworld;

namespace {

constexpr double kDay = 24 * 3600;

class OccasionsTest : public testing::Test {
protected:
    OccasionsTest() {
        chance::seed(5);
        timing::stopAt({2026, 3, 2, 10, 0, 0});  // a Monday
        world_.isLively = true;
        player_.set("Level", 1);
        makeVeteran(player_, 30);
        passGuides(player_);
    }
    ~OccasionsTest() override { timing::follow(); }

    /// Asks as a client does, with all that follows an answer.
    Value ask(int id, const Value& data = Value::object({})) {
        Request request{id, data, world_};
        const Value reply = findHandler(id)(request, player_);
        request.granted = reply["ErrCode"].integer() == 0;
        goOnAfter(request, player_);
        return reply;
    }
    Value newestLetter() const { return player_["MailLst"][0]; }

    World world_;
    Player& player_ = world_.addPlayer(world_.accounts.create("Mo", "soup").value());
};

}  // namespace

TEST_F(OccasionsTest, EachCharmHelpsOnTheDaysOnWhichItIsShown) {
    std::map<int, int> days;
    for (int day = 0; day < 7; ++day) {
        std::set<int> shown;
        for (const Value& bonus : ask(msgid_P_LOAD_REQ)["PlusLst"].items()) shown.insert(bonus["Type"].integer());
        for (const Charm charm : {Charm::Learning, Charm::Wealth, Charm::Luck}) {
            const bool helps = percentToday(world_, charm) > 100;
            EXPECT_EQ(helps, shown.contains(static_cast<int>(charm))) << "day " << day;
            days[static_cast<int>(charm)] += helps;
        }
        timing::turn(kDay);
    }
    for (const auto& [charm, count] : days) EXPECT_GE(count, 3) << charm;
}

TEST_F(OccasionsTest, AVictoryBringsMoreCoinsWhileTheirCharmLasts) {
    constexpr int kStronghold = 11;
    const int usual = DB::getTable("instanceprop").find("Idx", kStronghold)["EncourageCoin"].integer();
    for (int day = 0; day < 2; ++day) {
        int coins = 0;
        for (const Value& gained : ask(msgid_P_INSB_REQ, {{"ID", kStronghold}})["EncInfo"].items())
            if (gained["ID"].integer() == static_cast<int>(Kind::Coin)) coins += gained["Param1"].integer();
        EXPECT_EQ(coins, usual * percentToday(world_, Charm::Wealth) / 100) << day;
        timing::turn(kDay);
    }
}

TEST_F(OccasionsTest, NewsAreReadOnceADayAndNotByNewcomers) {
    const std::string news = newsFor(world_, player_.account);
    const std::optional<Value> lines = Value::parse(news);
    ASSERT_TRUE(lines && news.starts_with("[{")) << news;
    for (const Value& line : lines->items()) EXPECT_FALSE(line["t"].text().empty());
    EXPECT_EQ(newsFor(world_, player_.account), "");
    timing::turn(kDay);
    EXPECT_NE(newsFor(world_, player_.account), "");

    Player& newcomer = world_.addPlayer(2);
    newcomer.set("Level", 1);
    EXPECT_EQ(newsFor(world_, newcomer.account), "");
}

TEST_F(OccasionsTest, TheCodesOfTheLettersAreWorthSomething) {
    std::set<std::string> codes;
    for (int i = 0; i < 10; ++i) {
        ask(msgid_P_LOAD_REQ);
        const std::string text = newestLetter()["MailContent"].text();
        const std::size_t first = text.find_first_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ");
        codes.insert(text.substr(first, text.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ", first) - first));
    }
    EXPECT_EQ(codes.size(), 2u);
    for (const std::string& code : codes)
        EXPECT_FALSE(ask(msgid_P_ACTIVATION_CODE_REQ, {{"ActCode", code}})["EncLst"].empty()) << code;
}

TEST_F(OccasionsTest, AmendsAreMadeOnceAWeekAndAnInvitationComesOnceADay) {
    constexpr int kWeeks = 2;
    int invitations = 0;
    for (int day = 0; day < 7 * kWeeks; ++day) {
        for (int look = 0; look < 30; ++look) {
            player_.set("PartyHall", nullptr);
            ask(msgid_P_OPINSTAB_REQ, {{"Ext", 0}});
            invitations += player_["PartyHall"]["TeamIfLst"].size() > 0;
        }
        timing::turn(kDay);
    }
    EXPECT_EQ(invitations, 7 * kWeeks);
    EXPECT_EQ(player_["Offers"].size(), static_cast<std::size_t>(kWeeks));
    const int offer = player_["Offers"][0]["EncID"].integer();
    EXPECT_FALSE(ask(msgid_P_GET_MAKEUP_ENC_REQ, {{"EncID", offer}})["EncInfo"].empty());
}
