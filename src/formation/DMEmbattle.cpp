#include "formation/DMEmbattle.h"

#include "catalogue/HeroM.h"
#include "formation/EmbattleM.h"
#include "framework/NotificationCenter.h"
#include "messages/MsgID.h"
#include "network/NetController.h"

namespace {

/// Who fights, by his place.
using Places = std::map<int, int>;

struct State {
    EmbType type = EmbType::None;
    bool isAwaited = false;
    std::vector<EmbHeroRecord> heroes{};
    std::vector<RuneRecord> runes{};
    Places saved{};                           // as the server has them
    std::optional<Places> sent{}, refused{};  // what was sent last, and what the server has refused
    DMEmbattle::Plane sender = DMEmbattle::Plane::HeroPool;
};
State state;

Places places() {
    Places placed;
    for (const EmbHeroRecord& hero : state.heroes)
        if (hero.fights()) placed[hero.fomtIdx] = hero.id;
    return placed;
}

EmbHeroRecord* find(int heroId) {
    const auto found = std::ranges::find(state.heroes, heroId, &EmbHeroRecord::id);
    return found == state.heroes.end() ? nullptr : &*found;
}

/// Adds the skills that the hero hasn't learnt yet, in the order of his slots.
void addUnlearntSkills(EmbHeroRecord& hero) {
    std::vector<SkillRecord> all;
    for (const int id : HeroM::getHeroSkillList(hero.id)) {
        const auto known = std::ranges::find(*hero.skills, id, &SkillRecord::id);
        all.push_back(known == hero.skills->end() ? SkillRecord{.id = id, .level = 0} : *known);
    }
    hero.skills = std::move(all);
}

auto rankOf(const EmbHeroRecord& hero) {
    return std::tuple(hero.fomtIdx != 0, hero.level, hero.color, hero.power, hero.id);
}

/// The heroes as save requests name them, from place 6 to place 1.
Value request(const Places& placed) {
    if (placed.empty()) return {{"HFmtIf", "[]"}};
    Value heroes = Value::list();
    for (auto entry = placed.rbegin(); entry != placed.rend(); ++entry)
        heroes.push({{"FmtIdx", entry->first}, {"HeroID", entry->second}});
    return {{"HFmtIf", heroes}};
}

}  // namespace

EmbHeroRecord EmbHeroRecord::read(const Value& entry) {
    EmbHeroRecord hero{.id = entry["KindID"].integer(),
                       .level = entry["Level"].amount(),
                       .color = entry["Color"].amount(),
                       .star = entry["StarLv"].within(0, HeroM::kMostStars),
                       .power = entry["Power"].amount(),
                       .fomtIdx = entry["FomtIdx"].integer(),
                       .isDeath = entry["IsDeath"].integer() == 1,
                       .careerId = entry["CareerID"].integer()};
    if (entry.has("Attr2")) hero.attr = AttrBlock::read(entry["Attr2"]);
    if (entry.has("SkillIf")) hero.skills.emplace();
    for (const Value& skill : entry["SkillIf"].items())
        if (skill["ID"].integer() != 0) hero.skills->push_back(SkillRecord::read(skill));
    return hero;
}

RuneRecord RuneRecord::read(const Value& entry) {
    return {.id = entry["RuneID"].integer(),
            .slot = entry["RuneFomtID"].integer(),
            .level = entry["RuneLevel"].amount(),
            .power = entry["RunePower"].amount()};
}

std::vector<RuneRecord> RuneRecord::readAll(const Value& list) {
    std::vector<RuneRecord> runes;
    for (const Value& entry : list.items())
        if (entry["RuneID"].integer() != 0) runes.push_back(read(entry));
    return runes;
}

std::vector<RuneRecord> RuneRecord::readLoaded(const Value& reply) {
    return readAll(reply[reply.has("RuneLst") ? "RuneLst" : "RuneList"]);
}

void DMEmbattle::open(EmbType type) {
    state = {.type = type, .isAwaited = true};
    NetController::sendMsg(requestsOf(type).open);
}

