#pragma once

/// Numbers that the client and the game server have agreed on.
namespace G_DEF {

// The longest texts that the server takes, in bytes.
inline constexpr int ACTION_LEN = 50, CHANNEL_LEN = 50, CHAT_MSG_LEN = 150, DEVICEID_LEN = 41, DEVICE_LEN = 50,
                     DSPNAME_LEN = 18, FACTION_NAME_LEN = 64, GID_LEN = 10, GS_NOTICE_DSC_LEN = 2048, IDFA_LEN = 50,
                     IMEI_LEN = 50, IP_LEN = 20, MAKEUP_ENC_DSC_LEN = 1024, MAKEUP_ENC_NAME_LEN = 41, NOTIFYID_LEN = 65,
                     OSVERSION_LEN = 50, PARAM_LEN = 255, PHONETYPE_LEN = 50, PRIV_MSG_LEN = 150, PRODUCTID_LEN = 50,
                     JYUID_LEN = 20, ROLEID_LEN = 30, SCENE_LEN = 255, SERVER_LEN = 50, TS_LEN = 30, UID_LEN = 50,
                     USERNAME_LEN = 41, USERPWD_LEN = 17, USER_SESSION_ID_LEN = 50;

// The largest numbers of heroes, items and other things.
inline constexpr int ACTION_ADN_GOODS_MAX_NUM = 20, ACTIVATION_CODE_NUM = 10, CHAT_DATETIME_MAX_NUM = 20,
                     DATETIME_MAX_NUM = 20, ENC_MAX_NUM = 10, FORMATION_HERO_NUM = 3, FORMATION_POS_NUM = 4,
                     FORMATION_RUNE_NUM = 4, MAX_ARTIF_HIS_HOLD_NUM = 20, MAX_BAG_GRID_NUM = 100,
                     MAX_BAG_HERO_SOUL_ITEM_NUM = 30, MAX_BATTLE_ROUND_NUM = 40, MAX_BLACKLIST_NUM = 20,
                     MAX_BOX_PROP_NUM = 3, MAX_CARRY_HERO_NUM = 30, MAX_CARRY_RUNE_NUM = 4, MAX_CHALLENGE_NUM = 5,
                     MAX_CHAL_NUM = 10, MAX_CHANGE_TIMES_PER_ROUND = 10, MAX_CHAT_NUM = 100, MAX_COMPOSE_ITEM_NUM = 3,
                     MAX_CONSUME_ITEM_NUM = 4, MAX_ENC_NUM = 20, MAX_EQUIP_COLOR = 5, MAX_EQUIP_INSTANCE_ITEM_NUM = 20,
                     MAX_FRIEND_APPLY_NUM = 20, MAX_FRIEND_NUM = 20, MAX_GOOD_NUM = 1024, MAX_GUIDE_NUM = 128,
                     MAX_GUIDE_STEP = 16, MAX_HERO_EQUIP_NUM = 6, MAX_HERO_INFO_POP_NUM = 20,
                     MAX_HERO_INSTANCE_ITEM_NUM = 10, MAX_HERO_MYC_NUM = 6, MAX_INLAY_NUM = 4, MAX_INSTANCE_NUM = 300,
                     MAX_INS_ENC_NUM = 20, MAX_INS_MONSTER_NUM = 3, MAX_INS_YGOD_NUM = 1, MAX_INTIMATE_NUM = 5,
                     MAX_MAIL_CONTENT_NUM = 255, MAX_MAIL_ENC_NUM = 6, MAX_MAIL_NUM = 100, MAX_MAIL_TITLE_NUM = 50,
                     MAX_MEMBER_HERO_NUM = 2, MAX_OFFLINE_MSG_NUM = 50, MAX_OFFLINE_NTF_NUM = 20,
                     MAX_OFFLINE_SENDER_NUM = 50, MAX_OPEN_BUILD = 256, MAX_PACKAGE_NUM = 2, MAX_PAGE_SIZE = 20,
                     MAX_PLAYER_HERO_NUM = 50, MAX_PLAYER_RUNE_NUM = 25, MAX_PS_PER_ATTACK = 6, MAX_PUBHERO_NUM = 30,
                     MAX_RACE_BATTLELOG_NUM = 50, MAX_RACE_ENC_NUM = 8, MAX_RANK_SHOW_NUM = 100,
                     MAX_RECORD_MAKEUP_NUM = 256, MAX_SHOP_ITEM_NUM = 6, MAX_SOC_PLAYER_LST_NUM = 20,
                     MAX_TASK_ENC_NUM = 20, MAX_TASK_LINE_NUM = 10, MAX_TEAMB_ENC_NUM = 9, MAX_TEAMB_MONSTER_NUM = 3,
                     MAX_TEAMID_NUM = 100, MAX_TEAM_NUM = 6, MAX_TOWER_ENC_NUM = 8, MAX_TYPE_NUM = 30,
                     MAX_USEPACKAGE_NUM = 10, MAX_USE_GOOD_ITEM_NUM = 10, MAX_VIP_GOOD_NUM = 128, MAX_VIP_NUM = 15,
                     PLAYER_HAS_HERO_MAX_NUM = 50, PLAYER_HERO_MAX_NUM = 50, PLAYER_NUM_PER_USER = 3,
                     SIGN_IN_DAY_MAX_NUM = 31, SKILL_NUM_PER_HERO = 6;

// The positions of values in the `Info` lists of a battle record, counted from 0.
inline constexpr int DAE_MyFlag = 0, DAE_FomtIdx = 1, DAE_AttrID = 2, DAE_CValue = 3, DAE_OvflFg = 4, DAE_DodgeFg = 5,
                     DAE_BeCritFg = 6, DAE_BlockFg = 7, DAE_JihuoFg = 8, DBC_MyFlag = 0, DBC_FomtIdx = 1,
                     DBC_BuffID = 2, DBC_BuffAttr = 3, DBC_SkillID = 4, DBE_MyFlag = 0, DBE_FomtIdx = 1, DBE_BuffID = 2,
                     DBE_AttrID = 3, DBE_EffValue = 4, DBE_OvflFg = 5, DPS_MyFlag = 0, DPS_FomtIdx = 1, DPS_SkillID = 2,
                     DSE_MyFlag = 0, DSE_FomtIdx = 1, DSE_EffectID = 2, DSE_TMyFlag = 3, DSE_TFomtIdx = 4,
                     DSE_Param1 = 5, DSE_Param2 = 6, DPS_SKILLID = 2;

// Purchases of refreshes that the Soul Tree sells everybody in a day. A VIP level may allow more.
inline constexpr int TREE_PURCHASES = 10;

// The kinds of events that a task counts.
inline constexpr int ETT_Instance = 1, ETT_Formation = 2, ETT_Strengthen = 3, ETT_Recruit = 4, ETT_SkillUp = 5,
                     ETT_Chat = 8, ETT_ClimbTower = 9, ETT_TeamTower = 10, ETT_Shopping = 11, ETT_ShopRefresh = 12,
                     ETT_Inlay = 13, ETT_EquipRecast = 14, ETT_GemRecast = 15, ETT_EquipCompose = 16,
                     ETT_GetYodEquip = 17, ETT_FindYodEquip = 18, ETT_Race = 19, ETT_RaceSucc = 20,
                     ETT_RaceWorship = 21, ETT_UseGoods = 22, ETT_AddFriend = 23, ETT_TeamInstance = 24,
                     ETT_DressEquip = 25, ETT_Onhook = 26, ETT_PHero = 27, ETT_PHeroStar = 28, ETT_RaceBuyChl = 29,
                     ETT_YgodBuyChl = 30, ETT_InstanceNormalBuyChl = 31, ETT_InstanceCreamBuyChl = 32,
                     ETT_InstanceBookBuyChl = 33, ETT_SkillStudy = 34, ETT_RaceDay = 35, ETT_YgodDay = 36,
                     ETT_InstanceDay = 37, ETT_TowerDay = 38, ETT_BuyCoinDay = 39, ETT_GoldInputDay = 40,
                     ETT_EliteInstance = 41, ETT_EpicInstance = 42, ETT_TeamLevel = 43, ETT_Box = 44;

// The lines that a task can belong to.
inline constexpr int MAIN_LINE = 0, SECONDARY_LINE = 1, DAILY_LINE = 2, ACTIVITY_LINE = 3;

// The kinds of servers.
inline constexpr int LOGIN_SERVER = 1, GAME_SERVER = 2;

// The reasons why a connection went down.
inline constexpr int GTCOM_DOWN_SHUTDOWN = 1, GTCOM_DOWN_TIMEOUT = 2;

// The reasons why the server has thrown a player out.
inline constexpr int SAME_ACCOUNT_LOGIN = 1, SERVER_KICK = 2;

// The states of a stronghold in the replies about the campaign.
inline constexpr int INSTANCE_OPSTATE_LOCK = 0, INSTANCE_OPSTATE_OPEN = 1, INSTANCE_OPSTATE_PASS = 2;

// The kinds of attacks in a battle.
inline constexpr int NORMAL_ATTACK = 0, SKILL_ATTACK = 1;

// Tells in a battle record whether a fighter has fallen.
inline constexpr int IS_DEATH_FALSE = 0, IS_DEATH_TRUE = 1;

// The kinds of observers.
inline constexpr int OBSERVER_OTHER = 1, OBSERVER_SELF = 2;

// Other numbers.
inline constexpr int INVALID = 0, FROM_ADDRESS = 20, TOWER_FIGHTER_LEFT_FIELD = 50, TOWER_FIGHTER_RIGHT_FIELD = 50;

}  // namespace G_DEF

/// What became of a hero or of souls that a player has got: the field `PopType` of a reply. When another hero got them,
/// `SubPopType` tells what became of him.
enum class HeroGain { Recruited = 1, Souls, Completed, AlreadyOwned, ToAnother };

/// The numbers of the city's buildings, and of the features that open like them, in the table `buildopenprop`.
namespace buildId {
inline constexpr int ARENA = 3, SMITHY = 4, PUB = 5, BOSS = 6, SOUL_TREE = 9, FRIEND = 11, TOWER = 14, SHOP = 15,
                     INLAY = 18, STRENGTHEN = 24, ELITE = 41, RUNE_TREE = 46, ALTAR = 47, EPIC = 49, RUNE_LOADOUT = 53,
                     BONDS = 54;
}
