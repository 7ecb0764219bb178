#include "battle/BattleTexts.h"

#include "catalogue/RuneM.h"
#include "catalogue/SkillM.h"
#include "engine/Digits.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "framework/ResM.h"
#include "framework/Screen.h"
#include "framework/ccs.h"

#include <algorithm>
#include <cstdlib>
#include <limits>

namespace {

constexpr int kZ = 1100;

// Numbers: digits of a strip that begins with the sign. Their outlines flow into each other.
constexpr Size kDigit{20, 28};
constexpr float kDigitsApart = 16.5f;
constexpr char kFirstDigit = '/';
constexpr float kNumberAside = 30, kCriticalLarger = 0.5f, kNumberRises = 50;
constexpr double kNumberStays = 1.4, kRiseTime = 1.2;
constexpr int kRiseTag = 1;

// Texts
constexpr float kTextSize = 40, kTextOutline = 2.5f;
constexpr double kGrow = 0.2, kSkillNameStays = 1.1, kWordFades = 1, kRuneNameStays = 2;
constexpr float kRuneNameHeight = 350;

// The search for a free place. Costs are those of a point of the way, or of a covered point.
constexpr float kStep = 6, kFarthestUp = 108, kFarthestDown = 24, kFarthestAside = 60;
constexpr float kCostOfUp = 1, kCostAside = 1.2f, kCostOfDown = 2;
constexpr float kCostOfDial = 1, kCostOfText = 0.25f, kCostOfBars = 0.08f, kCostOfArrows = 0.03f, kCostOfHead = 0.06f;
constexpr float kTooFar = 90, kEdge = 8;
constexpr double kVanishes = 0.1;
// On the screen: the dials in the corners with the names below them, and the row of runes between them.
constexpr Rect kDials[] = {{0, 498, 148, 142}, {812, 498, 148, 142}, {148, 588, 664, 52}};

float area(const Rect& box) {
    return box.width * box.height;
}
float shared(const Rect& one, const Rect& other) {
    const float width = std::min(one.right(), other.right()) - std::max(one.x, other.x);
    const float height = std::min(one.top(), other.top()) - std::max(one.y, other.y);
    return std::max(width, 0.0f) * std::max(height, 0.0f);
}
Rect around(Vec2 middle, Size size) {
    return {middle.x - size.width / 2, middle.y - size.height / 2, size.width, size.height};
}
Rect onGround(const Battlefield& field, const Rect& screen) {
    const Vec2 low = field.fromScreen({screen.x, screen.y}), high = field.fromScreen({screen.right(), screen.top()});
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Label& addText(Node& ground, const std::string& text, Color color) {
    Label& label = ground.add<Label>(text, ccs::outlined(kTextSize, color, kTextOutline));
    label.setZ(kZ);
    return label;
}

}  // namespace

Rect BattleTexts::Text::box() const {
    return around(node->position(), size);
}

/// Puts a text on the ground. Older texts of the same fighter have to make way for it; it avoids the others.
void BattleTexts::put(const Text& text) {
    std::erase_if(texts_, [](const Text& old) { return !old.node; });
    std::vector<Cover> all = covers();
    for (const Text& old : texts_)
        if (old.who != text.who) all.push_back({old.box(), kCostOfText});
    text.node->setPosition(bestPlace(text, all).middle);
    makeWay(text);
    texts_.push_back(text);
}

/// Moves what a new text would cover, and keeps numbers from rising into it. A number that finds no place near its
/// fighter goes at once; a word fades in too slowly to have been read by then.
void BattleTexts::makeWay(const Text& newest) {
    const auto vanish = [](const Text& old) { old.node->run(sequence({fadeOut(kVanishes), removeSelf()})); };
    std::erase_if(texts_, [&](const Text& old) {
        const bool saysTheSame = old.who == newest.who && old.word && old.word == newest.word;
        if (saysTheSame) vanish(old);
        return saysTheSame;
    });
    for (const Text& old : texts_) {
        Rect way = old.box();
        way.height += kNumberRises;
        if (shared(way, newest.box()) > 0) old.node->stopAction(kRiseTag);
        if (shared(old.box(), newest.box()) == 0) continue;
        std::vector<Cover> all = covers();
        all.push_back({newest.box(), kCostOfText});
        for (const Text& other : texts_)
            if (&other != &old) all.push_back({other.box(), kCostOfText});
        const Place place = bestPlace(old, all);
        if (old.word || place.cost < kTooFar)
            old.node->setPosition(place.middle);
        else
            vanish(old);
    }
}

std::vector<BattleTexts::Cover> BattleTexts::covers() const {
    std::vector<Cover> all;
    for (const Rect& dial : kDials) all.push_back({onGround(field_, dial), kCostOfDial});
    for (const auto& [id, fighter] : fighters_) {
        if (!fighter->node().visible() || fighter->node().opacity() == 0) continue;
        all.push_back({fighter->bars(), kCostOfBars});
        all.push_back({fighter->arrows(), kCostOfArrows});
        all.push_back({fighter->head(), kCostOfHead});
    }
    for (const auto& element : elements_.children())
        if (element->visible())
            all.push_back({onGround(field_, around(element->worldPosition(), element->size())), kCostOfBars});
    return all;
}

/// How far a number can rise before a dial covers it.
float BattleTexts::roomAbove(const Rect& box) const {
    float room = kNumberRises;
    for (const Rect& screen : kDials) {
        const Rect dial = onGround(field_, screen);
        if (box.right() > dial.x && box.x < dial.right()) room = std::min(room, dial.y - box.top());
    }
    return std::max(room, 0.0f);
}

/// Looks around the place where the text would like to be, so that nobody takes it for that of somebody else.
BattleTexts::Place BattleTexts::bestPlace(const Text& text, const std::vector<Cover>& covers) const {
    const Rect screen = onGround(field_, {kEdge, kEdge, Screen.width - 2 * kEdge, Screen.height - 2 * kEdge});
    const float farthestAside = kFarthestAside + text.size.width / 2;
    Place best{text.wish, std::numeric_limits<float>::infinity()};
    for (float up = -kFarthestDown; up <= kFarthestUp; up += kStep)
        for (float aside = -farthestAside; aside <= farthestAside; aside += kStep) {
            const Vec2 middle = text.wish + Vec2{aside, up};
            const Rect there = around(middle, text.size);
            float cost = std::abs(aside) * kCostAside + (up > 0 ? up * kCostOfUp : -up * kCostOfDown) +
                         (area(there) - shared(there, screen)) * kCostOfDial;
            for (const Cover& cover : covers) {
                if (cost >= best.cost) break;
                cost += shared(there, cover.box) * cover.cost;
            }
            if (cost < best.cost) best = {middle, cost};
        }
    return best;
}

void BattleTexts::number(const BattleFighter& fighter, int amount, bool gain, bool critical) {
    StripLabel& digits = ground_.add<StripLabel>(kFirstDigit + std::to_string(std::abs(static_cast<long>(amount))),
                                                 res::picture(gain ? "comm_num_green" : "comm_num_red"), kDigit,
                                                 kFirstDigit, kDigitsApart);
    digits.setName("LifeChange");
    const float scale = critical ? 1 + kCriticalLarger : 1;
    const Size size{digits.size().width * scale, digits.size().height * scale};
    digits.setZ(kZ);
    digits.setOpacity(0);
    digits.run(fadeIn(0.3));
    digits.run(
        sequence({scaleTo(0.3, scale + 0.5f), scaleTo(0.1, scale), delay(1 + kRiseTime), fadeOut(0.6), removeSelf()}));
    put({digits, size, fighter.overHead() + Vec2{size.width / 2 - kNumberAside, size.height / 2}, fighter.id()});
    digits.run(sequence({delay(kNumberStays), moveBy(kRiseTime, {0, roomAbove(texts_.back().box())})}), kRiseTag);
}

void BattleTexts::word(const cue::Word& word) {
    constexpr const char* kPictures[] = {"battle_dodge_cn", "battle_block_cn", "battle_mimmune_cn",
                                         "battle_pimmune_cn"};
    const auto fighter = fighters_.find(word.who);
    Sprite& shown = ground_.add<Sprite>(res::picture(kPictures[word.kind]));
    shown.setZ(kZ);
    shown.setOpacity(0);
    shown.run(sequence({fadeIn(kWordFades), fadeOut(kWordFades), removeSelf()}));
    put({shown, shown.size(),
         fighter != fighters_.end() ? fighter->second->overHead() : field_.fromScreen({Screen.cx, Screen.cy}), word.who,
         word.kind});
}

void BattleTexts::skillName(const cue::SkillName& name) {
    const auto fighter = fighters_.find(name.who);
    if (fighter == fighters_.end()) return;
    Label& label = addText(ground_, SkillM::getDispName(name.skill), ccs::COLOR_G_BLUE);
    label.setScale(0);
    label.run(sequence({scaleTo(kGrow, 1), delay(kSkillNameStays), scaleTo(kGrow, 0), removeSelf()}));
    put({label, label.size(), fighter->second->overHead(), name.who});
}

void BattleTexts::runeName(const cue::RuneName& name) {
    Label& label = addText(ground_, RuneM::getName(name.rune), ccs::COLOR_G_YELLOW);
    label.setPosition(field_.fromScreen({name.own ? -300.0f : 1000.0f, kRuneNameHeight}));
    label.run(sequence({moveTo(kGrow, field_.fromScreen({name.own ? 530.0f : 330.0f, kRuneNameHeight})),
                        delay(kRuneNameStays), removeSelf()}));
}
