"""Somebody who never pays money. He is frugal, not clever: what he uses he has found, won or bought for coins, every drop
comes as often as its chance says, he never raises a skill, and he knows only the journey. So most real players do
better."""
from collections import defaultdict

from fights import JOURNEY, STAGES, ask, fighter, fights, formula, won
from sources import basics, campaign, gear, goods, heroes, settings, shops, tasks
from sources._cells import COINS, DIAMONDS, ITEM
from sources._ids import EXP_LARGE, EXP_MEDIUM, EXP_SMALL

COINS_AT_FIRST, DIAMONDS_AT_FIRST, STAMINA_AT_FIRST = 20000 + 50000, 300 + 150, 80 + 200     # a new role's, and the gift of the channel
A_DAYS_STAMINA = 24 * 3600 // settings.COMMON["PhyStrengthRefreshCD"] + 3 * 60       # what grows back, and three meals
JOINS = {7: 0, 3: 0, 2: 0, 37: 4, 14: 18}           # hero: the stage after which he is in the team
TOP_LEVEL = settings.COMMON["MaxPlayerLevel"]
POTIONS = {potion: goods.GOODS_ROWS[potion]["Value"] for potion in (EXP_LARGE, EXP_MEDIUM, EXP_SMALL)}
IN_STORE = {row["ItemID"]: row for row in shops.TABLES["storeitemprop"] if row["BuyCoin"]}
TASKS = tasks.TABLES["taskprop"]
STAGE_TASKS = [(task["FinishConditionParam2"], task) for task in TASKS if task["TaskType"] == tasks.STAGE]
LEVEL_TASKS = [(task["FinishConditionParam1"], task) for task in TASKS if task["TaskType"] == tasks.TEAM_LEVEL]
DAILY_TASKS = [task for task in TASKS if task["TaskType"] in (tasks.STAGE_DAY, tasks.STRENGTHEN) and task["TaskKind"] == tasks.DAILY]


def materials(piece):
    """What one strengthening takes: counts by goods."""
    return {piece["Stuff%dID" % n]: piece["Stuff%dNum" % n] for n in range(1, 5) if piece["Stuff%dID" % n]}


