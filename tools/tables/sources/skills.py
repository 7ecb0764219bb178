"""What heroes and bosses can do. A skill is one line of SKILLS: its kind says what happens and in which words
it is told, the rest is its own name, picture and movement.

Targets are three digits. Side: 1 foes, 2 own. Choice: 1 the nearest, 2 the weakest, 3 the strongest, 4 by
chance, 5 oneself. How many: 1 to 6. Passive skills wait for an event: 1 is hit, 2 falls, 3 has attacked."""
from collections import namedtuple

from . import _icons
from ._cells import ATTRIBUTE_WORDS
from ._ids import CAST, DAMAGE, HEROES, SUPPORT, TANK, of_each_hero
from ._ultimates import ultimate

Kind = namedtuple("Kind", "target numbers dsc_cn dsc_en value_cn value_en cells")
PASSIVE = {name: dict(PassivityTriggerEvent1=event) for name, event in (("hit", 1), ("falls", 2), ("attacked", 3))}


def buff(id, value, attribute, rounds):
    return dict(BuffID1=id, BuffParam11="return " + value, BuffParam12=str(attribute), BuffAffectNum1=str(rounds))


def effect(id, value, more="0"):
    return dict(SkillEffectID=id, SkillEffectParam1="return " + value, SkillEffectParam2=more)


