// The wars against the boss of all players: when he comes, who strikes him, and what his end brings.
#include "localworld/WorldBoss.h"

#include "base/Chance.h"
#include "base/Clock.h"
#include "base/Text.h"
#include "db/Cells.h"
#include "db/DB.h"
#include "localworld/Daily.h"
#include "localworld/Handlers.h"
#include "localworld/Mail.h"
#include "localworld/People.h"
#include "localworld/Prizes.h"

#include <fmt/format.h>

#include <algorithm>

namespace localworld {

namespace {

constexpr int kFirst = 0, kHidden = 1;  // of the column `FightOrder`
constexpr int kEscaped = 3;             // the letter after a war that the boss has survived
constexpr double kHiddenComesAfter = 60, kCheers = 15, kDay = 24 * 3600;
constexpr double kEqual = 60000;  // the power of a team for which the monster table makes the boss
constexpr int kWeakest = 5000;    // he is never made for a weaker team than this
constexpr std::size_t kRaiders = 30;
constexpr double kWeakestRaider = 0.48, kStrongestRaider = 1.3;  // of the power for which he comes
constexpr double kAlwaysStrong = 0.8;  // neighbours with this part of the strongest one's power always come

std::string keyOf(int zone) {
    return fmt::format("BossWar{}", zone);
}

const Value& bossRow(int order) {
    return DB::getTable("bosswarprop").find("FightOrder", order);
}

/// The seconds since midnight that a cell such as "12.30" names.
double timeOfDay(const Value& cell) {
    const std::string text = cell.text();
    const std::size_t point = text.find('.');
    const int minutes = point == std::string::npos ? 0 : Value(text.substr(point + 1)).integer();
    return Value(text.substr(0, point)).integer() * 3600.0 + minutes * 60.0;
}

double lengthOfWar() {
    const Value& row = bossRow(kFirst);
    return timeOfDay(ListCell(row["WarEndTime"]).atStep(1)) - timeOfDay(ListCell(row["WarTime"]).atStep(1));
}

/// The first war that begins after that moment.
double nextWar(double after) {
    const timing::Date date = timing::date(after);
    const double midnight = after - date.hour * 3600.0 - date.minute * 60.0 - date.second;
    double next = after + kDay;
    for (const Value& time : ListCell(bossRow(kFirst)["WarTime"]))
        for (const double day : {0.0, kDay})
            if (const double begins = midnight + day + timeOfDay(time); begins > after) next = std::min(next, begins);
    return next;
}

/// The power of the strongest team that a player of the server can lead against the boss.
int strongestTeam(const World& world, int zone) {
    const int level = bossRow(kFirst)["EnterLevel"].integer();
    int most = kWeakest;
    for (auto& [id, player] : world.players)
        if (player.zone() == zone && player["Level"].integer() >= level)
            most = std::max(most, powerOf(player, Formation::Normal));
    return most;
}

/// Who writes the letters about a war.
std::string lair(const World& world) {
    return said(world, "魔王领地", "The Demon Lair");
}

/// A player's name can't mark up the text in which it stands.
std::string plainName(std::string name) {
    std::erase_if(name, [](char sign) { return sign == '$' || sign == '#'; });
    return name;
}

}  // namespace

BossWar::BossWar(World& world, int zone) : world_(world), zone_(zone), state_(world.shared(keyOf(zone))) {
    // Who comes in the middle of a war finds the boss there.
    if (!state_.has("BossID")) plan(bossRow(kFirst)["BossID"].integer(), nextWar(timing::calendar() - lengthOfWar()));
    goOn();
}

bool BossWar::isKnown(const World& world, int zone) {
    return world.shared(keyOf(zone)).has("BossID");
}

const Value& BossWar::row() const {
    return DB::getTable("bosswarprop").find("BossID", boss());
}

int BossWar::power() const {
    return state_["Power"].integer(kEqual);
}

int BossWar::most() const {
    return static_cast<int>(DB::getTable("monsterprop").find("ID", boss())["HP"].number() * power() / kEqual);
}

int BossWar::comesIn() const {
    return secondsUntil(state_["Comes"].number());
}

bool BossWar::hasJustFallen() const {
    return fallen() != 0 && secondsUntil(state_["FellAt"].number() + kCheers) > 0;
}

BossWar::Attack BossWar::fight(const Team& team) const {
    Team foes = bossFor(row(), power());
    if (foes.fighters.empty()) return {};
    Fighter& boss = foes.fighters.front();
    const int lost = boss.lost = boss.life() - life();
    Attack attack{decide(team, {foes}, static_cast<std::uint32_t>(chance::between(1, 1 << 30)))};
    const Fighter& after = attack.fight.foes.front();
    attack.damage = after.life() == 0 ? life() : after.lost - lost;
    return attack;
}

void BossWar::keep() {
    world_.setShared(keyOf(zone_), state_);
}

void BossWar::plan(int boss, double comes) {
    state_.set("BossID", boss).set("Comes", comes).set("Ends", comes + lengthOfWar()).set("Told", 0);
    state_.set("Life", most()).set("Hits", Value::list());
    keep();
}

void BossWar::begin(double seconds) {
    plan(bossRow(kFirst)["BossID"].integer(), timing::calendar() + seconds);
    goOn();
}

/// Closes the war against this boss. What was dealt to him can be looked up until the next one comes.
void BossWar::end() {
    state_.set("LastHits", state_["Hits"]);
}

void BossWar::goOn() {
    enum Told { Nothing, OnHisWay, Here };
    const double now = timing::calendar();
    if (now >= state_["Ends"].number()) {
        if (state_["Told"].integer() == Here) tellEscape();
        end();
        state_.set("Fallen", 0);
        plan(bossRow(kFirst)["BossID"].integer(), nextWar(now));
    }
    const int told = state_["Told"].integer();
    const bool isMeasured = state_.has("Power");  // false in a war that an earlier version has saved
    if (isOn() && (told < Here || !isMeasured)) {
        state_.set("Told", Here).set("Fallen", 0).set("Power", strongestTeam(world_, zone_));
        state_.set("Life", most());
        keep();
        tellAll("WarBeginString");
    }
    const double notice =
        timeOfDay(ListCell(row()["WarTime"]).atStep(1)) - timeOfDay(ListCell(row()["ReflashTime"]).atStep(1));
    if (!isOn() && told < OnHisWay && comesIn() < notice) {
        const timing::Date comes = timing::date(state_["Comes"].number());
        state_.set("Told", OnHisWay);
        keep();
        tellAll("RefleshString", fmt::format("{:02}:{:02}", comes.hour, comes.minute));
    }
}

Value BossWar::strike(int who, const std::string& name, int damage) {
    damage = std::clamp(damage, 0, life());
    if (!isOn() || damage == 0) return hits();
    Value::List hits = this->hits().items();
    auto own = std::ranges::find_if(hits, [who](const Value& hit) { return hit["PlayerID"].integer() == who; });
    if (own == hits.end()) own = hits.insert(hits.end(), {{"PlayerID", who}, {"PlayerName", name}, {"GetHP", 0}});
    own->set("GetHP", (*own)["GetHP"].integer() + damage);
    std::ranges::stable_sort(hits, std::greater{}, [](const Value& one) { return one["GetHP"].number(); });

    const double weak = most() * row()["BossRageHpRace"].number() / 100;
    const bool weakens = life() >= weak && life() - damage < weak && life() > damage;
    const Value ranking(std::move(hits));
    state_.set("Hits", ranking).set("Life", life() - damage);
    keep();
    if (weakens) tellAll("WeakString");
    if (life() == 0) fall(who, name);
    return ranking;
}

void BossWar::fall(int killer, const std::string& name) {
    tellAll("KillString", plainName(name));
    tellAll("DeadString");
    payPrizes(killer);
    end();
    state_.set("Fallen", boss()).set("FellAt", timing::calendar());
    if (row()["FightOrder"].integer() == kFirst)
        plan(bossRow(kHidden)["BossID"].integer(), timing::calendar() + kHiddenComesAfter);
    else
        plan(bossRow(kFirst)["BossID"].integer(), nextWar(timing::calendar()));
}

std::string BossWar::name() const {
    return said(world_, row()["Name_CN"].text(), row()["Name_EN"].text());
}

/// Tells everybody that the boss has gone, and whoever has struck him that there are no prizes.
void BossWar::tellEscape() const {
    tellAll("WarEndString");
    const Value& row = DB::getTable("languageprop").find("ID", kEscaped);
    const Letter letter{said(world_, row["Title_CN"].text(), row["Title_EN"].text()),
                        replaced(said(world_, row["Content_CN"].text(), row["Content_EN"].text()), "%s", name()),
                        lair(world_)};
    for (const Value& hit : state_["Hits"].items())
        if (const auto found = world_.players.find(hit["PlayerID"].integer()); found != world_.players.end())
            sendMail(found->second, letter);
}

void BossWar::payPrizes(int killer) const {
    const std::string boss = name(), from = lair(world_);
    int rank = 0;
    for (const Value& hit : state_["Hits"].items()) {
        ++rank;
        const auto found = world_.players.find(hit["PlayerID"].integer());
        if (found == world_.players.end()) continue;
        const Value& prize = DB::getTable("bosslastencprop").find([&](const Value& band) {
            return band["BossID"].integer() == this->boss() && band["MaxRank"].integer() <= rank &&
                   rank <= band["MinRank"].integer();
        });
        sendMail(found->second,
                 {said(world_, "讨伐奖励", "Raid reward"),
                  fmt::format(fmt::runtime(said(world_, "{0}已被击败！你对它造成了{1}点伤害，排名第{2}。",
                                                "The {0} has fallen! You dealt {1} damage, which is rank {2}.")),
                              boss, hit["GetHP"].integer(), rank),
                  from, prizesIn(prize)});
        if (found->first != killer) continue;
        sendMail(found->second, {said(world_, "致命一击", "The last blow"),
                                 fmt::format(fmt::runtime(said(world_, "是你击倒了{}！这是你的悬赏。",
                                                               "It was you who felled the {}! Here is your bounty.")),
                                             boss),
                                 from, prizesIn(DB::getTable("bosskillerencprop").find("BossID", this->boss()))});
    }
}

void BossWar::tellAll(const char* column, const std::string& name) const {
    const std::string chinese = row()[std::string(column) + "_CN"].text(),
                      english = row()[std::string(column) + "_EN"].text();
    const std::string text = replaced(said(world_, chinese, english), "%s", name);
    for (Player* player : world_.present())
        if (player->zone() == zone_) player->tell(msgid_P_GS_ROTATE_NTF, {{"ErrCode", 0}, {"Content", text}});
}

Team bossFor(const Value& row, int power) {
    Team team = foesOf(row, "Group_");
    const double size = power / kEqual;
    for (Fighter& boss : team.fighters) {
        for (int id = Attributes::kFirst; id <= Attributes::kLast; ++id)
            boss.attributes.add(id, static_cast<int>(boss.attributes[id] * (size - 1)));
        for (Known& skill : boss.skills) skill.level = std::max(1, static_cast<int>(skill.level * size));
    }
    return team;
}

int damageIn(const Value& ranking, int who) {
    const int rank = rankIn(ranking, who);
    return rank == 0 ? 0 : ranking[rank - 1]["GetHP"].integer();
}

int rankIn(const Value& ranking, int who) {
    const Value::List& hits = ranking.items();
    const auto own = std::ranges::find_if(hits, [who](const Value& hit) { return hit["PlayerID"].integer() == who; });
    return own == hits.end() ? 0 : static_cast<int>(own - hits.begin()) + 1;
}

std::vector<const Neighbour*> BossWar::raiders() const {
    const std::vector<Neighbour>& people = neighbours(world_);
    const double least = std::min(kWeakestRaider * power(), kAlwaysStrong * people.front().power);
    std::vector<const Neighbour*> able, all;
    for (const Neighbour& one : people)
        if (one.power >= least && one.power <= kStrongestRaider * power()) able.push_back(&one);
    const std::size_t count = std::min(able.size(), kRaiders);
    for (std::size_t i = 0; i < count; ++i) all.push_back(able[i * able.size() / count]);
    return all;
}

const Neighbour& BossWar::anyRaider() const {
    const std::vector<const Neighbour*> all = raiders();
    return *all[static_cast<std::size_t>(chance::between(0, static_cast<int>(all.size()) - 1))];
}

void beginBossWars(World& world) {
    for (int zone = 1; zone <= kBossZones; ++zone) BossWar(world, zone).begin();
}

/// One raider after another strikes the boss. Without any player they need eight minutes at least, and twenty for a
/// boss who came for the strongest.
EVERY(12, raid) {
    for (int zone = 1; zone <= kBossZones; ++zone) {
        if (!BossWar::isKnown(world, zone)) continue;
        BossWar war(world, zone);
        if (!war.isOn()) continue;
        const Neighbour& one = war.anyRaider();
        war.strike(one.id, one.name, war.fight(one.team()).damage);
    }
}

}  // namespace localworld