class Hero:
    def __init__(self, id):
        self.id, self.level, self.exp, self.step, self.worn = id, 1, 0, 1, {}       # worn: [row, strengthening] by slot

    def fits(self, slot, step=None):
        """What he wears there at a quality step, or at his own."""
        column = heroes.WEARS[slot][0]
        return gear.GEAR[int(heroes.HERO_ROWS[self.id][column].split(",")[(step or self.step) - 1])]

    def neglected(self):
        """The same hero with somebody who forgets him: a step behind, and his gear is half strengthened."""
        if self.step == 1:
            return fighter(self.id, self.level, 1, [(piece, 0) for piece, _ in self.worn.values()])
        return self.half_strengthened(self.step - 1)

    def half_strengthened(self, step):
        worn = [piece for piece in (self.fits(slot, step) for slot in range(6)) if piece["DressLevel"] <= self.level]
        return fighter(self.id, self.level, step, [(piece, piece["StrengthenCeiling"] // 2) for piece in worn])

    def learn(self, exp, most):
        self.exp += exp
        while self.level < most and self.exp >= basics.HERO_EXP[self.level]:
            self.level += 1


class Player:
    def __init__(self):
        self.coins, self.diamonds, self.stamina, self.level, self.exp = COINS_AT_FIRST, DIAMONDS_AT_FIRST, STAMINA_AT_FIRST, 1, 0
        self.bag, self.done = defaultdict(float), []
        self.fought, self.bought = defaultdict(int), defaultdict(int)               # today
        self.team = [Hero(id) for id, stage in JOINS.items() if not stage]
        self.foes = {}                                  # values that the tables don't give yet, by stage (see temper.py)

    def fighters(self):
        return [fighter(hero.id, hero.level, hero.step, hero.worn.values()) for hero in self.team]

    def neglected(self, trained=0):
        """His heroes with somebody whose team has two thirds of the power. He trains the first ones when he has lost."""
        return [hero.half_strengthened(hero.step) if place < trained else hero.neglected() for place, hero in enumerate(self.team)]

    def meets(self, stage, count, team=None):
        """Fights of his team, or of another one."""
        return fights(JOURNEY, stage, team or self.fighters(), count, Foes=self.foes.get(stage, {}))

    def longest(self, stage, count):
        """Seconds for which he sees the longest of them."""
        return ask(JOURNEY, stage, self.fighters(), count, Foes=self.foes.get(stage, {}), Timed=1)["Seconds"]

    def wins(self, stage, team=None):
        """True when two of three fights are won."""
        return won(self.meets(stage, 3, team)) > 1

    def live(self, day):
        """Lets him play for a day, and stops whenever something new may have come within his reach. Day 0 is the first hour, with the
        stamina of a new role."""
        if day:
            self.begin_day()
        yield
        while stage := self.next_stage():
            self.fight(stage)
            yield

    def begin_day(self):
        self.stamina += A_DAYS_STAMINA
        self.fought.clear()
        self.bought.clear()
        for task in DAILY_TASKS:
            self.reward(task)
        if self.diamonds >= 60:                         # the first purchase of stamina and of coins
            self.diamonds -= 60
            self.stamina += settings.COMMON["UnitPhyStrength"]
            self.coins += formula(settings.COMMON["BuyBaseCoinGive"], curBuyTimes=1, level=self.level)

    def next_stage(self):
        """New stages come first, then those that give what the team lacks. Nothing when the day is over."""
        return self.new_stage() or self.useful_stage()

    def may_fight(self, place):
        attempts = campaign.ATTEMPTS[place["InstanceType"]]
        return self.stamina >= place["CostPhyStrength"] and self.level >= place["EnterLevel"] and self.fought[place["Idx"]] < attempts

    def open_stages(self):
        """The next new stage of each kind, if he may fight there."""
        for kind in campaign.KINDS:
            place = next((place for place in STAGES.values() if place["InstanceType"] == kind and place["Idx"] not in self.done), None)
            if place and self.may_fight(place):
                yield place

    def new_stage(self):
        return next((place for place in self.open_stages() if self.wins(place["Idx"])), None)

    def useful_stage(self):
        wanted = self.wanted()
        found = lambda place: sum(place["EncourageItem%dRate" % n] for n in range(1, 11) if place["EncourageItem%d" % n] in wanted)
        known = [STAGES[id] for id in self.done if self.may_fight(STAGES[id])]
        return max(known, key=lambda place: (found(place) / place["CostPhyStrength"], place["Idx"] % 10000), default=None)

    def wanted(self):
        """What keeps the heroes from advancing."""
        things = set()
        for hero in self.team:
            for slot in range(6):
                piece = hero.fits(slot)
                if slot not in hero.worn:
                    things |= {piece["ID"], piece["ID"] + 50000}                # whole or as shards
                elif hero.worn[slot][1] < piece["StrengthenCeiling"]:
                    things |= {thing for thing, count in materials(piece).items() if self.bag[thing] < count}
        return things

    def fight(self, place):
        self.stamina -= place["CostPhyStrength"]
        self.fought[place["Idx"]] += 1
        self.coins += place["EncourageCoin"]
        for n in range(1, 11):
            self.find(place["EncourageItem%d" % n], place["EncourageItem%dNum" % n] * place["EncourageItem%dRate" % n] / 100)
        self.exp += place["EncourageExp"]
        while self.level < TOP_LEVEL and self.exp >= basics.TEAM_EXP[self.level]:
            self.level += 1
            self.stamina += basics.STAMINA_BACK[self.level - 1]
            for level, task in LEVEL_TASKS:
                if level == self.level:
                    self.reward(task)
        for hero in self.team:
            hero.learn(place["EncourageExp"], self.level)
        if place["Idx"] not in self.done:
            self.done.append(place["Idx"])
            self.find(place["StarEncourageItemID"], place["StarEncourageItemNum"])
            self.team += [Hero(id) for id, stage in JOINS.items() if stage == place["Idx"]]
            for stage, task in STAGE_TASKS:
                if stage == place["Idx"]:
                    self.reward(task)
        self.grow()

    def reward(self, task):
        for slot in ("EncResID%d" % n for n in range(1, 7)):
            kind, count, thing = (task[slot + end] for end in ("", "Param1", "Param2"))
            self.coins += count if kind == COINS else 0
            self.diamonds += count if kind == DIAMONDS else 0
            self.find(thing, count if kind == ITEM else 0)

    def find(self, thing, count):
        """Gear that nobody in the team will ever wear is sold."""
        if thing in gear.GEAR and not any(str(thing) in heroes.HERO_ROWS[id][column].split(",") for id in JOINS for column, _ in heroes.WEARS):
            self.coins += count * int(gear.GEAR[thing]["RecoverPrice"])
        else:
            self.bag[thing] += count

    def grow(self):
        for hero in sorted(self.team, key=lambda hero: hero.step):
            for potion, worth in POTIONS.items():
                while hero.level < self.level and self.bag[potion] >= 1:
                    self.bag[potion] -= 1
                    hero.learn(worth, self.level)
            for slot in range(6):
                self.dress(hero, slot)
            if len(hero.worn) == 6 and all(done == piece["StrengthenCeiling"] for piece, done in hero.worn.values()) and hero.step < 11:
                hero.step, hero.worn = hero.step + 1, {}

    def dress(self, hero, slot):
        piece = hero.fits(slot)
        if slot not in hero.worn and hero.level >= piece["DressLevel"] and self.obtain(piece["ID"], 1):
            self.bag[piece["ID"]] -= 1
            hero.worn[slot] = [piece, 0]
        stuff = materials(piece)
        while slot in hero.worn and (done := hero.worn[slot][1]) < piece["StrengthenCeiling"]:
            price = formula(piece["StrengthenCoin"], level=done, curColor=piece["EquipColor"])
            if not all(self.obtain(thing, count) for thing, count in stuff.items()) or self.coins < price:
                return
            self.coins -= price
            for thing, count in stuff.items():
                self.bag[thing] -= count
            hero.worn[slot][1] += 1

    def obtain(self, thing, count):
        """True when it lies in the bag, if need be made of shards or bought."""
        recipe, sale = gear.RECIPES.get(thing), IN_STORE.get(thing)
        if self.bag[thing] < count and recipe and self.bag[recipe["Chip1ID"]] >= recipe["Chip1Num"]:
            self.bag[recipe["Chip1ID"]] -= recipe["Chip1Num"]
            self.bag[thing] += 1
        while self.bag[thing] < count and sale and self.may_buy(thing, sale):
            self.coins -= sale["BuyCoin"]
            self.bought[thing] += 1
            self.bag[thing] += 1
        return self.bag[thing] >= count

    def may_buy(self, thing, sale):
        return self.level >= sale["NeedLevel"] and self.bought[thing] < sale["CoinNum"] and self.coins >= sale["BuyCoin"]