HURTS = dict(AttackFlag=1)
KINDS = {
    # attacks
    "blow": Kind("111", "Attack*1.8+Level*40", "全力出击，重创最近的敌人。", "Strikes the nearest foe with full force.",
                 "造成%s点伤害", "%s damage", HURTS),
    "hunt": Kind("121", "Attack*1.7+Level*38", "找出最虚弱的敌人并发起攻击。", "Finds the weakest foe and strikes.",
                 "造成%s点伤害", "%s damage", HURTS),
    "duel": Kind("131", "Attack*1.7+Level*38", "找出最强的敌人并发起攻击。", "Calls out the strongest foe and strikes.",
                 "造成%s点伤害", "%s damage", HURTS),
    "row": Kind("113", "Attack*1.1+Level*25", "攻击最近的三名敌人。", "Strikes the three nearest foes.",
                "各造成%s点伤害", "%s damage each", HURTS),
    "flurry": Kind("143", "Attack*1.15+Level*26", "随机攻击三名敌人。", "Strikes three foes at random.",
                   "各造成%s点伤害", "%s damage each", HURTS),
    "storm": Kind("116", "Attack*0.8+Level*18", "攻击全体敌人。", "Strikes all foes.",
                  "各造成%s点伤害", "%s damage each", HURTS),
    "drain": Kind("111", "Attack*1.4+Level*32,20+Level/2", "攻击最近的敌人，并吸取血量。", "Strikes the nearest foe and drinks in its strength.",
                  "造成%s点伤害，其中%s%%转化为血量", "%s damage. %s%% of it comes back as HP", {**HURTS, **effect(1, "20+Level/2")}),
    "burn": Kind("113", "Attack*0.9+Level*20,Attack*0.2+Level*6", "点燃最近的三名敌人，持续两回合。", "Sets the three nearest foes alight for two rounds.",
                 "各造成%s点伤害，每回合灼烧%s点", "%s damage each, then %s every round", {**HURTS, **buff(23, "Attack*0.2+Level*6", 11, 2)}),
    "poison": Kind("143", "Attack*0.7+Level*16,Attack*0.25+Level*8", "使随机三名敌人中毒，持续三回合。", "Poisons three foes at random for three rounds.",
                   "各造成%s点伤害，每回合中毒%s点", "%s damage each, then %s every round", {**HURTS, **buff(5, "Attack*0.25+Level*8", 11, 3)}),
    "plague": Kind("116", "Attack*0.6+Level*14,Attack*0.15+Level*4", "使全体敌人中毒，持续两回合。", "Poisons all foes for two rounds.",
                   "各造成%s点伤害，每回合中毒%s点", "%s damage each, then %s every round", {**HURTS, **buff(5, "Attack*0.15+Level*4", 11, 2)}),
    "blaze": Kind("116", "Attack*0.6+Level*14,Attack*0.15+Level*4", "点燃全体敌人，持续两回合。", "Sets all foes alight for two rounds.",
                  "各造成%s点伤害，每回合灼烧%s点", "%s damage each, then %s every round", {**HURTS, **buff(23, "Attack*0.15+Level*4", 11, 2)}),
    "chill": Kind("116", "Attack*0.7+Level*16,10+Level/4", "攻击全体敌人，有几率将其冰冻一回合。", "Strikes all foes and may freeze them for a round.",
                  "各造成%s点伤害，冰冻几率%s%%", "%s damage each, %s%% chance to freeze", {**HURTS, **buff(21, "10+Level/4", 0, 1)}),
    "freeze": Kind("111", "Attack*1.3+Level*30,30+Level/2", "攻击最近的敌人，有几率将其冰冻一回合。", "Strikes the nearest foe and may freeze it for a round.",
                   "造成%s点伤害，冰冻几率%s%%", "%s damage, %s%% chance to freeze", {**HURTS, **buff(21, "30+Level/2", 0, 1)}),
    "stun": Kind("111", "Attack*1.3+Level*30,30+Level/2", "攻击最近的敌人，有几率将其击晕一回合。", "Strikes the nearest foe and may stun it for a round.",
                 "造成%s点伤害，击晕几率%s%%", "%s damage, %s%% chance to stun", {**HURTS, **buff(22, "30+Level/2", 0, 1)}),
    # help
    "heal": Kind("221", "Attack*1.6+Level*45", "治疗最虚弱的同伴。", "Heals the teammate who needs it most.",
                 "恢复%s点血量", "Restores %s HP", effect(2, "Attack*1.6+Level*45")),
    "heal_all": Kind("216", "Attack*0.8+Level*22", "治疗全体同伴。", "Heals the whole team.",
                     "各恢复%s点血量", "Restores %s HP each", effect(2, "Attack*0.8+Level*22")),
    "cleanse": Kind("222", "Attack*1.1+Level*28", "净化两名最虚弱的同伴，并恢复血量。", "Cures the two weakest teammates of all ills and heals them.",
                    "各恢复%s点血量", "Restores %s HP each", effect(9, "Attack*1.1+Level*28")),
    "halo": Kind("216", "Attack*0.3+Level*10", "为全体同伴展开治愈光环，持续三回合。", "Heals the whole team for three rounds.",
                 "每回合恢复%s点血量", "Restores %s HP every round", buff(1, "Attack*0.3+Level*10", 11, 3)),
    "ward": Kind("216", "Attack*0.5+Level*18", "为全体同伴加上护盾，持续两回合。", "Shields the whole team for two rounds.",
                 "护盾可吸收%s点伤害", "Each shield absorbs %s damage", buff(24, "Attack*0.5+Level*18", 0, 2)),
    "grow": Kind("251", "10+Level", "三回合内，逐渐恢复自己的血量。", "Heals this hero for three rounds.",
                 "共恢复%s%%的血量", "Restores %s%% HP in all", buff(2, "10+Level", 11, 3)),
    "bloom": Kind("216", "5+Level/2", "三回合内，逐渐恢复全体同伴的血量。", "Heals the whole team for three rounds.",
                  "共恢复%s%%的血量", "Restores %s%% HP in all", buff(2, "5+Level/2", 11, 3)),
    "taunt": Kind("251", "20+Level", "吸引敌人的单体攻击，并提升物防，持续两回合。", "Draws the blows meant for a single teammate, and hardens for two rounds.",
                  "物防提升%s%%", "%s%% more physical defence", buff(27, "20+Level", 19, 2)),
    # passive skills
    "guard": Kind("251", "Level/10+1,10+Level*2", "被攻击后有几率举盾，抵挡接下来的攻击，等级越高几率越大。", "When hit, may raise a shield against the next blows. Every level makes that likelier.",
                  "抵挡%s次攻击,释放概率百分之%s", "Blows stopped: %s. Chance: %s%%", {**PASSIVE["hit"], **buff(26, "Level/10+1", 0, 2), "Rate": "return 10+Level*2"}),
    "rebirth": Kind("251", "(10+Level),(Level/30+1)", "倒下后重新站起来。", "Falls, sighs, and gets up again.",
                    "以%s%%的血量复活，每场战斗%s次", "Returns with %s%% HP. Times a battle: %s",
                    {**PASSIVE["falls"], **effect(7, "10+Level", "return Level/30+1")}),
    "counter": Kind("111", "20+Level/2", "被攻击时，有几率立即反击。", "Whoever strikes may be struck back at once.",
                    "反击几率%s%%", "%s%% chance to strike back", {**PASSIVE["hit"], **effect(4, "20+Level/2")}),
    "thorns": Kind("111", "8+Level/3", "将受到的部分伤害反弹给攻击者。", "Sends part of every blow back to its sender.",
                   "反弹%s%%的伤害", "Returns %s%% of the damage", {**PASSIVE["hit"], **effect(3, "8+Level/3")}),
    "chase": Kind("121", "20+Level/2", "攻击后，有几率追击一次。", "May strike a second time after an attack.",
                  "追击几率%s%%", "%s%% chance to strike again", {**PASSIVE["attacked"], **effect(11, "20+Level/2")}),
    "thirst": Kind("251", "6+Level/4", "每次攻击都会吸取血量。", "Every attack gives back some HP.",
                   "伤害的%s%%转化为血量", "%s%% of the damage comes back as HP", {**PASSIVE["attacked"], **effect(1, "6+Level/4")}),
    "evade": Kind("251", "10+Level/2", "被攻击时，有几率躲开，并提升闪避，持续一回合。", "May dance out of the way of a blow, and dodges better for a round.",
                  "几率和闪避提升均为%s%%", "%s%% chance. Dodge rises by as much",
                  {**PASSIVE["hit"], **buff(2, "10+Level/2", 14, 1), "Rate": "return 10+Level/2"}),
}

