#pragma once

#include "base/Chance.h"
#include "engine/Hand.h"
#include "engine/Stage.h"
#include "engine/TouchDispatch.h"
#include "framework/SceneM.h"
#include "localworld/Lineups.h"
#include "menu/GameM.h"
#include "menu/MenuM.h"
#include "player/PlayerM.h"

#include <functional>
#include <set>
#include <string>
#include <vector>

/// A player who doesn't read: he taps on whatever can be tapped. After each tap the client has to know exactly what the
/// game server knows. A test tells him which rooms he visits:
///
///     BlindPlayer blind(play.enterAsVeteran(30));
///     blind.visits({MenuM::eMenu_Bag, "UIBagTab", bagFault});
///     EXPECT_EQ(blind.play(300), "");
class BlindPlayer {
public:
    struct Room {
        std::string menu, screen;            // the menu id that opens it, and the name of its screen
        std::function<std::string()> fault;  // says what the open screen has wrong, or nothing
        std::set<std::string> likes{};       // widgets that he taps on more often than on others
    };

    explicit BlindPlayer(localworld::Player& player) : player_(player) {}
    void visits(Room room) { rooms_.push_back(std::move(room)); }

    /// Whether he also taps on the upper edge of something whose middle is covered. Some windows close only so.
    bool tapsBesideWindows = false;

    /// Taps so many times, and gives the first fault, or an empty text.
    std::string play(int taps) {
        for (int i = 1; i <= taps; ++i) {
            const std::string what = act();
            if (!rest()) return fmt::format("tap {} on '{}': touches never came back", i, what);
            if (const std::string wrong = fault(); !wrong.empty())
                return fmt::format("tap {} on '{}': {}", i, what, wrong);
        }
        return {};
    }

    /// Lets time pass in long frames until the server has answered and every show is over. False when that never comes.
    static bool rest() {
        for (int frame = 1; frame <= 300; ++frame) {
            stage::frame(0.2);
            if (frame > 1 && touches::enabled() && !SceneM::isNetLayerOpen()) return true;
        }
        return false;
    }

private:
    static constexpr double kFond = 0.5;     // how often he taps on something that he likes
    static constexpr double kCurious = 0.9;  // how often, otherwise, on something that his last tap has brought

    struct Choice {
        Vec2 at;
        std::string name;
    };

    /// Taps on something, where each widget is as likely as any other of its kind, and gives its name.
    std::string act() {
        const bool inside =
            std::any_of(rooms_.begin(), rooms_.end(), [](auto& room) { return SceneM::isOpen(room.screen); });
        if (!inside) {
            SceneM::returnMainCCSUI();
            GameM::ClearAllScene();
            MenuM::clickMenu(oneOf(rooms_).menu);
            return "the menu";
        }
        std::vector<Choice> choices, fresh, liked;
        look(*stage::current(), choices);
        look(stage::overlay(), choices);
        std::set<std::string> names;
        for (const Choice& choice : choices) {
            if (!known_.contains(choice.name)) fresh.push_back(choice);
            if (likes(choice.name)) liked.push_back(choice);
            names.insert(choice.name);
        }
        known_ = names;
        if (choices.empty()) return "nothing";
        const bool fond = !liked.empty() && chance::share() < kFond;
        const bool curious = !fresh.empty() && chance::share() < kCurious;
        const auto [at, name] = oneOf(fond ? liked : curious ? fresh : choices);
        hand::tap(at);
        return name;
    }

    bool likes(const std::string& widget) const {
        return std::any_of(rooms_.begin(), rooms_.end(), [&](const Room& room) { return room.likes.contains(widget); });
    }

    /// Finds everything in a node that takes touches and that nothing covers.
    void look(const Node& node, std::vector<Choice>& found) const {
        if (!node.visible()) return;
        for (const float height : {0.5f, 0.97f}) {
            if (height > 0.5f && !tapsBesideWindows) break;
            const Vec2 at = node.toWorld({node.size().width / 2, node.size().height * height});
            if (!node.touchable() || TouchDispatch::under(at) != &node) continue;
            found.push_back({at, node.name()});
            break;
        }
        for (const std::unique_ptr<Node>& child : node.children()) look(*child, found);
    }

    std::string fault() const {
        const std::tuple<const char*, int, int> numbers[] = {
            {"coins", PlayerM::getCoin(), player_["Coin"].integer()},
            {"gems", PlayerM::getGold(), player_["Gold"].integer()},
            {"power", PlayerM::getCurPower(), localworld::powerOf(player_)},
        };
        for (const auto& [what, known, real] : numbers)
            if (known != real || real < 0) return fmt::format("{} are {}, and {} are shown", what, real, known);
        for (const auto& [id, count] : player_.bag)
            if (count < 0) return fmt::format("there are {} of item {}", count, id);
        for (const Room& room : rooms_)
            if (SceneM::isOpen(room.screen))
                if (std::string wrong = room.fault(); !wrong.empty()) return wrong;
        return {};
    }

    template <class T>
    static const T& oneOf(const std::vector<T>& all) {
        return all[static_cast<std::size_t>(chance::share() * static_cast<double>(all.size()))];
    }

    localworld::Player& player_;
    std::vector<Room> rooms_;
    std::set<std::string> known_;  // names of what he saw before his last tap
};
