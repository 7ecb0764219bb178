#include "tests/BlindPlayer.h"

#include "base/Chance.h"
#include "base/Clock.h"
#include "engine/Button.h"
#include "engine/Digits.h"
#include "engine/EditBox.h"
#include "engine/Hand.h"
#include "engine/RichText.h"
#include "engine/ScrollView.h"
#include "engine/Sprite.h"
#include "engine/Stage.h"
#include "engine/TouchDispatch.h"
#include "framework/SceneM.h"
#include "localworld/Lineups.h"
#include "menu/GameM.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"
#include "player/game.h"

#include <algorithm>

namespace {

// Pictures that he understands
constexpr std::string_view kHand = "comm_arrow.", kArrow = "comm_guideArrow", kDot = "comm_excl",
                           kLight = "comm_round2";
constexpr std::string_view kRing = "_ring";  // of light, round what is to be touched
constexpr std::string_view kSkip = "battle_pass";
// Where every price leads that he can't pay. Who visits certain rooms doesn't stay there.
constexpr std::string_view kDiamondSale = "UIRecharge2";
// The golden button goes on, the others lead out.
constexpr std::string_view kButtons[] = {"kit_gold", "kit_back", "comm_back", "kit_close", "kit_red"};

// How much more he wants to tap on something than on anything else
constexpr double kPointedAt = 300, kFond = 60, kNew = 10, kShines = 10;
constexpr double kWanders = 0.1;           // how often he draws his finger over the screen instead
constexpr double kHasty = 0.1;             // how often he taps twice at once
constexpr float kNear = 90;                // points from the tip of an arrow, or from a dot, to what it means
constexpr float kLeast = 40, kMost = 400;  // the size of a thing in a picture

constexpr double kFrame = 0.2, kLongestFight = 300;  // seconds
constexpr int kMostFrames = 300, kGrace = 20, kMostRounds = 12;
constexpr std::size_t kRemembered = 60, kReported = 8;  // taps

// What prices are paid with, as the game server calls it
constexpr const char* kPurses[] = {"Coin", "Gold", "Feats", "BossCoin", "RuneExp", "SkillP"};

template <class T>
const T& oneOf(const std::vector<T>& all) {
    return all[static_cast<std::size_t>(chance::share() * static_cast<double>(all.size()))];
}

Vec2 anywhere() {
    const Size screen = stage::size();
    return {static_cast<float>(chance::share()) * screen.width, static_cast<float>(chance::share()) * screen.height};
}

/// The whole numbers in a text. A comma may group their digits.
void readNumbers(const std::string& text, std::set<int>& numbers) {
    std::string digits;
    for (std::size_t i = 0; i <= text.size(); ++i) {
        const char sign = i < text.size() ? text[i] : ' ';
        if (sign >= '0' && sign <= '9') digits += sign;
        if ((sign >= '0' && sign <= '9') || (sign == ',' && !digits.empty())) continue;
        if (!digits.empty()) numbers.insert(Value(digits).integer());
        digits.clear();
    }
}

}  // namespace

/// What he sees at one glance.
struct BlindPlayer::View {
    std::vector<Thing> things;    // what takes touches and isn't covered
    std::vector<Thing> pictures;  // what has a name, and may hear touches in another way
    std::vector<Vec2> arrows;     // where they point
    std::vector<Vec2> lights;
    std::set<int> numbers;  // that he can read
    const Node *skip = nullptr, *hand = nullptr;

    void look(const Node& node) {
        if (!node.visible() || node.opacity() == 0) return;
        if (const auto* sprite = dynamic_cast<const Sprite*>(&node)) understand(*sprite);
        if (const auto* label = dynamic_cast<const Label*>(&node)) readNumbers(label->text(), numbers);
        if (const auto* digits = dynamic_cast<const Digits*>(&node)) readNumbers(digits->text(), numbers);
        if (const auto* rich = dynamic_cast<const RichText*>(&node)) readNumbers(rich->plainText(), numbers);
        if (node.touchable())
            addThing(node);
        else
            addPicture(node);
        for (const std::unique_ptr<Node>& child : node.children()) look(*child);
    }

    void followSigns() {
        for (const Vec2 tip : arrows)
            if (Thing* target = nearest(tip)) target->isPointedAt = true;
        for (const Vec2 light : lights)
            if (Thing* lit = nearest(light)) lit->shines = true;
    }

private:
    Thing* nearest(Vec2 sign) {
        Thing* found = nullptr;
        for (auto* all : {&things, &pictures})
            for (Thing& thing : *all)
                if ((thing.at - sign).length() < (found ? (found->at - sign).length() : kNear)) found = &thing;
        return found;
    }

