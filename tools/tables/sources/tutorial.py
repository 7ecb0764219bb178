"""The tutorial: eighteen steps, each for a feature that opens at a team level."""
from ._cells import said
from ._guides import (ABOVE, ASK_NAME, BELOW, CAPTAIN, CAPTAIN_RAISED, CIRCLE, END, END_IN_CITY, FORMATION, HEROES, LEFT, MENU,
                      RECTANGLE, RIGHT, SQUARE, back, drag, explain, numbered, point, say, wait)

STRONGHOLD = point("Stronghold", RIGHT, CIRCLE)
FIGHT = point("Fight", ABOVE, RECTANGLE)
RESULT = wait("Result")

# team level, feature, actions in the city, actions in the feature's window; in the order of GameGuideM::Step
STEPS = [
    (1, 0, [  # setName
        say("有人点灯了！真的有人！我是引路精灵，在这座城里等了好久好久。",
            "A light! Somebody lit a light! I'm the Guiding Sprite, and I've been waiting in this city for ages."),
        say("英雄们四散天涯，可他们会跟随一面新的旗帜。旗帜上写什么名字呢？",
            "The heroes are scattered, but they would follow a new banner. What name shall we put on it?"),
        ASK_NAME,
        say("好名字！听，远方已经有脚步声了……", "What a name! Listen: I can hear footsteps already..."),
        END], []),
    (1, 47, [  # DrawHeroA
        say("这是英雄祭坛。它的光能唤来远方的英雄，第一次免费哦！",
            "This is the Hero Altar. Its light calls heroes from far away, and the first call is free!"),
        point("Altar", RIGHT, CIRCLE)], [
        point("CoinDraw", ABOVE, RECTANGLE),
        wait("DrawSeen"),
        say("有人听见了！欢迎回家。旁边的宝箱更亮，试试看？",
            "Somebody heard you! Welcome home. The other chest shines even brighter. Shall we?"),
        END]),
    (1, 47, [  # DrawHeroB
        say("祭坛又亮起来了，再去呼唤一位英雄吧！", "The altar is glowing again. Let's call another hero!"),
        point("Altar", RIGHT, CIRCLE)], [
        point("DiamondDraw", ABOVE, RECTANGLE),
        wait("DrawSeen"),
        say("又来了一位！一个人走得快，一队人走得远。去排个阵型吧。",
            "And one more! Alone you walk fast, together you walk far. Let's line them up."),
        back("LeaveAltar"),
        END]),
    (1, 2, [  # Embattle
        say("英雄到齐了，该站好队啦。结实的站前排，会魔法的躲后面！",
            "Everybody's here, so to your places: the tough in front, the wise behind!"),
        MENU, FORMATION], [
        point("Bench", ABOVE, SQUARE),
        point("BenchHero", BELOW, SQUARE),
        point("BenchHero", BELOW, SQUARE),
        back("LeaveBench"),
        drag("MoveHero", CIRCLE),
        drag("MoveHero", CIRCLE),
        back("LeaveFormation"),
        END]),
    (1, 20, [  # Trip
        say("城外的路被怪物堵住了。该让它们听听我们的名字了！", "Monsters block the road outside. Time they heard our name!", CAPTAIN),
        point("Campaign", RIGHT, CIRCLE)], [
        say("每个关卡有三颗星：倒下的英雄越少，星星越多。", "Every stage has three stars. The fewer heroes fall, the more you earn."),
        STRONGHOLD,
        FIGHT, RESULT, END_IN_CITY]),
    (2, 27, [  # WearEqu
        say("升级啦！路上捡到一把趁手的武器，正适合{7}。", "Level up! And look what lay by the road: just the weapon for our {7}."),
        MENU, HEROES], [
        point("Hero7", BELOW, SQUARE),
        point("WeaponSlot", RIGHT, SQUARE),
        point("WearWeapon", ABOVE, RECTANGLE),
        back("LeaveHero"),
        say("六件都穿齐，再全部强化到上限，英雄就能进阶！", "Fill all six places, strengthen it all to the top, and a hero can advance."),
        back("LeaveHeroes"),
        END]),
    (5, 24, [  # Intensify
        say("听见叮叮当当声了吗？铁匠铺的炉火又烧起来了。", "Hear that clanging?\nThe Smithy's fire burns again.", hole=CIRCLE, name="AboutSmithy"),
        point("Smithy", RIGHT, CIRCLE)], [
        point("SmithyWeapon", RIGHT, SQUARE),
        point("Strengthen", ABOVE, RECTANGLE),
        say("看，数字变大了！武器先强化，见效最快。", "See how the numbers grew? Weapons first: you feel it at once.", hole=SQUARE, name="AboutStrength"),
        back("LeaveSmithy"),
        say("上路吧！手指一划，星球就转，征途大门在左边。", "Back to the road! Swipe, and our planet turns. The gate lies to the left."),
        END]),
    (9, 41, [  # Elite
        say("有些老对手不服气，换了更硬的盔甲回来了。", "Some old foes want a rematch. They came back in better armour."),
        point("Campaign", RIGHT, CIRCLE)], [
        point("EliteTab", LEFT, SQUARE), STRONGHOLD,
        say("每个精英关卡每天能赢三次，好装备的碎片就藏在这里。", "You can win each Elite stage three times a day. They hide the shards of good gear.", CAPTAIN),
        FIGHT, RESULT, END]),
    (11, 3, [  # Stadium
        say("竞技场开门了！全城都看着。别紧张……我紧张。", "The Arena is open! The whole city is watching. Don't be nervous. I am.",
            CAPTAIN_RAISED, CIRCLE, "AboutArena"),
        point("Arena", RIGHT, CIRCLE)], [
        point("Rival", ABOVE, RECTANGLE),
        FIGHT,
        RESULT, END]),
    (11, 7, [  # Skill
        say("竞技场的每一战都会带来技能点。来，教英雄几招新的。", "Every Arena fight brings skill points. Let's teach somebody a better trick."),
        MENU, HEROES], [
        point("Hero7", BELOW, SQUARE),
        point("SkillTab", LEFT, SQUARE),
        point("SkillUp", LEFT, SQUARE),
        say("学会了！哪位英雄等级落后了？点“升级”，请他喝几瓶经验药水。",
            'Learnt! Does a hero lag behind your team? Press "Level up" and pour some experience potions.'),
        END]),
    (13, 15, [  # Shop
        say("流浪商人把帐篷搭在了城里，说是看上了这里的风景。", "A travelling merchant put up his tent here. He says he likes the view.", hole=CIRCLE, name="AboutShop"),
        point("Shop", RIGHT, CIRCLE)], [
        say("这些货每天换三次，记得常来看看。", "These goods change three times a day, so look in now and then.", hole=SQUARE, name="AboutGoods"),
        point("OtherShop", ABOVE, RECTANGLE),
        say("这边是商城，每天都有的东西在这里买。", "And this is the Store, for what you need every day."),
        point("GemShelf", LEFT, SQUARE),
        point("Ware", BELOW, SQUARE),
        point("MaxAmount", ABOVE, SQUARE),
        point("Buy", ABOVE, RECTANGLE),
        say("收好这些宝石！装备从绿色品质起才有镶嵌孔。", "Keep these gems safe. Gear that is green or better has sockets for them."),
        back("LeaveShop"),
        END]),
    (18, 46, [  # RuneA
        say("神秘圣地苏醒了。四棵符文树，四位沉睡的元素之灵。", "The Rune Sanctuary wakes: four trees, and in each a spirit asleep.", hole=CIRCLE, name="AboutSanctuary"),
        point("Sanctuary", LEFT, CIRCLE)], [
        say("每棵树都用天赋点来培养。投入得越多，后面的符文就越早醒来。",
            "Talent points make a tree grow. The more of them it holds, the more of its runes wake up.", hole=SQUARE, name="AboutTrees"),
        point("GrowRune", ABOVE, RECTANGLE),
        point("ConfirmRune", ABOVE, RECTANGLE),
        say("它醒了！旁边的元素是它在战斗中的消耗。英雄出招会攒元素，攒够了，它就来帮忙。",
            "It's awake! The elements beside it are its price in a fight. Your heroes' skills earn them, and then it helps.",
            CAPTAIN_RAISED, SQUARE, "AboutPrice"),
        END]),
    (18, 53, [  # RuneB
        say("符文醒了，可还没带在身上。回圣地看看吧。", "Your rune is awake, but you don't carry it yet. Back to the Sanctuary!", hole=CIRCLE, name="AboutSanctuary"),
        point("Sanctuary", LEFT, CIRCLE)], [
        point("RuneLoadout", ABOVE, RECTANGLE),
        point("ChooseRune", BELOW, SQUARE),
        say("带上了！想知道英雄会带来哪种元素，就在阵型里按住他的技能。",
            "Now you carry it. Which element does a hero bring? Press and hold a skill in your formation."),
        back("LeaveRunes"),
        END]),
    (20, 9, [  # Soul
        say("快看！灵魂之树……它又发光了！", "Look! The Soul Tree... it glows again!"),
        point("SoulTree", RIGHT, CIRCLE)], [
        say("想知道今晚谁会来到树下吗？点一下就知道！", "Who comes to the tree tonight? One tap, and we'll know!"),
        point("OtherFoes", ABOVE, SQUARE),
        explain("AboutHeart", "奖励会翻这么多倍", "Your reward is multiplied by this", BELOW, SQUARE),
        explain("AboutTrait", "这里写着它们是哪一类", "This tells what kind they are", ABOVE, SQUARE),
        wait("SoulTreeFight"),
        END]),
    (25, 14, [  # Tower
        say("十五层的荣誉图腾，每一层都有人守着。敢上去吗？", "Fifteen floors, and somebody guards each of them. Dare we climb?", hole=CIRCLE, name="AboutTower"),
        point("Tower", RIGHT, CIRCLE)], [
        say("小心，在塔里倒下的英雄，重置后才能再上场。", "Careful: whoever falls in here must rest until we start again.", CAPTAIN),
        point("TowerFloor", BELOW, SQUARE),
        FIGHT,
        RESULT, END]),
    (25, 26, [  # Fuse
        say("铁匠铺学会了新手艺：把宝石粉炼成闪闪的宝石！", "The Smithy has learnt a new craft: it turns gem powder into real gems!"),
        point("Smithy", RIGHT, CIRCLE)], [
        point("FuseTab", LEFT, SQUARE),
        point("PowderType", RIGHT, SQUARE),
        point("Powder", ABOVE, SQUARE),
        point("Fuse", ABOVE, RECTANGLE),
        say("放得越多，成功率越高。别心疼粉末！", "The more you put in, the better your chances. Don't be shy with the powder!", hole=SQUARE, name="AboutFusing"),
        END]),
    (25, 18, [  # Inlay
        say("宝石放在包里可不会发光，镶到武器上才行。", "A gem in the bag doesn't shine. Let's set it into a weapon."),
        point("Smithy", RIGHT, CIRCLE)], [
        point("InlayTab", LEFT, SQUARE),
        point("PieceForGem", RIGHT, SQUARE),
        point("GemHole", RIGHT, CIRCLE),
        point("Gem", RIGHT, SQUARE),
        point("SetGem", ABOVE, RECTANGLE),
        say("漂亮！每个孔只认一种宝石。", "Beautiful! Each socket takes one kind of gem only.", hole=SQUARE, name="AboutHoles"),
        back("LeaveSmithy"),
        END]),
    (28, 49, [  # Epic
        say("史诗关卡开启。每关每天只能赢一次，歌谣里唱的都是这种战斗。", "Epic stages are open. You get one win a day in each, the kind they write songs about."),
        point("Campaign", RIGHT, CIRCLE)], [
        point("EpicTab", LEFT, SQUARE), STRONGHOLD, FIGHT, RESULT, END]),
]

