#include "arena/ArenaRecords.h"

#include "catalogue/HeroM.h"
#include "catalogue/Records.h"
#include "player/PlayerM.h"

ArenaHero ArenaHero::read(const Value& entry) {
    return {.id = entry["HeroID"].integer(),
            .level = entry["Level"].amount(),
            .color = entry["Color"].amount(),
            .star = entry["Star"].within(0, HeroM::kMostStars),
            .place = entry["FomtIdx"].integer()};
}

ArenaPlayer ArenaPlayer::read(const Value& block) {
    ArenaPlayer player{.id = block["ID"].text(),
                       .name = block["DispName"].text(),
                       .captain = block["MHeroID"].integer(),
                       .level = block["Level"].amount(),
                       .rank = block["Rank"].amount(),
                       .power = block["Power"].amount(),
                       .wins = block["SuccessNum"].amount(),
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
            .rankBefore = fight["BefRank"].amount(),
            .rankAfter = fight["AftRank"].amount(),
            .secondsAgo = entry["DiffTime"].amount(),
            .skillPoints = fight["SkillNum"].amount(),
            .coins = fight["CoinNum"].amount(),
            .honour = fight["FeatsNum"].amount()};
}
