#include "social/Friend.h"

#include "base/Text.h"
#include "catalogue/HeroM.h"
#include "framework/functions.h"

#include <algorithm>

namespace {

constexpr int kUnknownHero = 17;  // stands for a captain whom the reply or the tables don't tell

int captainOf(const Value& player) {
    const int hero = player["CHeroID"].integer();
    return HeroM::getIcon2Path(hero).empty() ? kUnknownHero : hero;
}

}  // namespace

PrivateMsg PrivateMsg::read(const Value& message) {
    return {.content = message["Content"].text(),
            .sendTime = message["SendTime"].text(),
            .nFlag = message["nFlag"].integer(),
            .isRecv = message["isRecv"].integer()};
}

std::optional<Friend> Friend::read(const Value& player) {
    const PlayerId id = player["PlayerID"].whole();
    if (id <= 0) return {};
    return Friend{.playerID = id,
                  .dispname = player["DispName"].text(),
                  .captainKID = captainOf(player),
                  .socType = player["SocType"].integer(1),
                  .isOnline = player["IsOnline"].integer() == 1,
                  .pLvevl = player["FLevel"].integer(),
                  .pVip = player["FVip"].integer(),
                  .pFright = player["FPower"].integer(),
                  .pRank = player["FRank"].integer(),
                  .isCanSendPhy = player["HasPresentPhy"].integer(1)};
}

std::vector<Friend> Friend::readAll(const Value& players) {
    std::vector<Friend> all;
    for (const Value& entry : players.items())
        if (auto player = read(entry); player && findPlayer(all, player->playerID) == all.end())
            all.push_back(std::move(*player));
    return all;
}

std::string Friend::getDispname() const {
    return dispname.empty() ? std::to_string(playerID) : oneLine(dispname);
}
std::string Friend::getRankNumber() const {
    return pRank > 0 ? std::to_string(pRank) : getTips("not_in_list");
}
std::string Friend::getCKIDIconPath() const {
    return HeroM::getIcon2Path(captainKID);
}