# The attributes that skills change, and what a steady skill adds for good.
ATTRIBUTES = {"life": 11, "attack": 12, "hit": 13, "dodge": 14, "crit": 15, "calm": 16, "block": 17, "break": 18, "armour": 19,
              "magic": 20, "speed": 21}
STEADY = {"life": "Level*45+60", "attack": "Level*9+12", "hit": "Level*4+6", "dodge": "Level*4+6", "crit": "Level*4+6",
          "calm": "Level*4+6", "block": "Level*4+6", "break": "Level*4+6", "armour": "Level*8+10", "magic": "Level*8+10",
          "speed": "Level*2+3"}


def attribute_kind(way, name):
    id = ATTRIBUTES[name]
    cn, en = ATTRIBUTE_WORDS[id]
    if way == "raise" and name == "life":  # a fight shares this out as healing: nobody's maximum changes
        return Kind("216", "10+Level/2", "两回合内，逐渐恢复全体同伴的血量。", "Heals the whole team for two rounds.",
                    "共恢复%s%%的血量", "Restores %s%% HP in all", buff(2, "10+Level/2", id, 2))
    if way == "raise":
        return Kind("216", "10+Level/2", "提升全体同伴的%s，持续两回合。" % cn, "Raises the whole team's %s for two rounds." % en,
                    cn + "提升%s%%", "%s%% more " + en, buff(2, "10+Level/2", id, 2))
    if way == "lower":
        return Kind("113", "12+Level/2", "降低最近三名敌人的%s，持续两回合。" % cn, "Lowers the three nearest foes' %s for two rounds." % en,
                    cn + "降低%s%%", "%s%% less " + en, buff(4, "12+Level/2", id, 2))
    return Kind("251", STEADY[name], "永久提升自己的%s。" % cn, "Raises this hero's %s for good." % en, cn + "+%s", "+%s " + en,
                dict(AttrID=id, AttrValue="return " + STEADY[name]))


# Heroes in the order that their skill ids count; 0 leaves a number free. Worlds remember skills by these ids, so nobody moves, whatever
# becomes of his career.
ORDER = {TANK: [1, 5, 9, 13, 15, 19, 20, 29, 31, 0, 36],
         DAMAGE: [2, 3, 4, 7, 8, 10, 11, 12, 16, 17, 22, 24, 27, 30, 32, 33, 38, 39, 40],
         SUPPORT: [6, 14, 18, 21, 23, 25, 26, 28, 34, 0, 0, 35, 0, 0, 37]}
