"""Hints on the loading screen, and two lists of texts that only the server minds."""
from ._cells import said

HINTS = """
背包里的宝箱和礼包，记得打开。|Remember to open the chests and gift packs in your bag.
六件装备穿齐并强化到上限，英雄就能进阶。|Six pieces of gear, all fully strengthened, let a hero advance.
魂魄集齐，英雄就能升星。|Collect a hero's souls to star up.
没有的英雄，也能用魂魄招募。|Souls also recruit heroes that you don't have yet.
坦克站前排，射手和法师站后排。|Put tanks in front, archers and casters behind.
英雄赶上战队等级后，就得等战队升级了。|A hero who has caught up with your team waits for its next level.
经验药水能让新英雄很快跟上队伍。|Experience potions bring a new hero up to speed.
体力每6分钟恢复1点。|One point of stamina returns every 6 minutes.
每天三顿饭，每顿都送体力。|Three meals a day, and each one brings stamina.
好友送的体力，记得去邮箱里领。|Friends send you stamina: look in your mailbox.
三星通关以后，VIP1就能扫荡关卡。|Three stars on a stage, and VIP 1 lets you sweep it.
集满章节的星星，打开三个星星宝箱。|Gather a chapter's stars to open its three chests.
每个普通关卡每天可以打赢10次。|Each Normal stage can be won 10 times a day.
每个精英关卡每天能赢3次，还会掉落装备碎片。|Each Elite stage: 3 wins a day, and shards of gear.
每个史诗关卡每天能赢1次，专为升星的英雄准备。|Each Epic stage: one win a day, for heroes with stars.
点一下关卡里的敌人，看看它们是什么来头。|Tap the foes on the stage page to learn who they are.
英雄祭坛的金币宝箱每天能免费抽5次。|The Hero Altar gives 5 free coin draws a day.
钻石宝箱每48小时能免费抽一次。|One diamond draw is free every 48 hours.
竞技场每晚21点结算排名，进场就能领奖。|Arena ranks are settled at 21:00. Your reward waits inside.
竞技场打输了也有技能点。|Even a lost Arena fight earns skill points.
荣誉可以在竞技场商店换装备。|Trade your honour for gear in the Arena Shop.
荣誉图腾有15层，沿途有四个宝箱。|The Totem Tower has 15 floors and four chests.
在荣誉图腾里倒下的英雄，重置后才能再上场。|A hero who falls in the Totem Tower rests until you reset it.
灵魂之树的奖励倍数是随机的，不满意就刷新。|The Soul Tree rolls your reward multiplier. Unhappy? Refresh.
灵魂之树的怪物大多有特点，看清类型再出手。|Most groups at the Soul Tree have a trait: read it before you fight.
魔龙每天12:30和21:30降临。|The dragon comes at 12:30 and at 21:30.
魔龙虚弱时，所有伤害翻倍。|When the dragon grows weak, all damage is doubled.
商店每天12点、18点和21点免费换货。|The Shop has new goods at 12:00, 18:00 and 21:00.
宝石粉可以合成宝石，得到哪一种全看手气。|Fuse gem powder into gems. Luck decides which kind.
每个镶嵌孔只接受一种宝石。|Each socket takes one kind of gem.
强化先从武器开始，见效最快。|Strengthen weapons first: you feel it at once.
符文旁边的元素是它的消耗，英雄出招会攒元素。|The elements beside a rune are its price. Your heroes' skills earn them.
战队升级会送天赋点，一棵树投入得多，新符文就会开放。|Team levels bring talent points. Put them into one tree to open its next rune.
重置符文树会退还全部天赋点。|Resetting a rune tree returns all its talent points.
契约里的老朋友，只要拥有就会加成，不必一起上阵。|A bond works as soon as you own both friends. They needn't fight together.
每天签到，第21天和第27天有大奖。|Sign in every day: big gifts wait on days 21 and 27.
打不过？换个阵型再试一次。|Beaten? Change your formation and try again.
"""

TABLES = {
    "warmtips": [{"id": n, **said("tips", *line.split("|"))} for n, line in enumerate(HINTS.strip().splitlines(), 1)],
    "systemtips": [
        {"ID": "test", "cn": "测试", "en": "test", "tw": "", "or": ""},
        {"ID": "test2", "cn": "这是一条很长很长的测试提示，用来看看文字会不会换行", "en": "", "tw": "", "or": ""},
        {"ID": "test3", "cn": "测试%d和%s", "en": "", "tw": "", "or": ""},
    ],
    "wordfilter": [{"ID": n, "words": word} for n, word in enumerate(
        "管理员 客服 系统 官方 GM 代练 代充 外挂 私服 刷钻 作弊器 加微信 加QQ 免费钻石 账号交易".split(), 1)],
}
