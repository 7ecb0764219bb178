"""Tables that ship for completeness: nothing reads them any more."""
import json

from ._cells import COINS, DIAMONDS, ITEM, STAMINA, rewards, table
from ._ids import GEM_POWDER, MATERIALS, ROOT

CODES = json.loads((ROOT / "res/texts/prompt-codes.json").read_text("utf-8"))


def given_names():
    """Two characters, every first with every second, fifteen a block; girls' names after boys'."""
    for column, firsts, seconds in (("MaleName", "云风雷星海山林石松岳", "川羽麟舟轩昊朗铭辰远枫毅澜锋然"),
                                    ("FemaleName", "月雪花雨梦晴露霜桃莲", "瑶琪萱蕊汐婉柔灵珊莹菲芸兮黛瑾")):
        for first in firsts:
            for second in seconds:
                yield column, first + second


def english_names():
    for word in "Ash Birch Clover Dawn Ember Fern Gale Hazel Iris Juniper Kestrel Lark Maple Nettle Otter Pepper Quill Robin Sage Thistle".split():
        yield "MaleName" if word[0] < "K" else "FemaleName", word
        for letter in "ABCDEFGHJK":
            yield "MaleName" if word[0] < "K" else "FemaleName", word + letter


def pool(family, names):
    for column, name in [*(("FamilyName", name) for name in family), *names]:
        yield {**dict.fromkeys(("FamilyName", "MaleName", "FemaleName"), ""), column: name}


def product(number, entry, name, texts, money, icon, day, days, first, bonus):
    return {"id": number, "idx": entry, "good_name": name, "good_desc1": texts[0], "good_desc2": texts[1], "money": money, "icon": icon,
            "is_recommend": int(number < 9), "type_flag": day, "day_num": days, "good_day_num": days, "good_day_num2": first[1] * days,
            "enc_res_id1": first[0], "enc_res_id1_param1": first[1], "enc_res_id1_param2": (*first, 0)[2],
            "enc_res_id2": bonus[0], "enc_res_id2_param1": bonus[1], "enc_rec_id2_param2": 0}


def products():
    yield product(1, 1, "30天钻石卡", ("每天领取30钻石", "共900钻石"), 30, 5001, 1, 30, (DIAMONDS, 30), (0, 0))
    yield product(2, 2, "7天宝石粉卡", ("每天领取30宝石粉", "共210宝石粉"), 30, 5002, 1, 7, (ITEM, 30, GEM_POWDER), (0, 0))
    packs = [(6480, 648), (3240, 324), (1980, 198), (980, 98), (680, 68), (300, 30)]
    for place, (diamonds, money) in enumerate([*packs, (60, 6)]):
        yield product(3 + place, 3 + place, "%d钻石" % diamonds, ("首次购买额外赠送%d钻石" % diamonds, ""), money, 5003 + place, 0, 0, (DIAMONDS, diamonds), (DIAMONDS, diamonds))
    for place, (diamonds, money) in enumerate(packs):
        yield product(10 + place, 3 + place, "%d钻石" % diamonds, ("额外赠送%d钻石" % (diamonds // 10), ""), money, 5003 + place, 0, 0,
                      (DIAMONDS, diamonds), (DIAMONDS, diamonds // 10))


TABLES = {
    "dspnamefilter": table("ID Words", (1, "GM"), (2, "客服"), (3, "管理员")),
    "dspnamepool": list(pool("赵钱孙李周吴郑王冯陈蒋沈韩杨朱秦许何吕张孔曹严华金魏陶姜", given_names())),
    "dspnamepool1": list(pool((), english_names())),
    "errcodeprop": [{"ErrID": int(code), "ErrKey": key} for code, key in sorted(CODES.items(), key=lambda c: c[1].lower().replace("_", "~"))],
    "firstregrewardsprop": [{"ChannelID": 1001, **rewards((COINS, 50000), (DIAMONDS, 150), (STAMINA, 200), (ITEM, 1, 2601),
                                                          (ITEM, 2, MATERIALS[4]), (ITEM, 2, MATERIALS[5]), slots=6)}],
    "goods": list(products()),
    "IntensifyInfo": table("min max phase", (1, 20, 1), (20, 30, 2), (30, 40, 3), (50, 60, 4), (60, 0, 5), *[(1, 5, n) for n in range(11, 16)]),
    "actionprop": [],
    "chapterNum": [{"Context": "第%s章" % numeral, "ChapterID": n} for n, numeral in enumerate(
        "一 二 三 四 五 六 七 八 九 十 十一 十二 十三 十四 十五 十六 十七 十八 十九 二十".split(), 1)],
    "artifactprop": [{"ActvDuration": 1800, "ProtectDuration": 300, "AttackPlus": 15, "BuyExtPlusGold": 10,
                      "ArtifAttackPlus": "return HeroLevel*15"}],
}
