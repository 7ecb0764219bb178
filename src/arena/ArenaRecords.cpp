#include "arena/ArenaRecords.h"

#include "catalogue/Records.h"
#include "player/PlayerM.h"

ArenaHero ArenaHero::read(const Value& entry) {
    return {.id = entry["HeroID"].integer(),
            .level = entry["Level"].integer(),
            .color = entry["Color"].integer(),
            .star = entry["Star"].integer(),
            .place = entry["FomtIdx"].integer()};
}

ArenaPlayer ArenaPlayer::read(const Value& block) {
    ArenaPlayer player{.id = block["ID"].text(),
                       .name = block["DispName"].text(),
                       .captain = block["MHeroID"].integer(),
                       .level = block["Level"].integer(),
                       .rank = block["Rank"].integer(),
                       .power = block["Power"].integer(),
                       .wins = block["SuccessNum"].integer(),
                       .team = readList<ArenaHero>(block, "THeroLst", "THeroNum"),
                       .received = block};
    std::erase_if(player.team, [](const ArenaHero& hero) { return hero.id == 0; });
    for (const Value& rune : block["FormtRune"].items())
        if (const int id = rune["RuneID"].integer(); id != 0) player.runes.push_back(id);
    return player;
}

ArenaLogEntry ArenaLogEntry::read(const Value& entry) {
    const Value& fight = entry["BlogIF"];
    return {.idx = fight["Idx"].integer(),
            .other = entry["EName"].text(),
            .challenged = fight["ChallID"].text() == PlayerM::getPlayerId(),
            .challengerWon = fight["Result"].integer() == 0,
            .rankBefore = fight["BefRank"].integer(),
            .rankAfter = fight["AftRank"].integer(),
            .secondsAgo = entry["DiffTime"].integer(),
            .skillPoints = fight["SkillNum"].integer(),
            .coins = fight["CoinNum"].integer(),
            .honour = fight["FeatsNum"].integer()};
}
