#include "arena/ArenaFightLog.h"

#include "arena/ArenaM.h"
#include "battle/BattleM.h"
#include "config/GlobalConfig.h"
#include "engine/Button.h"
#include "engine/RichText.h"
#include "engine/ScrollView.h"
#include "engine/Slider.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "messages/MsgID.h"

namespace {

constexpr float kApart = 8, kLine = 7;
constexpr std::size_t kBesideDoodle = 2;  // so many entries leave the keeper's drawing free
constexpr double kWriting = 1.2;          // seconds that the keeper holds his chalk up
constexpr double kBetweenTwitches = 3.4;
constexpr float kTwitch = 9;  // degrees
constexpr Color kNumber{0x9b, 0xea, 0x7a};
constexpr int kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;

/// Writes one entry, piece by piece.
class Teller {
public:
    explicit Teller(RichText& line) : line_(line) {}

    Teller& say(const std::string& words) { return write(words, ccs::COLOR_WHITE); }
    /// Languages that need no words in a place have a blank there.
    Teller& tell(const char* key) {
        const std::string words = getTips(key);
        return words == " " ? *this : say(words);
    }
    /// Chinese parts stand apart by commas. English ones bring their own marks.
    Teller& pause() { return say(config::LANGUAGE == "EN" ? "" : punctuated("", ',')); }
    Teller& number(int number) { return write(std::to_string(number), kNumber); }
    Teller& name(const std::string& name) { return write("【" + name + "】", ccs::kGold); }

    void age(int seconds) {
        say(" ");
        for (const auto& [unit, name] : {std::pair{kDay, "daybefore"}, {kHour, "hourbefore"}, {kMinute, "minbefore"}})
            if (seconds >= unit)
                return void(write(captioned(fmt::format("{}{}", seconds / unit, getTips(name)), ""), kNumber));
    }

    /// Tells what the fight has brought, and says whether that was anything.
    bool rewards(const ArenaLogEntry& entry) {
        const std::pair<const char*, int> gains[] = {
            {"andgetskill", entry.skillPoints}, {"onlygold", entry.coins}, {"honorvalue", entry.honour}};
        bool any = false;
        for (const auto& [key, count] : gains) {
            if (count == 0) continue;
            tell(any ? "andmore" : "andget").tell(key).say(" ").number(count);
            any = true;
        }
        return any;
    }

private:
    Teller& write(const std::string& text, Color color) {
        line_.text(text, ccs::outlined(17, color, 1.7f));
        return *this;
    }

    RichText& line_;
};

void tellChallenge(Teller& teller, const ArenaLogEntry& entry) {
    teller.tell("youfightwho").name(entry.other);
    if (!entry.challengerWon) {
        teller.tell("youloseandranknochange");
        if (teller.rewards(entry)) teller.tell("thefightreward");
        return;
    }
    if (entry.rankAfter < entry.rankBefore)
        teller.pause().tell("youwined").pause().tell("yourankupto").number(entry.rankAfter).tell("ranktipname");
    else
        teller.tell("youwined");
    teller.rewards(entry);
    teller.tell("thefightreward");
}

void tellDefence(Teller& teller, const ArenaLogEntry& entry) {
    teller.tell("youtobe").name(entry.other).tell("fightwho").pause();
    if (!entry.challengerWon) {
        teller.tell("youwintoen").pause().tell("protectyouselfagain");
        return;
    }
    if (entry.rankAfter == entry.rankBefore) return void(teller.tell("youlosebutkeeprank"));
    teller.tell("youloserankdownto").number(entry.rankBefore).tell("ranktipname").pause().tell("resetgetback");
}

/// Lets an ear of the keeper twitch twice, again and again.
void twitch(Node& ear, float degrees) {
    const Action once = sequence({rotateTo(0.06, degrees), rotateTo(0.1, 0).ease(Ease::SineInOut)});
    ear.run(sequence({delay(kBetweenTwitches), once, once}).forever());
}

}  // namespace

void ArenaFightLog::onEnter() {
    twitch(get("LeftEar"), kTwitch);
    twitch(get("RightEar"), -kTwitch);
    get<ScrollView>("ScrollView_FightLog").setSlider(get<Slider>("Slider_Log"));
    listen(msgid_P_GET_RACELOG_ACK, [this] { loadFightLog(); });
}

void ArenaFightLog::loadFightLog() {
    ScrollView& view = get<ScrollView>("ScrollView_FightLog");
    view.inner().removeChildren();
    std::vector<RichText*> lines;
    float height = 0;
    for (const ArenaLogEntry& entry : ArenaM::getArenaLogData()) {
        RichText& line = view.inner().add<RichText>(view.size().width, kLine);
        auto replay =
            std::make_unique<Button>(res::picture("comm_playback_normal"), res::picture("comm_playback_pressed"));
        replay->setName(fmt::format("Replay{}", lines.size() + 1));
        replay->setSize(Size{34, 34});
        onTap(*replay, [idx = entry.idx] { BattleM::request(msgid_P_REPLAY_REQ, {{"Type", 0}, {"LogIdx", idx}}); });
        line.node(std::move(replay));
        Teller teller(line);
        teller.age(entry.secondsAgo);
        entry.challenged ? tellChallenge(teller, entry) : tellDefence(teller, entry);
        height += line.size().height + kApart;
        lines.push_back(&line);
    }
    view.setInnerSize({view.size().width, height});
    float top = view.inner().size().height;
    for (RichText* line : lines) {
        line->setAnchor(0, 1);
        line->setPosition(0, top);
        top -= line->size().height + kApart;
    }
    get("NoFights").setVisible(lines.empty());
    get("Doodle").setVisible(lines.size() <= kBesideDoodle);
    if (lines.empty()) return;
    Sprite& keeper = get<Sprite>("Writer");
    keeper.setPicture(res::picture("arena_keeper_up"));
    performWithDelay([&keeper] { keeper.setPicture(res::picture("arena_keeper")); }, kWriting);
}
