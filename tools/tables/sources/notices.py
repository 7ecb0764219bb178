"""Notices, invitations, mails and grants that the game server writes from."""
from ._cells import ITEM, rewards, said, table
from ._ids import DRAGON_TOOTH

INVITE, REACH_LEVEL, REACH_VIP = 1, 2, 3
VIP_GRANTS = [5, 10, 20, 50, 100, 150, 200, 250]


def invitations():
    for friends, amount in enumerate((20, 18, 16, 14, 12), 1):
        yield "邀请%s名玩家", INVITE, friends, 0, amount
    for friends in range(1, 6):
        yield "%s名被邀请的玩家达到50级", REACH_LEVEL, friends, 50, 100
    for vip, amount in enumerate(VIP_GRANTS, 1):
        for friends in range(1, 6):
            yield "%s名被邀请的玩家达到VIP%s", REACH_VIP, friends, vip, amount


MAILS = {       # id: title, English title, body, English body
    1: ("竞技场排名奖励", "Your Arena reward",
        "今晚21:00结算时，你在竞技场排名第%u名。奖励已放入附件，请查收！",
        "At 21:00 tonight you held rank %u in the Arena. Your reward is attached. Well fought!"),
    2: ("%s讨伐奖励", "Reward for the raid on %s",
        "魔龙已被击败！你的伤害排名为第%d名，奖励已放入附件。",
        "The dragon has fallen! Your damage earned rank %d. Your reward is attached."),
    3: ("讨伐失败", "The dragon got away",
        "%s逃走了，也带走了它的宝藏。养精蓄锐，下次再战！",
        "The %s escaped, and its treasure with it. Rest well: we will meet it again."),
    4: ("致命一击奖励", "Reward for the last blow",
        "恭喜%s给予魔龙最后一击！这份礼物属于你。",
        "Congratulations, %s! The last blow was yours, and so is this gift."),
    5: ("好友赠送体力", "Stamina from a friend",
        "好友给你送来了体力，快去冒险吧！", "A friend sends you some stamina. Off to new adventures!"),
    7: ("社交账号登录奖励", "Reward for your log-in",
        "感谢你使用社交账号登录，请收下这份礼物。", "Thank you for logging in with your social account. Please take this gift."),
    8: ("陌生人赠送体力", "Stamina from a stranger",
        "一位还不是好友的玩家给你送来了体力，去认识一下吧！", "Somebody who isn't your friend yet sends you some stamina. Go and say hello!"),
    9: ("欢迎来到冒险世界", "Welcome, captain",
        "送你一张VIP体验卡，有效期内可享受VIP5的全部特权。", "Here is a trial card: while it lasts you enjoy every privilege of VIP 5."),
}

SPENDING = ["购买金币", "充值", "角色改名", "高级搜集魂魄", "清除酒馆搜集魂魄时间", "购买普通副本次数", "购买体力", "宝石合成", "抽取宝箱",
            "竞技场200钻石膜拜", "购买竞技场次数", "神秘商店购买", "刷新神秘商店", "商城购买", "爬塔重置", "购买爬塔重置次数",
            "刷新灵魂之树", "购买灵魂之树次数", "清除竞技场冷却时间", "重置灵魂冷却时间", "清除世界魔王冷却时间", "跳过战斗",
            "爬塔重新开启", "灵魂之树复活消耗钻石"]


def compensation(number, first, second):
    return {"EncID": number, "Issuer": "GM", "EName": "1", "EDsc": "1",
            "StartTime": "2014-04-01 09:54:52", "EndTime": "2014-04-02 15:54:52", "StartPlayerID": 0, "EndPlayerID": 999999999,
            **rewards(first, second, slots=2), "Enable": 1}


TABLES = {
    "gsnotice": [{"NoticeID": 3, "NoticeShowFlag": 0, "NoticeContent": "公告",
                  "StartTime": "2014-03-25 14:13:13", "EndTime": "2014-03-29 14:13:25"}],
    "gsnoticezone": table("ZoneID NoticeID", (0, 3), (1, 1)),
    "invitation": [{"Id": n, "Name": name, "Task_Type": kind, "Task_Para1": friends, "Task_Para2": goal, "EncType": 1, "EncNum": amount}
                   for n, (name, kind, friends, goal, amount) in enumerate(invitations(), 1)],
    "loginencprop": table("DayNum EncCoin EncGold",
                          (1, 3000, 10), (2, 3500, 15), (3, 4500, 20), (4, 6000, 30), (5, 8000, 35), (6, 10500, 40), (7, 13500, 50)),
    "languageprop": [{"ID": number, **said("Title", title, title_en), **said("Content", body, body_en), **said("From", "GM", "GM")}
                     for number, (title, title_en, body, body_en) in MAILS.items()],
    "mailrewardsprop": [{"MailID": 2, **rewards((ITEM, 1, DRAGON_TOOTH), slots=6)}],
    "makupencprop": [compensation(1, (1, 1, 1), (0, 1, 0)), compensation(2, (1, 1, 1), (1, 1, 0)), compensation(3, (1, 1, 1), (1, 1, 1))],
    "makupenczone": table("ZoneID EncID", (0, 3), (1, 1), (1, 2)),
    "logprop": [{"ID": n, "TypeName": name} for n, name in enumerate(SPENDING, 1)],
    "playerdefaultcfg": [{"Coin": 1000000, "Gold": 1000000, "YGod": 100, "SkillP": 200, "BoneP": 0, "ClrTextFlag": 1,
                          "MaxCarryHeroNum": 40, "VipLevel": 10}],
    "rotateprop": [{"ID": 0, "Content": ""}],
}