for hero in HEROES:
    if not any(hero in known for known in ORDER.values()):
        ORDER[CAST[hero].career].append(hero)


def skill_id(hero, slot):
    return next(career * 1000 + slot * 100 + known.index(hero) + 1 for career, known in ORDER.items() if hero in known)


# hero: three skills, each "English|Chinese|kind|shape colour|movement". The kinds stand above, the shapes as `glyph-SHAPE` in
# art/shapes/glyphs.art. Movements are cast1, cast2, leap, impregnable and rebirth; a passive skill needs none.
SKILLS = {
    1: ("impregnable|铜墙铁壁|guard|guard gold|impregnable", "Door Slam|关门重击|stun|hammer blue|leap", "Old Oak Gate|老橡木门|steady armour|guard brown|"),
    2: ("Two Tails Dance|双尾之舞|flurry|slash orange|leap", "Pickpocket|妙手空空|lower attack|fist purple|cast1", "Who, Me?|谁？我？|steady dodge|mask white|"),
    3: ("Moonlit Volley|月下箭雨|storm|arrow purple|cast2", "Soft Wings|柔翼|hunt|arrow cyan|cast1", "Night Eyes|夜视|steady hit|eye purple|"),
    4: ("Anvil Drop|铁砧天降|blow|hammer orange|leap", "Hot Iron|趁热打铁|burn|hammer red|cast1", "Big Laugh|开怀大笑|steady attack|horn gold|"),
    5: ("rebirth|浴火重生|rebirth|kettle orange|rebirth", "Hot Soup|滚烫热汤|burn|kettle red|cast2", "Seconds, Dear?|再来一碗|steady life|kettle green|"),
    6: ("Bright Idea|灵光一现|raise attack|sun green|cast2", "Paper Storm|纸页风暴|row|book cyan|cast1", "Early Bird|早起的鸟儿|steady speed|feather blue|"),
    7: ("Blazing Charge|烈焰冲锋|row|fire red|leap", "First Spark|初燃火花|burn|sword orange|cast1", "Never Give Up|永不言弃|steady attack|heart red|"),
    8: ("Dive from the Sky|俯冲天际|hunt|wing blue|leap", "Sea Breeze|海风|raise speed|wind cyan|cast2", "Proud Feathers|骄傲之羽|steady crit|feather white|"),
    9: ("Bristle Wall|刚毛之墙|taunt|fang brown|impregnable", "Head First|一头撞去|stun|horn red|leap", "Prickly|浑身是刺|thorns|thorn green|impregnable"),
    10: ("Howling Axe|啸月战斧|drain|axe purple|leap", "Night Hunt|夜猎|hunt|claw blue|leap", "Wolf's Hunger|饿狼本性|thirst|fang red|cast1"),
    11: ("Wind in the Reeds|风过芦苇|flurry|slash green|leap", "One Quiet Cut|静默一斩|duel|sword white|leap", "Long Road|长路漫漫|counter|moon gold|leap"),
    12: ("Garden of Thorns|荆棘花园|storm|rose red|cast2", "Sleeping Rose|沉睡蔷薇|stun|rose purple|cast1", "Don't Touch|请勿触碰|steady magic|thorn pink|"),
    13: ("All Hands!|全员就位|ward|wheel gold|cast2", "Anchor Swing|抡锚横扫|row|anchor blue|leap", "Sea Legs|稳如船锚|steady block|wave blue|"),
    14: ("Thunder Beat|雷霆鼓点|raise crit|drum gold|cast2", "Drum Roll|滚雷鼓|row|bolt blue|cast1", "Encore!|再来一曲|raise speed|note cyan|cast2"),
    15: ("Lotus Seat|莲花座|taunt|rose pink|impregnable", "Big Gulp|一口吞下|drain|drop green|leap", "Inner Pond|心如静水|steady magic|drop blue|"),
    16: ("Chef's Special|主厨特餐|burn|fire gold|cast2", "Fine Chopping|细细切碎|flurry|knife white|leap", "Sharper Still|越磨越快|steady crit|knife orange|"),
    17: ("Riding the Storm|乘风破雷|storm|wing red|leap", "Lightning String|引雷之线|stun|bolt gold|cast1", "Can't Catch Me|追不上我|steady speed|shoe cyan|"),
    18: ("Ghost Parade|幽灵游行|storm|ghost purple|cast2", "Lullaby|安魂曲|lower speed|note purple|cast1", "Old Friends|老朋友|steady life|skull white|"),
    19: ("Into the Shell|缩进龟壳|ward|guard green|impregnable", "Slow Thunder|慢悠悠的雷|blow|hammer green|leap", "Three Hundred Naps|三百个午觉|steady life|moon green|"),
    20: ("Lantern Grin|南瓜灯之笑|lower attack|pumpkin orange|impregnable", "Trick, No Treat|不给糖就捣蛋|burn|pumpkin red|leap", "Thick Rind|厚皮|steady armour|pumpkin green|"),
    21: ("Golden Honey|金色蜂蜜|heal|drop gold|cast1", "Swarm|蜂群出动|poison|drop cyan|cast2", "Royal Jelly|蜂王浆|raise life|drop pink|cast2"),
    22: ("Living Ink|墨龙出卷|row|slash dark|cast2", "Blot|泼墨|lower hit|drop purple|cast1", "Steady Hand|胸有成竹|steady hit|slash cyan|"),
    23: ("Stop the Clock|时间停止|stun|clock gold|cast2", "Wind Up|上紧发条|raise speed|clock green|cast2", "Right on Time|分秒不差|steady speed|clock blue|"),
    24: ("Winter Waltz|冬之圆舞|freeze|ice cyan|leap", "Icicle Rain|冰锥雨|flurry|ice blue|cast1", "Cool Head|冷静|steady calm|ice white|"),
    25: ("Light for Everyone|万家灯火|heal_all|lantern gold|cast2", "Warm Glow|温暖微光|heal|lantern orange|cast1", "No More Shadows|驱散阴影|raise magic|sun gold|cast2"),
    26: ("First Snow|初雪|freeze|ice purple|cast2", "Gentle Hooves|温柔足迹|heal_all|horn white|cast2", "Winter Coat|冬日绒毛|raise armour|horn brown|cast2"),
    27: ("Needle Rain|针雨|poison|thorn cyan|cast2", "Noon Duel|正午对决|duel|arrow orange|cast1", "Free Hugs|免费拥抱|thorns|thorn white|cast1"),
    28: ("Song of the Tide|潮汐之歌|heal_all|wave cyan|cast2", "Pearl Halo|珍珠光环|halo|moon white|cast2", "Undertow|暗流|lower speed|wave purple|cast1"),
    29: ("Fire in the Hole!|点火放炮|row|bomb red|leap", "Cave Dust|矿洞尘烟|lower hit|axe brown|cast2", "Strong Back|铁打的背|steady block|axe blue|"),
    30: ("Verdict|最终裁决|duel|book gold|cast1", "Eyes of Night|黑夜之眼|lower dodge|eye gold|cast2", "Law Book|铁面无私|steady break|book dark|"),
    31: ("Belly Bounce|弹弹肚皮|stun|paw dark|leap", "Dragon Brew|龙息佳酿|burn|bottle orange|cast1", "Never Spills|滴酒不洒|steady life|bottle blue|"),
    32: ("Mirage|海市蜃楼|flurry|wind gold|leap", "Blinding Jewel|夺目宝石|lower hit|star purple|cast1", "Flawless|完美无瑕|steady crit|crown gold|"),
    33: ("Thunder Dive|雷霆俯冲|blow|claw gold|leap", "Circling Winds|盘旋之风|row|wind blue|cast1", "Sharp Beak|利喙|steady break|claw brown|"),
    34: ("Bitter Medicine|苦口良药|cleanse|bottle green|cast1", "Feather Plague|鸦羽疫病|poison|feather purple|cast2", "House Call|上门问诊|steady speed|moon dark|"),
    35: ("Silk Festival|彩绸盛会|raise attack|wave red|cast2", "Ribbon Step|流云步|evade|wave pink|leap", "Standing Ovation|满堂喝彩|heal_all|wind red|cast2"),
    36: ("Winter Sleep|冬眠之力|ward|paw white|impregnable", "Growing Bear|越长越大|grow|paw blue|impregnable", "Fish for Lunch|午餐吃鱼|thirst|wave white|cast1"),
    37: ("Mushroom Party|蘑菇派对|heal_all|mushroom red|cast2", "Deep Roots|根深叶茂|bloom|leaf green|cast2", "Tickling Spores|痒痒孢子|lower attack|mushroom purple|cast1"),
    38: ("Falling Stars|群星坠落|storm|star blue|cast2", "Lucky Star|幸运星|raise crit|star gold|cast2", "Far Sight|远望|steady hit|eye pink|"),
    39: ("Last Joke|最后的笑话|blow|bell gold|leap", "Juggling Knives|飞刀杂耍|flurry|knife purple|cast1", "Ha-ha, Missed!|哈哈，没打中|chase|mask purple|leap"),
    40: ("Judgement of Noon|正午审判|storm|sun orange|leap", "Shield of Dawn|黎明之盾|ward|sun white|cast2", "Old Kingdom Oath|旧王国誓言|steady attack|crown orange|"),
}
BOSSES = {
    4101: "Stomp|践踏|row|shoe brown|attack", 4102: "Roar|咆哮|lower attack|fang orange|attack",
    4103: "Fury|狂怒|blow|fist red|attack", 4104: "Thick Hide|厚皮硬甲|steady armour|guard dark|attack",
    4201: "Flame Breath|烈焰吐息|storm|fire orange|attack", 4202: "Curse|诅咒|lower armour|skull purple|attack",
    4203: "Dark Feast|黑暗盛宴|drain|skull red|attack", 4204: "Old Magic|古老魔力|steady magic|skull blue|attack",
}

