#include "battle/FightLog.h"

#include "base/Files.h"
#include "base/Log.h"
#include "catalogue/AttribM.h"
#include "catalogue/HeroM.h"
#include "catalogue/RuneM.h"
#include "config/GlobalConfig.h"

#include <map>
#include <optional>

namespace {

constexpr const char* kFile = "CheckFight.txt";
constexpr std::size_t kNameWidth = 11;  // bytes
constexpr int kRune = 2;                // the type of a rune's step
constexpr int kUnknown = -1;            // in the place of a fighter: the damage that nobody has dealt

const std::string& rule(char sign, std::size_t length) {
    static std::map<std::pair<char, std::size_t>, std::string> rules;
    return rules.try_emplace({sign, length}, length, sign).first->second;
}

const Value& infoOf(const Value& entry) {
    return entry.has("Info") ? entry["Info"] : entry[0];
}

/// Names a skill effect by its number, from 1.
const char* effectName(int kind) {
    constexpr const char* kNames[] = {"吸血",     "回复", "反弹伤害",          "反击伤害", "目标转移伤害",
                                      "伤害友方", "重生", "吞噬敌方",          "吞噬友方", "回复术",
                                      "追击",     "牺牲", "释放自己刚放的技能"};
    return kind >= 1 && kind <= static_cast<int>(std::size(kNames)) ? kNames[kind - 1] : nullptr;
}

/// Writes one wave.
class WaveLog {
public:
    WaveLog(const Value& wave, std::string& text) : wave_(wave), text_(text) {
        for (int own : {0, 1})
            for (const Value& fighter : team(own)["ObjInfo"].items()) {
                const int life = fighter["Attr2"]["HP"].integer();
                life_[{own, fighter["FomtIdx"].integer()}] = {life, life, 0};
            }
    }

    void write() {
        writeTeam(1, "我方");
        writeTeam(0, "敌方");
        line("总攻击回合：{}", wave_["RoundN"].integer());
        int number = 0;
        for (const Value& step : wave_["BattleInfo"].items()) writeStep(step, ++number);
    }

    void writeSums() {
        line("对比下前后端计算的结果：");
        for (int own : {1, 0}) {
            line("{}：", own ? "我方" : "敌方");
            for (const auto& [place, sum] : life_)
                if (place.first == own && place.second != kUnknown)
                    line("\t{} MaxHP= {} \tHP= {} \tHurt= {}", name(own, place.second), sum.full, sum.life, sum.hurt);
            line("其余伤害：{}", life_[{own, kUnknown}].hurt);
        }
        text_ += "\n\n\n\n";
    }

private:
    using Place = std::pair<int, int>;  // the side, 1 for the player's own, and the place there
    struct Sum {
        int full = 0, life = 0, hurt = 0;
    };

    template <class... Arguments>
    void line(fmt::format_string<Arguments...> format, Arguments&&... arguments) {
        text_ += fmt::format(format, std::forward<Arguments>(arguments)...) + "\n";
    }

    const Value& team(int own) const { return wave_[own ? "MyInfo" : "EnInfo"]; }

    static std::string field(int own, std::string name, int place) {
        if (name.size() < kNameWidth) name.insert(0, kNameWidth - name.size(), ' ');
        return fmt::format("{}【{}{}】", own ? "我方" : "敌方", name, place);
    }
    std::string name(int own, int place) const {
        for (const Value& fighter : team(own)["ObjInfo"].items())
            if (fighter["FomtIdx"].integer() == place)
                return field(own, HeroM::getDBByID(fighter["KindID"].integer())["Name_CN"].text(), place);
        return field(own, {}, place);
    }
    /// Names the rune of a slot, or the fighter of that place when the slot is empty.
    std::string runeName(int own, int place) const {
        constexpr const char* kSeries[] = {"火陷-：", "闪电-雷神：", "圣神-圣天使：", "黑暗-："};
        for (const Value& rune : team(own)["RuneInfo"].items()) {
            if (rune["FmtIdx"].integer() != place) continue;
            const Value& row = RuneM::getDB(rune["RuneID"].integer());
            const int series = row["Sequence"].integer();
            return field(own, (series >= 0 && series < 4 ? kSeries[series] : "") + row["Name_CN"].text(), place);
        }
        return name(own, place);
    }

    void writeTeam(int own, const char* side) {
        const Value& members = team(own);
        line("{}上阵人员：{}", side, members["ObjNum"].integer());
        for (const Value& fighter : members["ObjInfo"].items()) {
            const int place = fighter["FomtIdx"].integer();
            line("\t{}站位:{}血量:{}", name(own, place), place, fighter["Attr2"]["HP"].integer());
        }
        line("{}上阵符文：{}", side, members["RuneNum"].integer());
        for (const Value& rune : members["RuneInfo"].items()) {
            const int place = rune["FmtIdx"].integer();
            line("\t{}站位:{}", runeName(own, place), place);
        }
    }

