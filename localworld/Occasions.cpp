#include "localworld/Occasions.h"

#include "base/Chance.h"
#include "base/Clock.h"
#include "db/Cells.h"
#include "db/DB.h"
#include "localworld/Daily.h"
#include "localworld/Guides.h"
#include "localworld/Handlers.h"
#include "localworld/Offers.h"
#include "localworld/Parties.h"
#include "localworld/People.h"

#include <algorithm>
#include <chrono>

namespace localworld {

namespace {

constexpr int kCharmed = 125;  // percent
constexpr double kDay = 24 * 3600, kWeek = 7 * kDay;
constexpr int kReadsNews = 5, kGetsAmends = 8, kIsInvited = 15;  // from which team level on

struct CharmGood {
    Charm charm;
    int good;  // whose name and description tell of it
};
constexpr CharmGood kCharms[] = {{Charm::Learning, 25001}, {Charm::Wealth, 25002}, {Charm::Luck, 25004}};

/// 0 is Sunday.
unsigned weekday() {
    const timing::Date date = timing::date();
    const std::chrono::year_month_day day{std::chrono::year(date.year),
                                          std::chrono::month(static_cast<unsigned>(date.month)),
                                          std::chrono::day(static_cast<unsigned>(date.day))};
    return std::chrono::weekday(std::chrono::sys_days(day)).c_encoding();
}

int secondsUntilMidnight() {
    const timing::Date now = timing::date();
    return static_cast<int>(kDay) - now.hour * 3600 - now.minute * 60 - now.second;
}

/// The charms take turns from Monday to Friday, and at the weekend all of them help.
bool isOn(Charm charm) {
    const unsigned day = weekday();
    const bool weekend = day == 0 || day == 6;
    return weekend || (day - 1) % std::size(kCharms) == static_cast<unsigned>(charm) - 2;
}

/// A story for each day of the week.
constexpr Words kStories[] = {
    {"奶奶们说，周日的面包会自己跳进篮子。看好你的篮子。",
     "Grandmothers say that on Sundays the buns jump into the basket by themselves. Mind your basket."},
    {"橡树爷爷请大家在午睡时间小声走路。他的午睡时间是全天。",
     "Granddad Oak asks everybody to walk softly while he naps. He naps all day."},
    {"有人在丢袜溪捡到一千零一只左脚袜子。失主请带右脚来认领。",
     "A thousand and one left socks have turned up in Lost Sock Brook. Owners, please bring the right ones."},
    {"冰川巨人开了一家冷饮店。目前只有一种口味：冷。",
     "A glacier giant has opened an ice-cream stall. There is one flavour so far: cold."},
    {"码头的小鬼丢了船，正在找一艘“差不多大”的。请锁好澡盆。",
     "The deck imps have lost their ship and want another of about that size. Please lock up your bathtubs."},
    {"稻草人比赛的冠军今天才被发现是真人。奖杯他不还。",
     "The winner of the scarecrow contest turns out to be a person. He keeps the cup."},
    {"今晚广场上有舞会。骷髅们负责打拍子。", "There is a dance in the square tonight. The skeletons keep time."},
};

Value line(const std::string& text, int size, bool title = false) {
    Value one{{"t", text}, {"s", size}, {"c", title ? 1 : 0}, {"d", title ? 1 : 0}};
    return title ? one.set("r", 30).set("g", 90).set("b", 180) : one.set("r", 74).set("g", 47).set("b", 22);
}

/// When the boss of all players comes, such as "12:30 and 21:30".
std::string warTimes(const World& world) {
    std::string times;
    for (const Value& time : ListCell(DB::getTable("bosswarprop")[1]["WarTime"]))
        times += (times.empty() ? "" : said(world, "和", " and ")) + time.text();
    std::ranges::replace(times, '.', ':');
    return times;
}

std::string newsOfToday(const World& world) {
    constexpr int kTitle = 24, kText = 18;
    Value lines = Value::list();
    lines.push(line(said(world, "今日晨报", "The Morning Paper"), kTitle, true));
    lines.push(line(said(world, kStories[weekday()]), kText));
    lines.push(line(said(world, "今天的护符", "Charms today"), kTitle, true));
    for (const CharmGood& one : kCharms) {
        if (!isOn(one.charm)) continue;
        const Value& good = DB::getTable("goodsprop").find("ID", one.good);
        lines.push(line(fmt::format(fmt::runtime(said(world, "{}：{}", "{}: {}")),
                                    said(world, good["Name_CN"].text(), good["Name_EN"].text()),
                                    said(world, good["Dsc_CN"].text(), good["Dsc_EN"].text())),
                        kText));
    }
    lines.push(line(said(world, "魔龙预报", "Dragon forecast"), kTitle, true));
    lines.push(line(fmt::format(fmt::runtime(said(world, "魔龙今天{}来访，记得多带几个朋友。",
                                                  "The dragon calls today at {}. Bring friends.")),
                                warTimes(world)),
                    kText));
    return lines.json();
}

struct Mishap {
    Words name, description;
    Rewards amends;
};
const Mishap kMishaps[] = {
    {{"烧焦的邮车", "The singed mail cart"},
     {"魔龙对着邮车打了个喷嚏。烧掉的信找不回来了，这是一点补偿。",
      "The dragon sneezed on the mail cart. The burnt letters are beyond saving, so take this instead."},
     {{Kind::Coin, 8000}, {Kind::Item, 3, 20002}}},
    {{"停摆的大钟", "The clock that stood still"},
     {"城里的大钟停了一个小时，里面住进了一只史莱姆。抱歉耽误了你的时间。",
      "The great clock stood still for an hour, because a slime had moved in. We are sorry for your time."},
     {{Kind::PhyStrength, 60}, {Kind::SkillP, 50}}},
    {{"糊掉的早饭", "The burnt breakfast"},
     {"铁锅奶奶第一次把粥煮糊了。她让我们什么都别说，只把这个给你。",
      "Kettle Nana has burnt the porridge for the first time. She asks us to say nothing and to give you this."},
     {{Kind::Coin, 12000}, {Kind::PhyStrength, 60}}},
};

}  // namespace

int percentToday(const World& world, Charm charm) {
    return world.isLively && isOn(charm) ? kCharmed : 100;
}

Value charmsToday(const World& world) {
    Value list = Value::list();
    for (const CharmGood& one : kCharms)
        if (percentToday(world, one.charm) == kCharmed)
            list.push(
                {{"Type", one.charm}, {"GoodID", one.good}, {"TimeFlag", 1}, {"RestTime", secondsUntilMidnight()}});
    return list;
}

std::string newsFor(World& world, int account) {
    const bool reads = std::ranges::any_of(world.players, [account](const auto& entry) {
        return entry.second.account == account && entry.second["Level"].integer() >= kReadsNews;
    });
    if (!world.isLively || !reads) return {};
    constexpr const char* kRead = "newsRead";
    const timing::Date now = timing::date();
    const std::string today = fmt::format("{}-{}-{}", now.year, now.month, now.day);
    if (world.accounts.notes(account)[kRead].text() == today) return {};
    world.accounts.setNotes(account, Value(world.accounts.notes(account)).set(kRead, today));
    return newsOfToday(world);
}

/// Something goes wrong in the city every week.
AFTERWARDS(makeAmends) {
    constexpr const char *kCount = "Mishaps", *kNext = "NextMishap";
    if (!request.world.isLively || player["Level"].integer() < kGetsAmends || secondsUntil(player[kNext].number()) > 0)
        return;
    const Mishap& mishap = kMishaps[static_cast<std::size_t>(player[kCount].integer()) % std::size(kMishaps)];
    player.add(kCount, 1);
    player.set(kNext, timing::calendar() + kWeek);
    offer(player, {said(request.world, "英雄议会", "The Council of Heroes"), said(request.world, mishap.name),
                   said(request.world, mishap.description), mishap.amends});
}

/// Once a day somebody calls the player who looks at his map to the last stronghold that he has won.
AFTERWARDS(callToParty) {
    constexpr Daily kInvitations{"PartyInvitations"};
    constexpr int kPatience = 3;  // one in so many looks at the map
    if (!request.world.isLively || request.id != msgid_P_OPINSTAB_REQ || player["Level"].integer() < kIsInvited) return;
    if (kInvitations.count(player) > 0 || isLed(player) || chance::between(1, kPatience) != 1) return;
    kInvitations.add(player);
    inviteToParty(request.world, player, PartyGoal::Stronghold, player["NIID"].integer());
}

}  // namespace localworld