    void understand(const Sprite& sprite) {
        const auto shows = [&](std::string_view picture) {
            return sprite.pictureName().find(picture) != std::string::npos;
        };
        if (shows(kArrow)) arrows.push_back(sprite.toWorld({sprite.size().width / 2, 0}));
        if (shows(kRing)) arrows.push_back(sprite.worldCenter());
        if (shows(kDot) || shows(kLight)) lights.push_back(sprite.worldCenter());
        if (shows(kSkip)) skip = &sprite;
        if (shows(kHand)) hand = &sprite;
        if (dynamic_cast<const Button*>(sprite.parent()) && std::ranges::any_of(kButtons, shows))
            lights.push_back(sprite.worldCenter());
    }

    /// Where its middle is covered, he takes the upper edge. Some windows close only at a tap beside them.
    void addThing(const Node& node) {
        for (const float height : {0.5f, 0.97f}) {
            const Vec2 at = node.toWorld({node.size().width / 2, node.size().height * height});
            if (TouchDispatch::under(at) != &node) continue;
            return things.push_back({at, node.name()});
        }
    }

    void addPicture(const Node& node) {
        const Size size = node.size();
        if (node.name().empty() || std::min(size.width, size.height) < kLeast ||
            std::max(size.width, size.height) > kMost)
            return;
        const Vec2 at = node.worldCenter();
        if (stage::visibleArea().contains(at) && node.hit(at) && !TouchDispatch::under(at))
            pictures.push_back({at, node.name()});
    }
};

std::string BlindPlayer::playUntil(const std::function<std::string()>& toDo, int taps) {
    std::string left = toDo();
    for (int round = 1; round <= kMostRounds && !left.empty(); ++round) {
        if (std::string wrong = play(taps); !wrong.empty()) return wrong;
        left = toDo();
    }
    return left.empty() ? left : "he never came to " + left;
}

std::string BlindPlayer::playUntil(const std::function<bool(int request)>& hasSent, std::vector<int> requests,
                                   int taps) {
    const auto toDo = [&]() -> std::string {
        std::erase_if(requests, hasSent);
        return requests.empty() ? "" : "send " + std::string(messageName(requests.front()));
    };
    return playUntil(toDo, taps);
}

std::string BlindPlayer::play(int taps) {
    const int errors = logs::errorCount();
    for (int i = 1; i <= taps; ++i) {
        recent_.push_back(act());
        echoInfo("tap {} in {}: {}", i, SceneM::getCurrCCSUIName(), recent_.back());
        if (recent_.size() > kRemembered) recent_.pop_front();
        std::string wrong = rest() ? lastingFault() : "touches never came back";
        if (wrong.empty()) wrong = hiddenPrice();
        if (logs::errorCount() > errors) wrong = "the log tells of an error; " + wrong;
        if (wrong.empty()) continue;
        const auto last = recent_.end() - static_cast<long>(std::min(recent_.size(), kReported));
        return fmt::format("tap {}: {} (the last taps: {})", i, wrong, fmt::join(last, recent_.end(), ", "));
    }
    return {};
}

bool BlindPlayer::rest() {
    for (int i = 1; i <= kMostFrames; ++i) {
        stage::frame(kFrame);
        if (i > 1 && touches::enabled() && !SceneM::isNetLayerOpen() && !SceneM::isChanging()) return true;
    }
    return false;
}

/// Gives a fault that doesn't go by itself. The client counts stamina in whole seconds, so that a point may come a
/// moment early or late, and it tells what several sweeps have brought one after the other.
std::string BlindPlayer::lastingFault() const {
    std::string wrong = fault();
    for (int left = kGrace; left > 0 && !wrong.empty(); --left) {
        stage::frame(kFrame);
        wrong = fault();
    }
    return wrong;
}

/// Says which price he has paid that didn't stand on the screen when he tapped.
std::string BlindPlayer::hiddenPrice() const {
    for (const char* purse : kPurses) {
        const int paid = static_cast<int>(player_.spent(purse) - spent_.at(purse));
        if (paid > 0 && !numbers_.contains(paid))
            return fmt::format("he paid {} of {}, and read {}", paid, purse, fmt::join(numbers_, " "));
    }
    return {};
}

void BlindPlayer::sleep(double seconds) {
    stage::setInBackground(true);
    timing::turn(seconds);
    stage::setInBackground(false);
    rest();
}

bool BlindPlayer::staysInRooms() const {
    return std::ranges::any_of(rooms_, [](const Room& room) { return !room.menu.empty(); });
}

