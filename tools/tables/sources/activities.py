"""What the activity centre shows: rewards by team level, meals, cards, and two questionnaires."""
from ._cells import COINS, DIAMONDS, STAMINA, rewards, said, table

KINDS = [       # id, in use, name, English name, what it is, the same in English
    (1, 1, "签到奖励", "Attendance Awards", "每日签到领取奖励，使用旧版签到表。", "Daily sign-in rewards, from the older calendar."),
    (2, 1, "升级福利", "Upgrade Welfare", "战队达到指定等级即可领取钻石。", "Diamonds for reaching team levels."),
    (3, 1, "天天开饭", "Food Every Day", "每天在指定时间领取体力。", "Stamina, served at set hours every day."),
    (5, 2, "礼包码兑换", "Gift Code", "输入礼包码兑换礼包。", "Trade a gift code for a gift."),
    (7, 1, "问卷调查", "Surveys", "公测期间的临时内容：填写问卷领取奖励。", "For the public test: answer a few questions, get a gift."),
    (8, 2, "累计十连抽", "Ten-Draw Count", "累计十连抽次数领取奖励。", "Rewards for the ten-draws you make."),
    (9, 2, "体力消耗", "Stamina Spending", "累计消耗体力领取奖励。", "Rewards for the stamina you spend."),
    (10, 2, "钻石消耗", "Diamond Spending", "累计消耗钻石领取奖励。", "Rewards for the diamonds you spend."),
    (11, 2, "双倍产出", "Double Spoils", "活动时间内，指定副本的经验和金币翻倍。", "For a while, some stages give double experience and coins."),
    (12, 2, "体力加购", "More Stamina", "活动时间内，可用50钻石多次购买体力。", "For a while, more stamina at 50 diamonds a purchase."),
    (13, 2, "商城打折", "Store Sale", "活动时间内，商城商品打折。", "For a while, the Store sells for less."),
    (14, 2, "商店打折", "Shop Sale", "活动时间内，商店商品打折。", "For a while, the Shop sells for less."),
    (15, 2, "连续登录", "Log-in Gifts", "活动时间内，连续登录领取礼包。", "For a while, a gift for every day in a row."),
    (16, 2, "邀请有礼", "Invite Friends", "邀请好友一起冒险，领取礼包。", "Gifts for the friends you bring along."),
    (17, 2, "充值返利", "Top-up Rebate", "累计充值领取返利。", "Part of what you top up comes back."),
]

WELFARE = [     # id, team level, diamonds, place on the page
    (1, 10, 50, 1), (2, 20, 100, 3), (3, 30, 150, 5), (4, 35, 230, 6),
    (5, 40, 300, 7), (6, 45, 400, 8), (25, 15, 80, 2), (26, 25, 120, 4),
]

MEALS = [       # id, name, English name, what is served, the same in English, from, to
    (7, "早餐", "Breakfast", "热腾腾的蘑菇粥，吃完就出发！", "Hot mushroom porridge. Eat, then off you go!", "09:00", "11:00"),
    (8, "午餐", "Lunch", "铁锅奶奶的炖菜，谁也不许剩。", "Kettle Nana's stew. Clean plates, please.", "12:00", "14:00"),
    (9, "晚餐", "Dinner", "辣椒大厨的烤肉，小心烫嘴。", "Pepper Cook's roast. Mind your tongue.", "18:00", "20:00"),
]

OTHERS = [      # id, kind, place on the page, name, English name, what it is, the same in English, reward
    (10, 7, 1, "认识你真好", "Nice to Meet You", "三个小问题，让我们认识你。", "Three small questions, so that we know you.", (DIAMONDS, 50)),
    (11, 7, 1, "说说心里话", "Tell Us the Truth", "喜欢什么，缺了什么，都告诉我们。", "What you like and what you miss: tell us.", (DIAMONDS, 100)),
    (12, 6, 1, "分享有礼", "Share the Adventure", "把冒险分享给朋友，领取奖励。", "Tell your friends about it and take your reward.", (COINS, 20000)),
    (13, 4, 2, "月卡每日钻石", "Month Card Diamonds", "月卡有效期内，每天领取500钻石。", "500 diamonds every day while the month card lasts.", (DIAMONDS, 500)),
    (14, 4, 1, "月卡礼包", "Month Card Gift", "购买月卡后，立即领取1500钻石。", "1,500 diamonds as soon as you buy the month card.", (DIAMONDS, 1500)),
    (15, 5, 1, "礼包兑换", "Gift Code", "输入礼包码，领取礼包。", "Type a gift code and open your gift.", (COINS, 10000)),
    (16, 16, 1, "邀请奖励", "Invitation Reward", "邀请好友一起冒险，领取奖励。", "Thank you for bringing a friend along.", (DIAMONDS, 20)),
]


