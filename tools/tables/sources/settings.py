"""Single rows of settings, and short lists that the network and the server keep."""
from ._cells import table

COMMON = {
    "MaxPhyStrength": 100, "PhyStrengthRefreshCD": 360, "MaxPlayerLevel": 60,
    "PowerHP": 0, "PowerAttack": 1, "PowerHit": 6, "PowerDodge": 6, "PowerCrit": 4, "PowerDeCrit": 4,
    "PowerBlock": 3, "PowerBreak": 3, "PowerPdefense": 0, "PowerMdefense": 0, "PowerSpeed": 0,
    "ChgNameCost": 100,
    "BuyCoinNeedGold": "10,20,20,30,30,40,40,50",
    "BuyCoinGive": "coins of one purchase, worked out by the server",
    "BuyBaseCoinGive": "return curBuyTimes*500+level*200+8000",
    "BuyCoinGiveRate": "1,100;1,200;1,100;1.5,10;2,15;3,200",
    "BuyPSNeedGold": "50,50,75,100,150,200,250,300,400",
    "UnitPhyStrength": 100, "TowerResetHour": 6, "RaceSettle": 21,
    "NewSignDays": 7, "NormalSignDays": 31, "SignFreshTime": 5,
    "ActUrl": "", "ActPort": "8080", "ActHostName": "", "ActKey": "",
    "MaxColor": 10, "Language": 0, "ChatLevel": 18,
    "PresentPhyMaxNum": 10, "PresentPhyCriticalValue": 10, "PresentPhyOnceNum": 6,
    "SkipBattleNeedGold": 0,
}

COOLDOWNS = [{"ID": n, "MinSecond": 0 if n == 1 else 60 * n - 59, "MaxSecond": 60 * n, "NeedGold": n} for n in range(1, 11)]

RESENT = table("MsgID MsgDesc",
               (800, "打开副本"), (900, "打开商店"), (906, "打开商城"), (1100, "打开技能面板"), (1200, "打开阵型"),
               (1300, "打开竞技场"), (1400, "打开灵魂之树"), (1600, "打开图腾塔"), (1900, "打开任务面板"),
               (2001, "打开VIP充值面板"), (2019, "打开符文树"), (2029, "打开签到"), (2035, "打开头像设置"),
               (2101, "打开英雄祭坛"), (2201, "打开邮件面板"), (2207, "打开魔王军械库"), (2211, "打开魔王战"),
               (2216, "打开符文编辑"), (2226, "打开活动面板"), (2265, "打开竞技场挑战界面"),
               (2267, "打开竞技场商店"), (2281, "打开登录面板"))

WORSHIP = {"Rank1Coin": 0, "Rank1Gold": 5000, "Rank1EncSkillP": 900,
           "Rank2Coin": 0, "Rank2Gold": 2000, "Rank2EncSkillP": 360,
           "Rank3Coin": 300000, "Rank3Gold": 0, "Rank3EncSkillP": 150}

PARTIES = {"InstanceTeamStartTime": "0900", "InstanceTeamKeepTime": 23399,
           "TowerTeamStartTime": "1530", "TowerTeamKeepTime": 23400,
           "InstanceTeamPhysNum": 10, "TowerTeamNumPerDay": 20, "NtfNum": 20, "NtfInterval": 1}

TABLES = {
    "commonprop": [COMMON],
    "clrcdprop": COOLDOWNS,
    "resendmsgprop": RESENT,
    "worshipprop": [WORSHIP],
    "teambaseprop": [PARTIES],
}