    void writeStep(const Value& step, int number) {
        const Value& action = step["AttackInfo"];
        const Place actor{step["MyFlag"].integer(), step["FomtIdx"].integer()};
        const bool rune = step["AttackType"].integer() == kRune;
        line("回合{}：{}", rule('-', 53), number);
        line("{}攻击：", rune ? runeName(actor.first, actor.second) : name(actor.first, actor.second));

        writeBuffEffects(step, "BuffEInfo", "BuffENum", "\t", {});
        writeHits(action, actor);
        writeSkillEffects(action, "\t", actor, rune);
        writeBuffEffects(action, "BuffEInfo", "BuffENum", "\t", actor);
        for (const Value& passive : counted(action, "PSInfo", "PSNum")) {
            const Value& info = infoOf(passive);
            const Place owner{info[0].integer(), info[1].integer()};
            line("\t被动反击：{}", name(owner.first, owner.second));
            writeSkillEffects(passive, "\t\t", owner, false);
            writeBuffEffects(passive, "BuffEInfo", "BuffENum", "\t\t", owner);
            writeBuffs(passive, "AddBuffInfo", "AddBuffNum", "增加");
        }
        writeBuffs(action, "AddBuffInfo", "AddBuffNum", "增加");
        writeBuffEffects(step, "ClrBuffEI", "ClrBuffEN", "\t", {});
        writeBuffs(step, "ClrBuffInfo", "ClrBuffNum", "移除");
        text_ += "\n";
    }

    /// Gives the entries of a list up to its count. Without a count there are none.
    static Value::List counted(const Value& from, const char* list, const char* count) {
        Value::List entries = from[list].items();
        const auto most = static_cast<std::size_t>(std::max(from[count].integer(), 0));
        if (entries.size() > most) entries.resize(most);
        return entries;
    }

    void change(const Place& who, int attribute, int value, const std::optional<Place>& dealer) {
        if (attribute != AttribM::HP) return;
        life_[who].life += value;
        if (dealer) life_[*dealer].hurt += value;
    }

    void writeHits(const Value& action, const Place& actor) {
        const Value& hits = action["AttCInfo"];
        Value::List entries = hits.isObject() ? Value::List{hits} : hits.items();
        if (!hits.isObject() && action["AttCNum"].integer() <= 0) entries.clear();
        for (const Value& entry : entries) {
            const Value& info = infoOf(entry);
            const Place target{info[0].integer(), info[1].integer()};
            if (info.empty() || target == Place{}) continue;
            line("\tAttCInfo:{} 属性[{}] 变化：{}", name(target.first, target.second), info[2].integer(),
                 info[3].integer());
            change(target, info[2].integer(), info[3].integer(), actor);
        }
    }

    void writeSkillEffects(const Value& from, const char* indent, const Place& dealer, bool rune) {
        for (const Value& entry : counted(from, "SEffectInfo", "SEffectNum")) {
            const Value& info = infoOf(entry);
            const Place source{info[0].integer(), info[1].integer()}, target{info[3].integer(), info[4].integer()};
            const char* effect = effectName(info[2].integer());
            line("{}SEffectInfo:攻方:{}", indent,
                 rune ? runeName(source.first, source.second) : name(source.first, source.second));
            line("{}目标:{}{}", indent, name(target.first, target.second),
                 effect ? fmt::format("{}[{}]", effect, info[5].integer()) : "");
            change(target, AttribM::HP, info[5].integer(), dealer);
        }
    }

    void writeBuffEffects(const Value& from, const char* list, const char* count, const char* indent,
                          std::optional<Place> dealer) {
        for (const Value& entry : counted(from, list, count)) {
            const Value& info = infoOf(entry);
            const Place target{info[0].integer(), info[1].integer()};
            const int attribute = info[3].integer(), value = info[4].integer();
            line("{}{}:{} 属性[{}] 变化：{}", indent, list, name(target.first, target.second), attribute, value);
            if (!dealer && attribute == AttribM::HP && value < 0) dealer = Place{1 - target.first, kUnknown};
            change(target, attribute, value, dealer);
        }
    }

    void writeBuffs(const Value& from, const char* list, const char* count, const char* what) {
        for (const Value& entry : counted(from, list, count)) {
            const Value& info = infoOf(entry);
            line("\t\t{}:{}{}buff[{},{},{}]", list, name(info[0].integer(), info[1].integer()), what, info[2].integer(),
                 info[3].integer(), info[4].integer());
        }
    }

    const Value& wave_;
    std::string& text_;
    std::map<Place, Sum> life_;
};

bool write(const Value& reply, std::string& text) {
    const Value::List& waves = reply["BattleIf"].items();
    text = fmt::format("战斗开始{}begin.\n", rule('=', 70));
    if (reply.has("BattleNum") && reply["BattleNum"].integer() != static_cast<int>(waves.size())) {
        text += "Error\n";
        return false;
    }
    text += fmt::format("战斗总场次：{}\n", waves.size());
    for (std::size_t i = 0; i < waves.size(); ++i) {
        text += fmt::format("开始第{}场{}aaaaa：\n", i + 1, rule('-', 54));
        WaveLog wave(waves[i], text);
        wave.write();
        text += fmt::format("第{}场结束{}aaaaa：\n", i + 1, rule('-', 54));
        wave.writeSums();
    }
    text += fmt::format("战斗结束{}end.\n", rule('=', 70));
    return true;
}

}  // namespace

bool fightlog::CheckFightData(const Value& reply) {
    if (config::INTRANET != 1) return true;
    std::string text;
    const bool sound = write(reply, text);
    files::write(files::writableFolder() + kFile, text);
    echoInfo("{}", text);
    return sound;
}
