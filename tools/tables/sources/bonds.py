"""Bonds between heroes: each has three friends, and whoever owns the friend as well fights better. A newcomer may like somebody who
has three friends already: "41>7" is a bond of his alone."""
import re

from ._cells import ATTRIBUTE_WORDS, said
from ._ids import CAST, of_each_hero, the

# two heroes, or one and whom he likes | English name | Chinese name | what joins them in English | in Chinese
BONDS = """
1 7|Gate Lessons|城门一课|One taught the other to hold a shield, and to knock first.|一个教另一个举盾，还教他先敲门。
1 40|The Old Oath|古老誓言|Sworn under a king whom only two remember.|向同一位国王立过誓，如今只剩他们俩还记得。
1 2|Catch Me Tomorrow|明天再抓我|He nearly caught her, eleven times. Now they have tea.|他差点抓住她十一次，现在改成一起喝茶。
2 39|Double Bluff|双重骗局|They stole each other's mask and haven't noticed.|他们互相偷了对方的面具，至今没发现。
2 32|The Missing Jewel|失踪的宝石|She stole it, he stole it back, both enjoyed it.|她偷走，他偷回，两人都很开心。
3 25|Moth and Lamp|飞蛾与灯|She always knows where the light is on.|她总知道哪盏灯还亮着。
3 11|Same Moon|同一轮月亮|They share a campfire and no words.|他们共享篝火，一句话也不说。
3 38|Night Shift|夜班|One counts the stars, the other guards the count.|一个数星星，一个守着那个数字。
4 29|Ore and Anvil|矿石与铁砧|What one digs up the other beats flat.|一个挖出来，一个敲扁它。
4 16|Hot, Hotter|火上加火|Her sauce keeps his forge alight.|她的酱料让他的炉火一直不灭。
4 31|Barrel Brothers|酒桶兄弟|One makes the hoops, the other fills the barrel.|一个打桶箍，一个装满酒。
5 7|Second Breakfast|第二顿早餐|No grandson of hers goes to war on one egg.|她的孙子可不能只吃一个鸡蛋就上战场。
5 16|Kitchen Truce|厨房停战|Too much salt, said one. Too little, said the other.|一个说咸了，一个说淡了。
5 34|Soup or Syrup|喝汤还是喝药|They agree on one thing: open wide.|只有一点他们意见一致：张嘴。
6 30|Footnotes|脚注|He rules, she looks it up.|他来裁决，她来查书。
6 23|Lost in Thought|想得出神|One forgets the time, the other brings it back.|一个忘了时间，一个把时间找回来。
6 33|Bird's Advice|鸟的建议|Her bluebird is his aunt. It's complicated.|她头上的蓝鸟是他姑妈，说来话长。
7 37|The First Two|最初的两个人|They met on the first morning and never agreed on the way.|他们在第一个清晨相遇。该走哪条路，至今没谈拢。
8 13|Gull on the Mast|桅杆上的海鸥|He sails, she laughs at his parking.|他开船，她笑他停得歪。
8 28|Shoreline|海岸线|One can't swim, the other couldn't walk.|一个不会游泳，一个曾经不会走路。
8 17|High Wind|高空之风|A race without a finish.|一场没有终点的赛跑。
9 10|Old Enemies|老对头|They fought for ten years and forgot why.|打了十年，忘了为什么。
9 27|Prickly Company|带刺的伙伴|They shake hands carefully.|他们握手时格外小心。
9 20|Harvest Guard|守护丰收|One guards the pumpkins, the other is one.|一个守南瓜，一个就是南瓜。
10 36|Winter Hunt|冬日狩猎|One brings the fish, the other the appetite.|一个带鱼，一个带胃口。
10 26|Tracks in the Snow|雪中足迹|He followed her for days, to return a glove.|他跟了她好几天，只为还一只手套。
11 15|Sitting Still|静坐|They once said nothing for a whole week. It was lovely.|他们曾经一整周没说话，非常愉快。
11 35|The Wanderer's Song|旅人之歌|She dances it, he hums it when nobody listens.|她会跳这支舞，他只在没人时哼这首歌。
12 21|Garden Fence|花园篱笆|Bees on one side, thorns on the other, honey between.|一边是蜜蜂，一边是刺，中间是蜂蜜。
12 22|The Portrait|画像|He painted her smiling. She has forgiven him.|他把她画成了微笑的样子，她原谅他了。
12 32|Unanswered Letters|未回的信|He writes in verse. She corrects it.|他写情诗，她改错字。
13 28|Deep Waters|深海|She found his third ship and gave it a name.|她找到了他的第三艘船，还给它起了名字。
13 19|Slow and Steady|又慢又稳|Neither has ever been in a hurry.|两人都从没着急过。
14 18|Rhythm Section|节奏组|The living clap, the dead tap their feet.|活人鼓掌，亡灵跺脚。
14 35|The Opening Act|开场演出|He drums, she flies, the tent falls down.|他一敲，她一跃，帐篷就塌了。
14 17|Thunder and String|雷与线|One calls the storm, the other rides it.|一个招来风暴，一个乘风而去。
15 19|Pond Rules|池塘规矩|Rule one: no splashing. Rule two: naps.|第一条：不许溅水。第二条：午睡。
15 37|Rainy Day|下雨天|Leaf or mushroom? They share both.|荷叶还是蘑菇？他们轮流撑。
16 31|Dinner is Served|开饭了|Fire in the pan, fire in the cup.|锅里有火，杯里也有火。
17 33|Updraught|上升气流|The hawk has never lost a race. The kite has never noticed.|鹰从没输过，风筝从没在意过。
18 20|Midnight Parade|午夜游行|The lantern goes first, so that he isn't afraid.|灯笼走在前面，他就不怕了。
18 34|Gallows Humour|冷幽默|One cures them. The other plays if it doesn't work.|一个负责治，治不好的由另一个奏乐。
19 23|All the Time in the World|世间所有的时间|He has it, she measures it.|一个拥有时间，一个丈量时间。
20 25|A Light Left On|留一盏灯|Every evening she lights a lamp under his window.|每天晚上，她都在他窗下点一盏灯。
21 37|Flower Meadow|花草地|Bees, spores and a great deal of sneezing.|蜜蜂、孢子，还有很多喷嚏。
21 27|Desert Bloom|沙漠之花|Pete flowers once a year. She never misses it.|皮特一年开一次花，她从不错过。
22 30|Black and White|黑与白|The judge wanted a portrait. It gave evidence.|判官要了一幅画像，画像出庭作了证。
22 39|Practical Jokes|恶作剧|A door painted on a wall, and a jester with a sore nose.|墙上画了一扇门，小丑撞疼了鼻子。
23 38|Clockwork Heavens|天体钟|Eclipses by appointment.|日蚀请提前预约。
24 26|Winter Sisters|冬之姐妹|One brings the ice, the other the flowers on it.|一个带来冰，一个让冰上开花。
24 36|Thin Ice|薄冰|She dances on it. He wisely watches.|她在上面跳舞，他明智地站在岸上看。
24 35|Pas de Deux|双人舞|Silk and ice, and not one wrong step.|丝绸与冰，没有一步踏错。
25 29|Lamp Oil|灯油|He goes down first, if she holds the light.|只要她举着灯，他就先下去。
26 40|First Day of Spring|春天的第一天|When both of them come, the snow knows that it's time.|她们俩一到，雪就知道该走了。
27 32|High Noon|正午|The prince lost the duel and gained a hat.|王子输了决斗，赢了一顶帽子。
28 38|Sea of Stars|星之海|One steers by the stars, the other knows them by name.|一个靠星星导航，一个叫得出它们的名字。
29 31|After Work|下班以后|The best cup is the one after the last cart.|最好喝的，是推完最后一车后的那杯。
30 39|Order in Court|肃静|Laughing is forbidden, which makes it worse.|法庭上禁止发笑，所以更忍不住。
33 40|Banner and Wing|旗与翼|He flew the banner home when everyone else had run.|所有人都逃走时，是他把旗帜带回了家。
34 36|The Patient Patient|耐心的病人|He takes his medicine, with forty fish.|他会乖乖吃药，再配上四十条鱼。"""
RAISED = {1: (11, 19, 17), 2: (12, 15, 18), 3: (20, 21, 14)}          # by the friend's career and the bond's place
BONDS_EACH = 3
PERCENT, FLAT = "4,8,12,16,20", "10,25,60,90,150"


