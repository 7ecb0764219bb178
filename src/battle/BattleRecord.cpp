#include "battle/BattleRecord.h"

#include "catalogue/AttribM.h"
#include "framework/Reply.h"
#include "messages/Constants.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace {

using Record = BattleRecord;

constexpr double kLargestNumber = 1e9;
constexpr std::size_t kMostWaves = 20, kMostFighters = 6, kMostRunes = 4, kMostEntries = 100;
constexpr int kPlaces = 6;
// A buff that drains life is shown like one that lowers it.
constexpr int kBuffDrain = 20, kBuffLower = 3;

/// Reads a reply and notices whatever can't be. Reading goes on then, and `sound` is false in the end.
class Reader {
public:
    bool sound = true;

    Record::Wave wave(const Value& entry) {
        Record::Wave read;
        read.own = team(entry["MyInfo"]);
        read.foes = team(entry["EnInfo"]);
        read.lost = entry["BRet"].integer() != 0;
        read.standing = list(entry["AddBuffInfo"], &Reader::buff);
        read.steps = list(entry["BattleInfo"], &Reader::step, G_DEF::MAX_BATTLE_ROUND_NUM);
        return read;
    }

    void lifeAtEnd(std::map<FighterId, int>& life, const Value& entries, bool own) {
        for (const Value& entry : entries.items())
            if (entry["KindID"].integer() != 0)
                life[fighterId(own, between(entry["FomtIdx"], 1, kPlaces))] = number(entry["HP"]);
    }

private:
    int number(const Value& value) {
        const double read = value.number();
        if (std::abs(read) <= kLargestNumber) return static_cast<int>(read);
        sound = false;
        return 0;
    }
    int between(const Value& value, int least, int most) {
        const int read = number(value);
        if (read < least || read > most) sound = false;
        return std::clamp(read, least, most);
    }
    FighterId fighter(const Value& info, int at) {
        return fighterId(between(info[at], 0, 1) == 1, between(info[at + 1], 0, kPlaces));
    }

    template <class Entry>
    std::vector<Entry> list(const Value& entries, Entry (Reader::*read)(const Value&),
                            std::size_t most = kMostEntries) {
        if (entries.size() > most) sound = false;
        std::vector<Entry> all;
        for (const Value& entry : entries.items())
            if (all.size() < most) all.push_back((this->*read)(entry));
        return all;
    }
    /// The numbers of an entry, whose positions have fixed meanings.
    static const Value& numbers(const Value& entry) { return entry.has("Info") ? entry["Info"] : entry; }

    Record::Hit hit(const Value& entry) {
        const Value& info = numbers(entry);
        Record::Hit read{.target = fighter(info, 0),
                         .change = number(info[3]),
                         .dodged = info[5].integer() == 1,
                         .critical = info[6].integer() == 1,
                         .blocked = info[7].integer() == 1,
                         .immunity = between(info[9], 0, 2),
                         .anger = number(info[10])};
        for (const Record::Buff& placed : list(entry["AddBuffInfo"], &Reader::buff)) read.buffs.push_back(placed.buff);
        return read;
    }

    Record::SkillEffect skillEffect(const Value& entry) {
        const Value& info = numbers(entry);
        return {.source = fighter(info, 0),
                .kind = static_cast<Record::Kind>(between(info[2], 1, static_cast<int>(Record::Kind::CopySkill))),
                .target = fighter(info, 3),
                .change = number(info[5]),
                .skill = number(info[6])};
    }

    Record::BuffEffect buffEffect(const Value& entry) {
        const Value& info = numbers(entry);
        Record::BuffEffect read{fighter(info, 0), number(info[2]), number(info[3]), number(info[4])};
        if (read.buff != kBuffDrain) return read;
        read.buff = kBuffLower;
        read.attribute = AttribM::HP;
        return read;
    }

    Record::Buff buff(const Value& entry) {
        const Value& info = numbers(entry);
        return {fighter(info, 0), number(info[2]), number(info[3]), number(info[4])};
    }

    Record::Elements elements(const Value& entry) {
        const Value& info = numbers(entry);
        return {.own = between(info[0], 0, 1) == 1,
                .element = static_cast<RuneElementID>(between(info[1], 1, 4)),
                .count = between(info[2], 0, 1000),
                .dropped = info[3].integer() == 1};
    }

    Record::Passive passive(const Value& entry) {
        const Value& info = entry["Info"];
        return {.owner = fighter(info, 0),
                .skill = number(info[2]),
                .effects = list(counted(entry, "SEffectInfo", "SEffectNum"), &Reader::skillEffect),
                .buffEffects = list(entry["BuffEInfo"], &Reader::buffEffect),
                .buffs = list(counted(entry, "AddBuffInfo", "AddBuffNum"), &Reader::buff)};
    }
    /// The entries of a list that its count tells of. Empty ones may stand behind them.
    static Value counted(const Value& from, const char* list, const char* count) {
        const std::span<const Value> entries = entriesOf(from, list, count);
        return Value::List(entries.begin(), entries.end());
    }