bool DMEmbattle::InitData(EmbType type, const Value& reply) {
    if (type != state.type) return false;
    state.runes = RuneRecord::readLoaded(reply);
    if (!std::exchange(state.isAwaited, false)) return false;
    state.heroes = readList<EmbHeroRecord>(reply, "HeroLst", "HeroNum");
    for (EmbHeroRecord& hero : state.heroes)
        if (hero.skills) addUnlearntSkills(hero);
    std::ranges::sort(state.heroes, std::greater{}, rankOf);
    state.saved = places();
    return true;
}

void DMEmbattle::InitTowerData(const Value& reply) {
    if (state.type != EmbType::Tower) return;
    for (const EmbHeroRecord& fighter : readList<EmbHeroRecord>(reply, "MycInfo", "MycNum"))
        if (EmbHeroRecord* known = find(fighter.id)) *known = fighter;
    state.saved = places();
}

const std::vector<EmbHeroRecord>& DMEmbattle::getHeroData() {
    return state.heroes;
}

std::vector<const EmbHeroRecord*> DMEmbattle::countPlaceWithShow() {
    std::vector<const EmbHeroRecord*> fighters;
    for (int place = kPlaces; place > 0; --place)
        for (const EmbHeroRecord& hero : state.heroes)
            if (hero.fomtIdx == place && hero.fights()) fighters.push_back(&hero);
    return fighters;
}

const EmbHeroRecord* DMEmbattle::getHeroByPos(int place) {
    for (const EmbHeroRecord& hero : state.heroes)
        if (hero.fomtIdx == place) return &hero;
    return nullptr;
}

bool DMEmbattle::judgePutInConfig(int heroId) {
    const EmbHeroRecord* hero = find(heroId);
    return hero && !hero->isDeath && hero->fomtIdx == 0 && places().size() < kMostHeroes;
}

bool DMEmbattle::addHeroWithPlace(int heroId) {
    if (!judgePutInConfig(heroId)) return false;
    std::vector<int> free;
    for (int place = 1; place <= kPlaces; ++place)
        if (!getHeroByPos(place)) free.push_back(place);
    if (free.size() < 2) return false;
    find(heroId)->fomtIdx = free.front();
    return true;
}

void DMEmbattle::takeOutWithPlace(int heroId) {
    if (EmbHeroRecord* hero = find(heroId)) hero->fomtIdx = 0;
}

bool DMEmbattle::exchangeSpace(int from, int to) {
    const EmbHeroRecord *mover = getHeroByPos(from), *other = getHeroByPos(to);
    if (from == to || to < 1 || to > kPlaces || !mover || mover->isDeath || (other && other->isDeath)) return false;
    if (other) find(other->id)->fomtIdx = from;
    find(mover->id)->fomtIdx = to;
    return true;
}

const std::vector<RuneRecord>& DMEmbattle::getRunes() {
    return state.runes;
}

void DMEmbattle::setRunes(std::vector<RuneRecord> runes) {
    state.runes = std::move(runes);
}

void DMEmbattle::renewRunes() {
    NetController::sendMsg(requestsOf(state.type).open, {{"Ext", 0}}, false);
}

int DMEmbattle::calculatePower() {
    int power = 0;
    for (const EmbHeroRecord* hero : countPlaceWithShow()) power += hero->power;
    for (const RuneRecord& rune : state.runes) power += rune.power;
    return power;
}

bool DMEmbattle::closeWithSendMsg(Plane plane) {
    const Places now = places();
    if (now == state.saved || (plane == Plane::HeroPool && now == state.refused)) return false;
    state.sent = now;
    state.sender = plane;
    state.refused.reset();
    NetController::sendMsg(requestsOf(state.type).save, request(now));
    NotificationCenter::postEvent(RefreshArean{});
    return true;
}

std::optional<DMEmbattle::Plane> DMEmbattle::saved() {
    if (!state.sent) return {};
    state.saved = *std::exchange(state.sent, {});
    return state.sender;
}

void DMEmbattle::refused() {
    state.refused = std::exchange(state.sent, {});
}

bool DMEmbattle::unanswered() {
    return std::exchange(state.sent, {}).has_value();
}