def friends():
    found = {}
    for line in BONDS.strip().split("\n"):
        pair, *words = line.split("|")
        one, likes, other = re.fullmatch(r"(\d+)([ >])(\d+)", pair).groups()
        found.setdefault(int(one), []).append((int(other), words))
        if likes != ">":
            found.setdefault(int(other), []).append((int(one), words))
    complete = {hero: bonds for hero, bonds in found.items() if len(bonds) == BONDS_EACH}
    return of_each_hero(dict(sorted(complete.items())), "bonds.py", "%d bonds in BONDS" % BONDS_EACH)


def row(hero, bonds):
    cells = {"KindID": hero}
    for n, (friend, (en, cn, told_en, told_cn)) in enumerate(bonds, 1):
        kind = CAST[friend]
        attribute = RAISED[kind.career][n - 1]
        raised_cn, raised_en = ATTRIBUTE_WORDS[attribute]
        percent = attribute in (11, 12, 19, 20)
        cells.update({**said("FettersName%d" % n, cn, en),
                      **said("Desc%d" % n, "%s拥有%s就能提升%s，不必一起上阵。" % (told_cn, kind.name_cn, raised_cn),
                             "%s More %s while %s is yours, even on the bench." % (told_en, raised_en, the(kind))),
                      "FettersKindID%d" % n: friend, "FettersAttrFlag%d" % n: attribute,
                      "FettersValue%d" % n: PERCENT if percent else FLAT, "RateFlag%d" % n: int(percent)})
    return cells


TABLES = {"fettersprop": [row(hero, bonds) for hero, bonds in friends().items()]}
