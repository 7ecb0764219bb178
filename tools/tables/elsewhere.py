"""Whom the player of player.py meets outside the journey: in the arena, on the tower, under the Soul Tree and in the dragon's lair."""
from fights import ARENA, LAIR, TOWER, TREE, fights, won
from sources import arena, buildings, soultree, tower

OPENS = {row["Name_EN"]: row["OpenLevel"] for row in buildings.TABLES["buildopenprop"]}
LAST_RANK, FIGHTS_A_DAY = len(arena.TABLES["robotprop"]) + 1, 5
LEADERS = soultree.TABLES["ygodbaseprop"][0]["MaxHeroID"]


class Place:
    def end_day(self, player):
        """What he does there each day."""


class Arena(Place):
    name, menu = "the arena", "Stadium"

    def __init__(self):
        self.rank = LAST_RANK

    def rivals(self):
        """Their ranks: one from the middle of each range."""
        row = next(row for row in arena.TABLES["racerivalprop"] if row["MyRankMin"] <= self.rank <= (row["MyRankMax"] or self.rank))
        return [(row[which + "RankMin"] + row[which + "RankMax"]) // 2 for which in ("1st", "2st", "3st")]

    def fights(self, player, count):
        return [fights(ARENA, rank, player.fighters(), count) for rank in self.rivals()]

    def end_day(self, player):
        """He takes the best rank that he can win, again and again."""
        for _ in range(FIGHTS_A_DAY):
            beaten = [rank for rank in self.rivals() if won(fights(ARENA, rank, player.fighters(), 3)) > 1]
            self.rank = min([self.rank, *beaten])

    def beats_equals(self, player, runes):
        """Percent of fights that he wins with these runes against those who stand around him."""
        return sum(won(fights(ARENA, self.rank + other, player.fighters(), 10, Runes=runes)) for other in range(-20, 20)) / 4


class Tower(Place):
    name, menu = "the tower", "Tower"

    def fights(self, player, count):
        top = tower.TABLES["towerbaseprop"][0]["MaxTowerNum"]
        return [fights(TOWER, floor, player.fighters(), count, Level=player.level - top + floor) for floor in range(1, top + 1)]


def gathering(level):
    """Who may stand under the tree for a team of that level: the groups of each difficulty."""
    groups = {}
    for row in soultree.TABLES["ygodinstanceprop"]:
        difficulty = row["LevelTypeID"]
        if row["MaxPlayerLevel"] >= level >= soultree.DIFFICULTIES[difficulty - 1][5]:
            groups.setdefault(difficulty, {}).setdefault(row["MaxPlayerLevel"], []).append(row)
    return {difficulty: bands[min(bands)] for difficulty, bands in groups.items()}


def tree_fights(player, group, count, **more):
    """A hero leads them, as he mostly does."""
    return fights(TREE, group["Idx"], player.fighters(), count, Leader=1 + 7 * group["Idx"] % LEADERS, **more)


class SoulTree(Place):
    name, menu = "the Soul Tree", "Soul"

    def fights(self, player, count):
        return [tree_fights(player, group, count) for groups in gathering(player.level).values() for group in groups]


def fell_to_dragon(player, runes):
    """Percent of fights with these runes in which the dragon whom all players fight has felled the whole team."""
    team = player.fighters()
    return sum(fight["Fallen"] == len(team) for fight in fights(LAIR, 1, team, 200, Runes=runes)) / 2
