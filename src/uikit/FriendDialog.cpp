#include "uikit/FriendDialog.h"

#include "engine/Label.h"
#include "framework/functions.h"
#include "uikit/Confirmation.h"

PlayerCard PlayerCard::read(const Value& player) {
    const std::string name = player["DispName"].text();
    return {.name = name.empty() ? player["PlayerID"].text() : name,
            .level = player["FLevel"].integer(),
            .vip = player["FVip"].integer(),
            .power = player["FPower"].integer(),
            .rank = player["FRank"].integer(),
            .captain = player["CHeroID"].integer()};
}

std::unique_ptr<Node> UICommModule::createFriendIcon(const PlayerCard& player) {
    return std::make_unique<Label>(player.name);
}

void UICommModule::createFriendDialog(Behavior& screen, const std::string&, std::function<void(bool)> answer,
                                      FriendQuestion) {
    Confirmation(
        screen, getTips("str_sure_add_fri"), [answer] { answer(true); }, [answer] { answer(false); });
}

void UICommModule::setKnownPlayers(std::function<std::optional<PlayerCard>(const std::string&)>) {}
