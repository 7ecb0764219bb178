#include "db/DB.h"
#include "localworld/Handlers.h"
#include "localworld/Prizes.h"
#include "localworld/Rewards.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <set>

using namespace localworld;

namespace {

constexpr int kMostLevels = 2;  // by which a gift may lift a new player at once
constexpr int kLevel = 12;      // at which he has got all letters that tell of codes
constexpr int kManyDiamonds = 10000;
constexpr const char* kCapitals = "ABCDEFGHIJKLMNOPQRSTUVWXYZ";
// What lies in boxes is given by whoever gives the box. No party can win its prizes yet.
const std::set<std::string> kNotGiven{"boxcompose", "instanceteamprop", "towerteamprop"};

/// A new player who takes and opens whatever he gets.
class GiftsTest : public testing::Test {
protected:
    GiftsTest() {
        world_.isLively = true;
        player_.set("Level", kLevel);
    }

    /// Asks as a client does, with all that follows an answer.
    Value ask(int id, const Value& data = Value::object({})) {
        const int level = player_["Level"].integer();
        Request request{id, data, world_};
        const Value reply = findHandler(id)(request, player_);
        request.granted = reply["ErrCode"].integer() == 0;
        goOnAfter(request, player_);
        EXPECT_LE(player_["Level"].integer(), level + kMostLevels) << data.json();
        return reply;
    }
    void openEverything() {
        for (bool found = true; found;) {
            found = false;
            const std::map<int, int> bag = player_.bag;
            for (const auto& [item, count] : bag)
                found |= ask(msgid_P_USEGOODS_REQ, {{"ID", item}, {"Num", 1}})["ErrCode"].integer() == 0;
        }
    }

    World world_;
    Player& player_ = world_.addPlayer(1);
};

}  // namespace

TEST_F(GiftsTest, OfTablesLiftNobodyByManyLevels) {
    for (const auto& file : std::filesystem::directory_iterator("res/db")) {
        const std::string table = file.path().filename();
        if (kNotGiven.contains(table)) continue;
        SCOPED_TRACE(table);
        for (const Value& row : DB::getTable(table)) {
            const Rewards prizes = prizesIn(row);
            if (prizes.empty()) continue;
            player_.bag.clear();
            grant(player_, prizes);
            openEverything();
            ASSERT_LE(player_["Level"].integer(), kLevel + kMostLevels) << row.json();
            player_.set("Level", kLevel);
        }
    }
}

TEST_F(GiftsTest, OfLettersAndCodesLiftNobodyByManyLevels) {
    grant(player_, {{Kind::Gold, kManyDiamonds}});
    take(player_, {{Kind::Gold, kManyDiamonds}});
    for (int visit = 0; visit < 10; ++visit) ask(msgid_P_LOAD_REQ);
    const Value letters = player_["MailLst"];
    EXPECT_GE(letters.size(), 7u);
    for (const Value& letter : letters.items()) {
        const std::string text = letter["MailContent"].text();  // a Chinese one: its capitals are a code
        if (const std::size_t code = text.find_first_of(kCapitals); code != std::string::npos)
            ask(msgid_P_ACTIVATION_CODE_REQ,
                {{"ActCode", text.substr(code, text.find_first_not_of(kCapitals, code) - code)}});
        ask(msgid_P_GETMAILFILE_REQ, {{"Idx", letter["Idx"]}});
        openEverything();
    }
}