FOES = {        # what whole kinds of foes can do, and the tricks of single bosses
    4301: "In the Way|挡路|taunt|guard brown|attack", 4302: "Sidestep|闪身|evade|shoe green|attack",
    4303: "Berry Juice|莓果汁|poison|drop red|attack", 4304: "Thorny Coat|荆棘外衣|thorns|thorn green|attack",
    4305: "Sneezed Spell|喷嚏咒|heal|bottle purple|attack", 4306: "Afternoon Nap|午睡|halo|moon green|attack",
    4307: "Falling Branch|断枝|row|leaf brown|attack", 4308: "Headlong|埋头猛撞|blow|horn brown|attack",
    4309: "Up Again|又站起来|rebirth|skull white|attack", 4310: "Weakest First|先抢弱的|hunt|knife blue|attack",
    4311: "Bone Tip|骨矛尖|lower armour|arrow brown|attack", 4312: "Lighter Pockets|掏空口袋|lower attack|fist orange|attack",
    4313: "Little Thunder|小霹雳|stun|bolt blue|attack", 4314: "Cold Nose|冰凉鼻尖|freeze|ice white|attack",
    4315: "Hot Breath|滚烫呼吸|burn|fire brown|attack", 4316: "Empty Heart|空心|drain|leaf purple|attack",
    4317: "Wall of Ice|冰墙|ward|ice green|attack", 4318: "Standing Order|坚守岗位|guard|guard purple|attack",
    4319: "This Way, Please|请走这边|lower hit|lantern green|attack", 4320: "Candlelight|烛光|heal_all|lantern white|attack",
    4321: "Cold Whisper|阴冷低语|lower armour|ghost blue|attack",
    4322: "Just a Spoonful|就尝一勺|poison|bottle green|attack", 4323: "Anchor's Aweigh|起锚|row|anchor blue|attack",
    4324: "Sand in Your Eyes|沙子迷眼|lower hit|eye gold|attack", 4325: "Royal Moat|皇家护城河|ward|wave blue|attack",
}
# What the boss of each land does when he is angry enough, in the order of the lands. Who has a file in art/ultimates/ shows it so.
GREATEST = {
    "crown_treant": "Granddad's Slipper|爷爷的拖鞋|storm|shoe green|attack",
    "boar_raider": "Moving House|搬家啦|storm|horn orange|attack",
    "fen_witch": "Hat Trick|帽子戏法|plague|mask green|attack",
    "tide_captain": "Scrub the Deck!|擦甲板！|storm|anchor cyan|attack",
    "cairn_giant": "Bucket and Spade|小桶和小铲|storm|drum gold|attack",
    "thorn_queen": "Spring Pruning|春季修剪|storm|thorn pink|attack",
    "frost_tyrant": "Two Scoops|双球冰淇淋|chill|ice cyan|attack",
    "magma_giant": "Pleased to Meet You|幸会幸会|blaze|fist orange|attack",
    "shade_knight": "Shh!|嘘！|storm|bell purple|attack",
    "ember_tyrant": "Toast|烤吐司|blaze|fire gold|attack",
}
GREATEST_OF = {kind.id: 4401 + list(GREATEST).index(kind.key) for kind in CAST.values() if kind.key in GREATEST}
MELEE_EFFECT = {"blow": 2, "stun": 2, "drain": 2, "duel": 2, "hunt": 7, "counter": 2, "chase": 6, "row": 4, "flurry": 4, "storm": 4, "burn": 4}
# What an attack sounds like: some kinds tell it, otherwise the skill's picture does. art/deeds.md lists the sounds.
KIND_DEEDS = {"burn": "flames", "poison": "poison", "freeze": "ice"}
SHAPE_DEEDS = {shape: deed for deed, shapes in {
    "blade": "slash sword knife axe", "blunt": "hammer fist anchor paw horn shoe", "hail": "arrow thorn rose feather",
    "bite": "fang claw", "flames": "fire kettle bomb pumpkin bottle", "thunder": "bolt drum clock", "wind": "wind wing book",
    "water": "drop wave", "light": "sun star lantern moon bell", "wood": "leaf", "dark": "skull ghost mask eye", "ice": "ice", "poison": "mushroom"}.items() for shape in shapes.split()}
