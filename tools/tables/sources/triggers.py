"""Short guides that start when something has become possible. From 31 on the player may wave them away."""
from ._guides import (ABOVE, BELOW, END, FORMATION, HEROES, MENU, RECTANGLE, SPRITE_LEFT, SQUARE, back, numbered, point, say)

# serial, name, feature, actions in the city, actions in the feature's window, menu that the dialogue's button opens
GUIDES = [
    (21, "tgAdvancedHero", 55, [
        say("{7}的六件装备都强化到上限了，是时候进阶了！", "All six pieces of our {7} are fully strengthened. Time to advance!", SPRITE_LEFT),
        MENU, HEROES], [
        point("Hero7", BELOW, SQUARE),
        point("Advance", ABOVE, RECTANGLE),
        say("看这光！进阶会吃掉旧装备，换来更强的身体，这次还有新技能。",
            "Look at that glow! Advancing uses up the old gear, but brings new strength, and this time a new skill.", hole=SQUARE, name="AboutGrowth"),
        END], ""),
    (22, "tgCallHero1", 28, [
        say("{37}的魂魄集齐了，她在敲门呢！", "You have all the souls of our {37}. That's her at the door!", SPRITE_LEFT),
        MENU, HEROES], [
        point("Hero37", BELOW, RECTANGLE),
        say("欢迎！不管是谁，只要集齐魂魄就能请回来。", "Welcome! That's how it works: collect a hero's souls, and home they come.", hole=SQUARE, name="AboutRecruit"),
        END], ""),
    (23, "tgEmbattle1", 2, [
        say("新伙伴还在场边坐着，让大家认识认识吧。", "Our new friend is still sitting on the bench. Let her play!", SPRITE_LEFT),
        MENU, FORMATION], [
        point("Bench", ABOVE, SQUARE),
        point("BenchHero", BELOW, SQUARE),
        back("LeaveBench"),
        END], ""),
    (24, "tgTrainHero", 51, [
        say("新来的{37}等级有点低，给她喝点经验药水吧。", "Our {37} has some catching up to do. Experience potions help.", SPRITE_LEFT),
        MENU, HEROES], [
        point("Hero37", BELOW, SQUARE),
        point("AddExperience", ABOVE, RECTANGLE),
        point("Potion", ABOVE, SQUARE),
        point("DrinkPotions", ABOVE, RECTANGLE),
        say("咕嘟咕嘟！记住，英雄赶上战队等级后，就得等战队升级了。", "Gulp, gulp! Remember: a hero who has caught up with your team waits for its next level."),
        back("LeaveHero"),
        END], ""),
    (25, "tgUpStar", 52, [
        say("{7}的魂魄够了，可以升星了！", "You have enough souls to give our {7} another star!", SPRITE_LEFT),
        MENU, HEROES], [
        point("Hero7", BELOW, SQUARE),
        point("AddStar", ABOVE, RECTANGLE),
        say("闪闪发光！每多一颗星，成长就更快。", "Shiny! With every star a hero grows faster.", hole=SQUARE, name="AboutGrowth"),
        END], ""),
    (31, "tgWearEquip", 27, [
        say("背包里有英雄能穿的新装备，去看看？", "There's new gear in your bag that somebody could wear. Have a look?", name="Offer"), END], [], "Role"),
    (32, "tgIntensifyEquip", 24, [
        say("强化材料攒了不少，去铁匠铺敲两下？", "You have a good pile of materials. Off to the Smithy?", name="Offer"), END], [], "Smithy"),
    (33, "tgEmbattle2", 2, [
        say("队伍里来了新面孔，要不要重新排个阵？", "There are new faces in your team. Try another formation?", name="Offer"), END], [], "Embattle"),
    (34, "tgCallHero2", 28, [
        say("又有英雄的魂魄集齐了，去把人接回来吧？", "You have all the souls of another hero. Bring them home?", name="Offer"), END], [], "Role"),
]


def rows():
    for serial, name, feature, outside, inside, menu in GUIDES:
        for action in numbered(outside, inside):
            opens = menu if action["ContextType"] == 0 else ""
            yield {"StepName": name, "Step": serial, "FuncID": feature, "Idx": action.pop("Idx"), "MinLv": 1,
                   "MaxLv": 20 if serial < 31 else 60, **action, "ModuleForward": opens}


TABLES = {"triggerguideprop": list(rows())}