def item(number, kind, name, text, reward, place, level=0, hours=("0", "0"), source=""):
    return {"ID": number, "ActivityBaseID": kind, "IsUsing": 1, **said("Name", *name), **said("Desc", *text),
            "StartTime": hours[0], "EndTime": hours[1], "FinishCond": level, "FinishCond2": 0, "SourceFile": source,
            **rewards(reward, slots=6), "Idx": place}


def items():
    for number, level, diamonds, place in WELFARE:
        yield item(number, 2, ("%d级奖励" % level, "Level %d reward" % level),
                   ("战队达到%d级可领取" % level, "Reach team level %d" % level), (DIAMONDS, diamonds), place, level, source="comm_levelReward")
    for place, (number, name, name_en, text, text_en, start, end) in enumerate(MEALS, 1):
        yield item(number, 3, (name, name_en), (text, text_en), (STAMINA, 60), place, hours=(start, end))
    for number, kind, place, name, name_en, text, text_en, reward in OTHERS:
        yield item(number, kind, (name, name_en), (text, text_en), reward, place)


QUESTIONS = [   # questionnaire, more than one answer, question and its answers in two languages
    (10, 0, "你的性别是：", "Your gender:", "男/女", "Male/Female"),
    (10, 0, "你的年龄是：", "Your age:", "未满18岁/18至25岁/26至35岁/36岁以上", "Under 18/18 to 25/26 to 35/Over 35"),
    (10, 0, "你的职业是：", "Your occupation:", "学生/上班族/自由职业/其他", "Student/Employee/Freelancer/Something else"),
    (11, 1, "游戏最吸引你的是：", "What do you like most?",
     "英雄形象/战斗表现/收集养成/剧情故事/和别人较量/和朋友一起玩",
     "The heroes/The battles/Collecting and growing/The story/Beating others/Playing with friends"),
    (11, 1, "你觉得游戏还缺少：", "What do you miss?",
     "更多英雄/更多关卡/更多剧情/更多交流/更多活动", "More heroes/More stages/More story/More ways to talk/More events"),
]


def questions():
    pages = {}
    for number, (survey, several, text, text_en, _, _) in enumerate(QUESTIONS, 1):
        page = pages[survey] = pages.get(survey, 0) + 1
        yield {"ID": number, **said("Name", "%d.%s" % (page, text), "%d. %s" % (page, text_en)), **said("Dec", "", ""),
               "ChkFlag": several, "Idx": page, "ActivityID": survey}


def answers():
    number = 0
    for question, (*_, texts, texts_en) in enumerate(QUESTIONS, 1):
        for place, (text, text_en) in enumerate(zip(texts.split("/"), texts_en.split("/")), 1):
            number += 1
            letter = "ABCDEF"[place - 1]
            yield {"ID": number, **said("Name", "%s.%s" % (letter, text), "%s. %s" % (letter, text_en)),
                   "Idx": str(place), "SubjectID": question}


TABLES = {
    "activitybaseprop": [{"ID": number, **said("Name", name, name_en), "SourceFile": "", **said("Dec", text, text_en), "IsUsing": using}
                         for number, using, name, name_en, text, text_en in KINDS],
    "activityprop": list(items()),
    "activitysubjectprop": list(questions()),
    "activitysubjectdetailprop": list(answers()),
    "activityupdaterateprop": table("ID ActivityID MinSort MaxSort Rate",
                                    *[(n, kind, 0, 0, 1) for n, kind in enumerate((1, 2, 3, 4, 25, 26), 1)],
                                    (7, 5, 1, 100, 1), (8, 6, 1, 100, 1)),
}