HELP_SOUND, GUARD_SOUND = "SFX_058", "SFX_063"
ELEMENT = {"fire": 1, "holy": 2, "lightning": 3, "dark": 4}
GIVEN = {1101: dict(Icon="13011", EffectID=1, sound="SFX_063", DropRuneEle=2), 1102: dict(Icon="13043", EffectID=1, sound="SFX_058", DropRuneEle=2)}
_free_icons = (13000 + n for n in range(101, 400))


def sound_of(kind, way, shape, movement, ultimate):
    """What the skill does is heard, and an ultimate is larger. A movement of "cast1" sends something that strikes a little later."""
    size = "_big" if ultimate else ""
    if way == "lower":
        return "deed_roar" if shape == "fang" else "deed_wane"
    if way == "raise":
        return "deed_cheer" + size
    if kind.target[0] == "2":
        help, guard = ("deed_heal_big", "deed_shield_big") if ultimate else (HELP_SOUND, GUARD_SOUND)
        return guard if kind.cells.get("BuffID1") in (24, 26, 27) else help
    deed = KIND_DEEDS.get(way) or SHAPE_DEEDS.get(shape, "blunt")
    return ("shot_" if movement == "cast1" and not ultimate and deed not in ("blunt", "bite", "water", "wood") else "deed_") + deed + size