/// Does something, and says what.
std::string BlindPlayer::act() {
    numbers_.clear();
    for (const char* purse : kPurses) spent_[purse] = player_.spent(purse);
    const auto visited = [](const Room& room) { return SceneM::isOpen(room.screen); };
    const auto sellsDiamonds = [](const Room& room) { return room.screen == kDiamondSale; };
    const bool inside = std::ranges::any_of(rooms_, visited);
    const bool strayed = SceneM::isOpen(kDiamondSale) && std::ranges::none_of(rooms_, sellsDiamonds);
    const bool fights = SceneM::getCurSceneName() == "battleScene";  // which leads back into the room
    if (staysInRooms() && !fights && (!inside || strayed)) {
        SceneM::returnMainCCSUI();
        GameM::ClearAllScene();
        MenuM::clickMenu(oneOf(rooms_).menu);
        return "the menu";
    }
    const View view = look();
    numbers_ = view.numbers;
    if (view.skip) return fight(view);
    if (view.hand) return imitate(*view.hand);
    std::vector<Thing> all = view.things;
    if (!staysInRooms()) all.insert(all.end(), view.pictures.begin(), view.pictures.end());
    if (all.empty()) return "nothing";
    if (!staysInRooms() && chance::share() < kWanders) {
        hand::drag(anywhere(), anywhere());
        return "a way over the screen";
    }
    const Thing chosen = choose(all);
    known_.clear();
    for (const Thing& thing : all) known_.insert(thing.name);
    hand::tap(chosen.at);
    const auto hasPaid = [this](const char* purse) { return player_.spent(purse) > spent_.at(purse); };
    if (staysInRooms() || chance::share() > kHasty || std::ranges::any_of(kPurses, hasPaid))
        return chosen.name;  // the second tap might pay another price
    hand::tap(chosen.at);
    return chosen.name + " twice";
}

BlindPlayer::View BlindPlayer::look() const {
    View view;
    view.look(*stage::current());
    view.look(stage::overlay());
    view.followSigns();
    return view;
}

/// Watches the first fight to its end, and skips all others.
std::string BlindPlayer::fight(const View& view) {
    if (hasSeenAFight) {
        hand::tap(view.skip->worldCenter());
        return "the end of the fight";
    }
    hasSeenAFight = true;
    for (double seconds = 0; seconds < kLongestFight && look().skip; seconds += kFrame) stage::frame(kFrame);
    return "nothing, and has watched his first fight";
}

/// Watches where the hand slides, and draws his finger along.
std::string BlindPlayer::imitate(const Node& shown) {
    constexpr double kWatches = 8;  // seconds
    constexpr float kJump = 60;     // points in a frame: the hand begins anew
    const Ref<const Node> hand = shown;
    Vec2 from = shown.worldPosition(), to = from;
    for (double seconds = 0; hand && seconds < kWatches; seconds += kFrame) {
        stage::frame(kFrame);
        const Vec2 now = hand->worldPosition();
        if ((now - to).length() > kJump) {
            from = now;
            break;
        }
        to = now;
    }
    hand::drag(from, to, 1);
    return "along the hand";
}

/// How much he wants to tap on something. What he has just tapped on again and again bores him, even if he likes it.
double BlindPlayer::pull(const Thing& thing) const {
    if (thing.isPointedAt) return kPointedAt;
    const auto likes = [&](const Room& room) { return room.likes.contains(thing.name); };
    const bool isFond = std::ranges::any_of(rooms_, likes);
    const double pull = isFond ? kFond : known_.contains(thing.name) ? 1 : kNew;
    const double shine = thing.shines && !staysInRooms() ? kShines : 1;
    const auto times = static_cast<double>(1 + std::ranges::count(recent_, thing.name));
    return pull * shine / (times * times);
}

const BlindPlayer::Thing& BlindPlayer::choose(const std::vector<Thing>& all) const {
    std::vector<double> sums;
    double sum = 0;
    for (const Thing& thing : all) sums.push_back(sum += pull(thing));
    const auto chosen = std::upper_bound(sums.begin(), sums.end() - 1, chance::share() * sum);
    return all[static_cast<std::size_t>(chosen - sums.begin())];
}

/// Says whether something of the open screen can be touched. One that is covered may be behind the times until the
/// player comes back to it.
bool BlindPlayer::canTouch(const std::string& screen) {
    const Node* layer = SceneM::getCCSUI(screen);
    View view;
    if (layer) view.look(*layer);
    return !view.things.empty();
}

std::string BlindPlayer::fault() const {
    // The client hears only at the end of a fight what it has brought.
    const std::string& scene = SceneM::getCurSceneName();
    if (!game::LoadComplete && (scene != "bossScene" || SceneM::isChanging())) return {};
    if (PlayerM::getPlayerId() != std::to_string(player_.id)) return {};
    const std::tuple<const char*, int, int> numbers[] = {
        {"coins", PlayerM::getCoin(), player_["Coin"].integer()},
        {"diamonds", PlayerM::getGold(), player_["Gold"].integer()},
        {"stamina", PlayerM::getCurPhyStrength(), player_.stamina()},
        {"level", PlayerM::getPlayLevel(), player_["Level"].integer()},
        {"experience", PlayerM::getExp(), player_["Exp"].integer()},
        {"power", PlayerM::getCurPower(), localworld::powerOf(player_)},
    };
    for (const auto& [what, known, real] : numbers)
        if (known != real || real < 0) return fmt::format("{}: {}, and {} is shown", what, real, known);
    for (const auto* counts : {&player_.bag, &player_.souls})
        for (const auto& [id, count] : *counts)
            if (count < 0) return fmt::format("there are {} of {}", count, id);
    for (const Room& room : rooms_)
        if (room.fault && canTouch(room.screen))
            if (std::string wrong = room.fault(); !wrong.empty()) return wrong;
    return {};
}