CHAPTERS = [
    ("风里还有面包的香味。趁天亮，把第一段路走完吧！", "The wind still smells of bread. Let's walk the first mile while it's light!"),
    ("前面的树会说悄悄话，可别都相信。", "The trees ahead whisper. Don't believe all they say."),
    ("脚下软软的……这里以前是一片湖。", "The ground is soft here. This used to be a lake."),
    ("海盗的旗子比我还破，他们的刀可不破。", "The pirates' flag is older than I am. Their blades are new."),
    ("沙子会记住脚印，一直到下一阵风。", "Sand remembers your footsteps. Until the next wind."),
    ("花越美，刺越长。女王就在花园尽头。", "The finer the flower, the longer the thorn. The queen waits at the garden's end."),
    ("好冷！连影子都冻住了。靠近点，别走散。", "So cold that even shadows freeze! Stay close."),
    ("地底有心跳声……希望那只是岩浆。", "I hear a heartbeat under the rock. I hope it's only lava."),
    ("这里的星星一颗颗灭了，我们给它们带一盏灯。", "Here the stars went out, one by one. We bring them a lamp."),
    ("最后一段路了。偷走阳光的家伙，就在楼上。", "The last mile. Whoever stole the daylight is upstairs."),
]


def rows():
    for step, (level, feature, outside, inside) in enumerate(STEPS, 1):
        for action in numbered(outside, inside):
            yield {"StepLevel": level, "Step": step, "FuncID": feature, **action}


TABLES = {
    "funcguideprop": list(rows()),
    "chapterguideprop": [{"ChapterID": n, **said("Context", *line)} for n, line in enumerate(CHAPTERS, 1)],
}