def row(id, line, slot, element, ranged):
    name_en, name_cn, kind_name, look, movement = line.split("|")
    way, _, what = kind_name.partition(" ")
    kind = attribute_kind(way, what) if what else KINDS[way]
    shape, colour = look.split()
    given = GIVEN.get(id, {})
    icon_id = int(given["Icon"]) if given else next(_free_icons)
    waits = way == "steady" or "PassivityTriggerEvent1" in kind.cells
    hurts = kind.cells.get("AttackFlag", 0)
    cells = {
        "ID": id, "Name_CN": name_cn, "Name_EN": name_en, "Dsc_CN": kind.dsc_cn, "Dsc_EN": kind.dsc_en,
        "HurtValueDsc_CN": kind.value_cn, "HurtValueDsc_EN": kind.value_en, "AttackFlag": 0,
        "HurtValueCli": "return " + kind.numbers, "HurtValue": "return " + kind.numbers.split(",")[0] if hurts else "0",
        "HurtValueIdx": "12" if hurts else "0", "DefenceValueIdx": ("20" if ranged else "19") if hurts else "0",
        "SAttackStyle": (1 if ranged else 0) if hurts else 99, "Target": kind.target, "Rate": "100",
        "CDRoundNum": "0" if waits else str(1 + slot), "HaloFlag": 0,
        "PassivityTriggerEvent1": 0, "PassivityTriggerEventParam11": "0", "PassivityTriggerEventParam12": "0",
        "PassivityTriggerEvent2": 0, "PassivityTriggerEventParam21": "0", "PassivityTriggerEventParam22": "0",
        "SkillEffectID": 0, "SkillEffectParam1": "0", "SkillEffectParam2": "0",
        "BuffID1": 0, "BuffParam11": "0", "BuffParam12": "0", "BuffAffectNum1": "0",
        "BuffID2": 0, "BuffParam21": "0", "BuffParam22": "0", "BuffAffectNum2": "0",
        "ExID": 0, "ExParam1": "0", "ExParam2": "0", "SkillNumLimit": 0,
        "OpenNeedColorLevel": (1, 2, 4)[slot - 1], "UpNeedLevelInterval": 1, "UpNeedSkillP": str(10 + 10 * slot),
        "UpNeedCoin": "return Level*%d" % (150 + 100 * slot), "Power": "return Level*%d" % (5 + 5 * slot),
        "AttrID": 0, "AttrValue": "0",
        "Icon": _icons.icon(icon_id, "skill_%s_%s" % (shape, colour), "iconSkill", shape, colour, 0, name_cn),
        "AttackCount": 1, "AttackType": 1 if ranged else 0,
        "EffectID": MELEE_EFFECT.get(way, 1) if movement == "leap" else 1,
        "ActionName": movement or "cast1", "sound": sound_of(kind, way, shape, movement, slot == 1 and not waits),
        "DropRuneEle": 0 if waits else ELEMENT[element], "DropRuneNum": 2, "DropRuneEleRate": 0 if waits else 100,
        "SkillBigFlag": 1 if slot == 1 and not waits else 0, "DecAngry": 100 if slot == 1 and not waits else 0,
    }
    return {**cells, **kind.cells, **given}