    Record::Step step(const Value& entry) {
        const Value& action = entry["AttackInfo"];
        const int type = between(entry["AttackType"], 0, 2);
        Record::Step read;
        read.type = type == 2               ? Record::Step::Type::Rune
                    : action.has("SkillID") ? Record::Step::Type::Skill
                                            : Record::Step::Type::Attack;
        read.round = number(entry["RoundIdx"]);
        read.own = between(entry["MyFlag"], 0, 1) == 1;
        read.place = between(entry["FomtIdx"], 1, kPlaces);
        read.skill = number(action["SkillID"]);
        read.anger = number(entry["AngryNum"]);
        read.before = list(entry["BuffEInfo"], &Reader::buffEffect);

        const Value& hits = action["AttCInfo"];
        if (hits.has("Info"))
            read.hits.push_back(hit(hits));
        else
            read.hits = list(hits, &Reader::hit);
        std::erase_if(read.hits, [](const Record::Hit& one) { return one.target == 0; });
        read.effects = list(action["SEffectInfo"], &Reader::skillEffect);
        read.buffEffects = list(action["BuffEInfo"], &Reader::buffEffect);
        read.passives = list(action["PSInfo"], &Reader::passive, G_DEF::MAX_PS_PER_ATTACK);
        read.buffs = list(action["AddBuffInfo"], &Reader::buff);
        if (action["RuneEleNum"].integer() > 0) read.gained = list(action["RuneEleInfo"], &Reader::elements);
        if (action["DecRuneEleNum"].integer() > 0) read.spent = list(action["DecRuneEleInfo"], &Reader::elements);

        if (entry["ClrBuffEN"].integer() == 1 && !entry["ClrBuffEI"].empty()) {
            const Value& info = numbers(entry["ClrBuffEI"][0]);
            read.transferEnd =
                Record::TransferEnd{.target = fighter(info, 0),
                                    .change = number(info[4]),
                                    .gainer = fighterId(info[0].integer() == 0, between(info[5], 0, kPlaces))};
        }
        if (entry["ClrBuffNum"].integer() > 0) read.ended = list(entry["ClrBuffInfo"], &Reader::buff);
        return read;
    }

    Record::Fighter fighterOf(const Value& entry) {
        const Value& attributes = entry["Attr2"];
        Record::Fighter read{.kind = number(entry["KindID"]),
                             .level = number(entry["Level"]),
                             .place = between(entry["FomtIdx"], 0, kPlaces),
                             .life = std::max(number(attributes["HP"]), 0),
                             .fullLife = number(attributes["FullHp"]),
                             .immunity = between(entry["State"], 0, 2),
                             .color = number(entry["Color"]),
                             .star = number(entry["Star"]),
                             .anger = std::clamp(number(entry["IniAngry"]), 0, 100),
                             .showsAnger = entry["AngryFlag"].integer() == 1};
        read.fullLife = std::max(read.fullLife, read.life);
        return read;
    }

    Record::Rune rune(const Value& entry) {
        return {.id = number(entry["RuneID"]),
                .place = between(entry["FmtIdx"], 1, static_cast<int>(kMostRunes)),
                .charge = 0};
    }

    Record::Team team(const Value& entry) {
        Record::Team read{.name = entry["DispName"].text(),
                          .level = number(entry["PlayerLevel"]),
                          .power = number(entry["PlayerPower"]),
                          .fighters = list(entry["ObjInfo"], &Reader::fighterOf, kMostFighters),
                          .runes = list(entry["RuneInfo"], &Reader::rune, kMostRunes),
                          .elements = {}};
        std::erase_if(read.fighters, [](const Record::Fighter& one) { return one.kind == 0; });
        std::set<int> places;
        for (const Record::Fighter& one : read.fighters)
            if (one.place == 0 || !places.insert(one.place).second) sound = false;
        for (Record::Rune& one : read.runes) one.charge = std::max(number(entry["RuneCD"][one.place - 1]), 0);
        for (RuneElementID element : kRuneElements)
            read.elements[element] = std::max(number(entry["EleInfo"][static_cast<int>(element) - 1]), 0);
        return read;
    }
};

}  // namespace

std::vector<FighterId> BattleRecord::Step::targets() const {
    std::vector<FighterId> all;
    auto aimAt = [&](FighterId target) {
        if (target != 0 && std::ranges::find(all, target) == all.end()) all.push_back(target);
    };
    for (const Hit& hit : hits) aimAt(hit.target);
    if (all.empty() && type != Type::Attack)
        for (const Buff& buff : buffs) aimAt(buff.target);
    return all;
}

const BattleRecord::Fighter* BattleRecord::Wave::find(FighterId id) const {
    for (const Fighter& fighter : team(isOwn(id)).fighters)
        if (fighter.place == placeOf(id)) return &fighter;
    return nullptr;
}

bool BattleRecord::won() const {
    return std::ranges::none_of(waves, &Wave::lost);
}

bool BattleRecord::isRoundOut() const {
    return !waves.empty() && waves.back().lost && waves.back().steps.size() == G_DEF::MAX_BATTLE_ROUND_NUM;
}

std::optional<BattleRecord> BattleRecord::read(const Value& reply) {
    const Value& waves = reply["BattleIf"];
    if (reply["ErrCode"].integer() != 0 || waves.empty() || waves.size() > kMostWaves) return {};
    Reader reader;
    BattleRecord record;
    for (const Value& entry : waves.items()) record.waves.push_back(reader.wave(entry));
    const Value& last = waves[waves.size() - 1];
    reader.lifeAtEnd(record.lifeAtEnd, last["MyHeroInfo"], true);
    reader.lifeAtEnd(record.lifeAtEnd, last["EnHeroInfo"], false);
    const bool fought = std::ranges::all_of(
        record.waves, [](const Wave& wave) { return !wave.own.fighters.empty() && !wave.foes.fighters.empty(); });
    if (!reader.sound || !fought) return {};
    return record;
}