def ranged(hero):
    return CAST[hero].weapon in ("staff", "book", "bow")


def all_rows():
    rows = [{**row(skill_id(hero, slot), line, slot, CAST[hero].element, ranged(hero)), **(ultimate(hero) if slot == 1 else {})}
            for hero, lines in of_each_hero(SKILLS, "skills.py", "three skills in SKILLS").items() for slot, line in enumerate(lines, 1)]
    rows += [row(id, line, min(id % 100, 3), "fire" if id < 4200 else "dark", id > 4200) for id, line in BOSSES.items()]
    rows += [row(id, line, 2, "holy", False) for id, line in FOES.items()]
    rows += [{**row(id, GREATEST[CAST[look].key], 1, CAST[look].element, ranged(look)), **ultimate(look)} for look, id in GREATEST_OF.items()]
    return {r["ID"]: r for r in sorted(rows, key=lambda r: r["ID"])}


WAYS = ((0, 0, "原地不动"), (0, 1, "跑到目标身前"), (0, 2, "跑到目标身后"), (0, 11, "跑到敌方阵型"), (0, 12, "跑到己方阵型"),
        (1, 1, "闪现到目标身前"), (1, 2, "闪现到目标身后"), (1, 11, "闪现到敌方阵型"), (1, 12, "闪现到己方阵型"))
SKILL_ROWS = all_rows()
TABLES = {
    "skillprop": SKILL_ROWS,
    "skilleffectprop": {n: {"ID": n, "MoveType": move, "PosType": place, "PosX": 0, "PosY": 0, "Dsc": note}
                        for n, (move, place, note) in enumerate(WAYS, 1)},
}
