#pragma once

#include <string_view>

/// The numbers of all messages between the client and the game server. A reply has its request's number plus one; the
/// waiting layer finds it by that. A push of the server follows the messages that it belongs to. Don't use 1 to 7
/// (events of the connection), nor 2014, 2015, 9921 and 9922 (waits without a message).
// clang-format off
#define GAME_MESSAGES(M)                                                                                    \
    /* log-in server */                                                                                     \
    M(msgid_P_LOGIN_REQ, 100) M(msgid_P_LOGIN_ACK, 101)                                                     \
    M(msgid_P_CLIENT_DOWN_NTF, 102)                                                                         \
    M(msgid_P_DSPNAME_FILTER_REQ, 104) M(msgid_P_DSPNAME_FILTER_ACK, 105)                                   \
    /* session and player */                                                                                \
    M(msgid_P_HEARTBEAT_REQ, 500) M(msgid_P_HEARTBEAT_ACK, 501)                                             \
    M(msgid_P_ENTERGS_REQ, 502) M(msgid_P_ENTERGS_ACK, 503)                                                 \
    M(msgid_P_BATTLE_REQ, 508) M(msgid_P_BATTLE_ACK, 509)                                                   \
    M(msgid_P_KICKOUT_NTF, 510)                                                                             \
    M(msgid_P_GET_PLAYER_LST_REQ, 512) M(msgid_P_GET_PLAYER_LST_ACK, 513)                                   \
    M(msgid_P_POWER_CHANGE_NTF, 514)                                                                        \
    M(msgid_P_LEVEL_CHANGE_NTF, 516)                                                                        \
    M(msgid_P_GET_RD_DSPNAME_REQ, 518) M(msgid_P_GET_RD_DSPNAME_ACK, 519)                                   \
    M(msgid_P_RECHARGE_NTF, 520)                                                                            \
    M(msgid_P_SET_DSPNAME_REQ, 522) M(msgid_P_SET_DSPNAME_ACK, 523)                                         \
    M(msgid_P_LOAD_REQ, 524) M(msgid_P_LOAD_ACK, 525)                                                       \
    M(msgid_P_DEVICE_CHECK_REQ, 526) M(msgid_P_DEVICE_CHECK_ACK, 527)                                       \
    M(msgid_P_RECONNECT_REQ, 528) M(msgid_P_RECONNECT_ACK, 529)                                             \
    /* heroes, bag and smithy */                                                                            \
    M(msgid_P_OPROLETAB_REQ, 600) M(msgid_P_OPROLETAB_ACK, 601)                                             \
    M(msgid_P_DRESS_REQ, 602) M(msgid_P_DRESS_ACK, 603)                                                     \
    M(msgid_P_OPENBAG_REQ, 604) M(msgid_P_OPENBAG_ACK, 605)                                                 \
    M(msgid_P_USEGOODS_REQ, 606) M(msgid_P_USEGOODS_ACK, 607)                                               \
    M(msgid_P_SELLITEM_REQ, 608) M(msgid_P_SELLITEM_ACK, 609)                                               \
    M(msgid_P_OPEN_SMITHY_REQ, 610) M(msgid_P_OPEN_SMITHY_ACK, 611)                                         \
    M(msgid_P_INTENSIFY_REQ, 612) M(msgid_P_INTENSIFY_ACK, 613)                                             \
    M(msgid_P_ADVANCE_REQ, 614) M(msgid_P_ADVANCE_ACK, 615)                                                 \
    M(msgid_P_RECAST_REQ, 616) M(msgid_P_RECAST_ACK, 617)                                                   \
    M(msgid_P_INLAY_REQ, 618) M(msgid_P_INLAY_ACK, 619)                                                     \
    M(msgid_P_USEEXP_REQ, 620) M(msgid_P_USEEXP_ACK, 621)                                                   \
    M(msgid_P_RAISE_STAR_REQ, 622) M(msgid_P_RAISE_STAR_ACK, 623)                                           \
    M(msgid_P_CHIP_COMP_REQ, 624) M(msgid_P_CHIP_COMP_ACK, 625)                                             \
    M(msgid_P_GET_GOODSLST_REQ, 626) M(msgid_P_GET_GOODSLST_ACK, 627)                                       \
    M(msgid_P_TODRESS_PROMPT_REQ, 628) M(msgid_P_TODRESS_PROMPT_ACK, 629) M(msgid_P_TODRESS_PROMPT_NTF, 630)\
    M(msgid_P_TOUP_PROMPT_REQ, 632) M(msgid_P_TOUP_PROMPT_ACK, 633) M(msgid_P_TOUP_PROMPT_NTF, 634)         \
    M(msgid_P_EQUIP_INSTANCE_REQ, 635) M(msgid_P_EQUIP_INSTANCE_ACK, 636)                                   \
    M(msgid_P_ASESTAR_REQ, 637) M(msgid_P_ASESTAR_ACK, 638)                                                 \
    /* pub */                                                                                               \
    M(msgid_P_OPPUBTAB_REQ, 700) M(msgid_P_OPPUBTAB_ACK, 701)                                               \
    M(msgid_P_PLEASEH_REQ, 704) M(msgid_P_PLEASEH_ACK, 705)                                                 \
    M(msgid_P_CLRPCD_REQ, 706) M(msgid_P_CLRPCD_ACK, 707)                                                   \
    /* campaign */                                                                                          \
    M(msgid_P_OPINSTAB_REQ, 800) M(msgid_P_OPINSTAB_ACK, 801)                                               \
    M(msgid_P_INSB_REQ, 802) M(msgid_P_INSB_ACK, 803)                                                       \
    M(msgid_P_ONHOOK_REQ, 804) M(msgid_P_ONHOOK_ACK, 805)                                                   \
    M(msgid_P_REV_BOX_REQ, 806) M(msgid_P_REV_BOX_ACK, 807)                                                 \
    M(msgid_P_OPBUYCHAL_REQ, 808) M(msgid_P_OPBUYCHAL_ACK, 809)                                             \
    M(msgid_P_BUYCHAL_REQ, 810) M(msgid_P_BUYCHAL_ACK, 811)                                                 \
    M(msgid_P_SKIP_BATTLE_REQ, 812) M(msgid_P_SKIP_BATTLE_ACK, 813)                                         \
    /* shops */                                                                                             \
    M(msgid_P_OPSHOP_REQ, 900) M(msgid_P_OPSHOP_ACK, 901)                                                   \
    M(msgid_P_BITEM_REQ, 902) M(msgid_P_BITEM_ACK, 903)                                                     \
    M(msgid_P_RITEM_REQ, 904) M(msgid_P_RITEM_ACK, 905)                                                     \
    M(msgid_P_OPSTORE_REQ, 906) M(msgid_P_OPSTORE_ACK, 907)                                                 \
    M(msgid_P_STORE_BUY_REQ, 908) M(msgid_P_STORE_BUY_ACK, 909)                                             \
    /* buying coins and stamina */                                                                          \
    M(msgid_D_OPGOLDCOIN_REQ, 1000) M(msgid_D_OPGOLDCOIN_ACK, 1001)                                         \
    M(msgid_D_BUYGOLDCOIN_REQ, 1002) M(msgid_D_BUYGOLDCOIN_ACK, 1003)                                       \
    M(msgid_P_OPBUYHY_REQ, 1004) M(msgid_P_OPBUYHY_ACK, 1005)                                               \
    M(msgid_P_BUYPHY_REQ, 1006) M(msgid_P_BUYPHY_ACK, 1007)                                                 \
    /* skills and fetters */                                                                                \
    M(msgid_P_OPSKILLTAB_REQ, 1100) M(msgid_P_OPSKILLTAB_ACK, 1101)                                         \
    M(msgid_P_SKILLUP_REQ, 1102) M(msgid_P_SKILLUP_ACK, 1103)                                               \
    M(msgid_P_FETTER_TIP_REQ, 1104) M(msgid_P_FETTER_TIP_ACK, 1105)                                         \
    /* formation */                                                                                         \
    M(msgid_P_OPSEMBTAB_REQ, 1200) M(msgid_P_OPSEMBTAB_ACK, 1201)                                           \
    M(msgid_P_EMBATTLE_REQ, 1202) M(msgid_P_EMBATTLE_ACK, 1203)                                             \
    /* arena */                                                                                             \
    M(msgid_P_OPENRACE_REQ, 1300) M(msgid_P_OPENRACE_ACK, 1301)                                             \
    M(msgid_P_CHALLENGE_REQ, 1302) M(msgid_P_CHALLENGE_ACK, 1303)                                           \
    M(msgid_P_REPLAY_REQ, 1304) M(msgid_P_REPLAY_ACK, 1305)                                                 \
    M(msgid_P_GET_RACELOG_REQ, 1306) M(msgid_P_GET_RACELOG_ACK, 1307)                                       \
    M(msgid_P_BUY_CHLG_REQ, 1308) M(msgid_P_BUY_CHLG_ACK, 1309)                                             \
    M(msgid_P_CLR_RACE_CD_REQ, 1310) M(msgid_P_CLR_RACE_CD_ACK, 1311)                                       \
    M(msgid_P_OPRACEPLAYERRESET_REQ, 1312) M(msgid_P_OPRACEPLAYERRESET_ACK, 1313)                           \
    M(msgid_P_TOPRANK_REQ, 1314) M(msgid_P_TOPRANK_ACK, 1315)                                               \
    M(msgid_P_WORSHIP_REQ, 1316) M(msgid_P_WORSHIP_ACK, 1317)                                               \
    M(msgid_P_ROBARTIF_REQ, 1318) M(msgid_P_ROBARTIF_ACK, 1319)                                             \
    M(msgid_P_GETHOLDER_ACK, 1321)                                                                          \
    M(msgid_P_ARTIFCHG_NTF, 1322)                                                                           \
    M(msgid_P_TOCHLG_PROMPT_REQ, 1324) M(msgid_P_TOCHLG_PROMPT_ACK, 1325)                                   \
    /* Soul Tree */                                                                                         \
    M(msgid_P_OPYGOD_REQ, 1400) M(msgid_P_OPYGOD_ACK, 1401)                                                 \
    M(msgid_P_YGOD_BATTLE_REQ, 1402) M(msgid_P_YGOD_BATTLE_ACK, 1403)                                       \
    M(msgid_P_YGODBCHAL_ACK, 1405)                                                                          \
    M(msgid_P_YGODBCHALCLRCD_REQ, 1406) M(msgid_P_YGODBCHALCLRCD_ACK, 1407)                                 \
    M(msgid_P_REFRESH_REQ, 1408) M(msgid_P_REFRESH_ACK, 1409)                                               \
    M(msgid_P_BUYREFRESH_REQ, 1410) M(msgid_P_BUYREFRESH_ACK, 1411)                                         \
    M(msgid_P_OPYGOD_SEMBTAB_REQ, 1412) M(msgid_P_OPYGOD_SEMBTAB_ACK, 1413)                                 \
    M(msgid_P_OPYGOD_PUTSEMBTAB_REQ, 1414) M(msgid_P_OPYGOD_PUTSEMBTAB_ACK, 1415)                           \
    M(msgid_P_OPYGOD_RUNELODING_REQ, 1416) M(msgid_P_OPYGOD_RUNELODING_ACK, 1417)                           \
    M(msgid_P_OPYGOD_RUNEEDIT_REQ, 1418) M(msgid_P_OPYGOD_RUNEEDIT_ACK, 1419)                               \
    /* party teams */                                                                                       \
    M(msgid_P_OP_TEAM_TAB_REQ, 1500) M(msgid_P_OP_TEAM_TAB_ACK, 1501)                                       \
    M(msgid_P_LEAVE_TEAM_TAB_REQ, 1502)                                                                     \
    M(msgid_P_CREATE_TEAM_REQ, 1504) M(msgid_P_CREATE_TEAM_ACK, 1505)                                       \
    M(msgid_P_JOIN_TEAM_REQ, 1506) M(msgid_P_JOIN_TEAM_ACK, 1507)                                           \
    M(msgid_P_QUIT_TEAM_REQ, 1508) M(msgid_P_QUIT_TEAM_ACK, 1509)                                           \
    M(msgid_P_KICK_TEAM_REQ, 1510) M(msgid_P_KICK_TEAM_ACK, 1511)                                           \
    M(msgid_P_EMBLATE_TEAM_REQ, 1512) M(msgid_P_EMBLATE_TEAM_ACK, 1513)                                     \
    M(msgid_P_INVITE_TEAM_REQ, 1514) M(msgid_P_INVITE_TEAM_ACK, 1515) M(msgid_P_INVITE_TEAM_NTF, 1516)      \
    M(msgid_P_DISBAND_TEAM_REQ, 1518) M(msgid_P_DISBAND_TEAM_ACK, 1519) M(msgid_P_DISBAND_TEAM_NTF, 1520)   \
    M(msgid_P_TEAM_BATTLE_REQ, 1522) M(msgid_P_TEAM_BATTLE_ACK, 1523) M(msgid_P_TEAM_BATTLE_NTF, 1524)      \
    M(msgid_P_TEAM_CHANGE_NTF, 1526)                                                                        \
    /* tower */                                                                                             \
    M(msgid_P_OPTOWER_REQ, 1600) M(msgid_P_OPTOWER_ACK, 1601)                                               \
    M(msgid_P_CLIMBTOWER_REQ, 1602) M(msgid_P_CLIMBTOWER_ACK, 1603)                                         \
    M(msgid_P_OPBOXPROP_REQ, 1604) M(msgid_P_OPBOXPROP_ACK, 1605)                                           \
    M(msgid_P_OPRESETTOWER_REQ, 1606) M(msgid_P_OPRESETTOWER_ACK, 1607)                                     \
    M(msgid_P_RESETTOWER_REQ, 1608) M(msgid_P_RESETTOWER_ACK, 1609)                                         \
    M(msgid_P_BUYRESET_TIPS_REQ, 1610) M(msgid_P_BUYRESET_TIPS_ACK, 1611)                                   \
    M(msgid_P_BUYRESET_REQ, 1612) M(msgid_P_BUYRESET_ACK, 1613)                                             \
    M(msgid_P_OP_PREPARE_BATTLE_REQ, 1614) M(msgid_P_OP_PREPARE_BATTLE_ACK, 1615)                           \
    M(msgid_P_HEROSELTOWER_REQ, 1616) M(msgid_P_HEROSELTOWER_ACK, 1617)                                     \
    M(msgid_P_FMT_HERO_TOWER_REQ, 1618) M(msgid_P_FMT_HERO_TOWER_ACK, 1619)                                 \
    M(msgid_P_OPTOWER_RUNELODING_REQ, 1620) M(msgid_P_OPTOWER_RUNELODING_ACK, 1621)                         \
    M(msgid_P_OPTOWER_RUNEEDIT_REQ, 1622) M(msgid_P_OPTOWER_RUNEEDIT_ACK, 1623)                             \
    M(msgid_P_TOCLIMB_PROMPT_REQ, 1624) M(msgid_P_TOCLIMB_PROMPT_ACK, 1625)                                 \
    /* chat and friends */                                                                                  \
    M(msgid_P_CHAT_REQ, 1700) M(msgid_P_CHAT_ACK, 1701)                                                     \
    M(msgid_P_GETCHATLIST_REQ, 1702) M(msgid_P_GETCHATLIST_ACK, 1703)                                       \
    M(msgid_P_SEND_PRIV_MSG_REQ, 1704) M(msgid_P_SEND_PRIV_MSG_ACK, 1705)                                   \
    M(msgid_P_PRIV_MSG_NTF, 1706)                                                                           \
    M(msgid_P_GET_OFLMSG_LST_REQ, 1708) M(msgid_P_GET_OFLMSG_LST_ACK, 1709)                                 \
    M(msgid_P_GET_OFLNTF_LST_ACK, 1711)                                                                     \
    M(msgid_P_STOP_PUSH_REQ, 1712) M(msgid_P_STOP_PUSH_ACK, 1713)                                           \
    M(msgid_P_OPEN_SOC_TAB_REQ, 1800) M(msgid_P_OPEN_SOC_TAB_ACK, 1801)                                     \
    M(msgid_P_GET_SOC_PLAYER_LST_REQ, 1802) M(msgid_P_GET_SOC_PLAYER_LST_ACK, 1803)                         \
    M(msgid_P_GET_PLAYER_INFO_REQ, 1804) M(msgid_P_GET_PLAYER_INFO_ACK, 1805)                               \
    M(msgid_P_SEARCH_PLAYER_REQ, 1806) M(msgid_P_SEARCH_PLAYER_ACK, 1807)                                   \
    M(msgid_P_FRIEND_RECOMMEND_REQ, 1808) M(msgid_P_FRIEND_RECOMMEND_ACK, 1809)                             \
    M(msgid_P_SEND_FRIEND_APPLY_REQ, 1810) M(msgid_P_SEND_FRIEND_APPLY_ACK, 1811)                           \
    M(msgid_P_FRIEND_APPLY_NTF, 1812)                                                                       \
    M(msgid_P_PROC_FRIEND_APPLY_REQ, 1814) M(msgid_P_PROC_FRIEND_APPLY_ACK, 1815)                           \
    M(msgid_P_FRIEND_APPLY_PASS_NTF, 1816)                                                                  \
    M(msgid_P_DEL_FRIEND_REQ, 1818) M(msgid_P_DEL_FRIEND_ACK, 1819) M(msgid_P_DEL_FRIEND_NTF, 1820)         \
    M(msgid_P_MVTO_BLACKLIST_REQ, 1822) M(msgid_P_MVTO_BLACKLIST_ACK, 1823)                                 \
    M(msgid_P_MVFR_BLACKLIST_REQ, 1824) M(msgid_P_MVFR_BLACKLIST_ACK, 1825)                                 \
    M(msgid_P_PRESENTPHY_REQ, 1826) M(msgid_P_PRESENTPHY_ACK, 1827)                                         \
    /* tasks */                                                                                             \
    M(msgid_P_OPTASK_REQ, 1900) M(msgid_P_OPTASK_ACK, 1901)                                                 \
    M(msgid_P_RCV_TASK_ENC_REQ, 1902) M(msgid_P_RCV_TASK_ENC_ACK, 1903)                                     \
    M(msgid_P_TASK_TIP_REQ, 1904) M(msgid_P_TASK_TIP_ACK, 1905)                                             \
    M(msgid_P_TASK_CHANGE_NTF, 1906)                                                                        \
    M(msgid_P_TASK_GUIDE_NTF, 1907)                                                                         \
    /* VIP, runes, sign-in and avatar */                                                                    \
    M(msgid_P_OPVIP_REQ, 2001) M(msgid_P_OPVIP_ACK, 2002)                                                   \
    M(msgid_P_OPVIPBAG_REQ, 2003) M(msgid_P_OPVIPBAG_ACK, 2004)                                             \
    M(msgid_P_GIVEVIPBAG_REQ, 2005) M(msgid_P_GIVEVIPBAG_ACK, 2006)                                         \
    M(msgid_P_OPFIRSTRECHARGETASK_REQ, 2007) M(msgid_P_OPFIRSTRECHARGETASK_ACK, 2008)                       \
    M(msgid_P_OPRUNESEL_REQ, 2019) M(msgid_P_OPRUNESEL_ACK, 2020)                                           \
    M(msgid_P_OPRUNELEVELUP_REQ, 2021) M(msgid_P_OPRUNELEVELUP_ACK, 2022)                                   \
    M(msgid_P_OPRUNERESET_REQ, 2023) M(msgid_P_OPRUNERESET_ACK, 2024)                                       \
    M(msgid_P_OP_SIGNIN_REQ, 2029) M(msgid_P_OP_SIGNIN_ACK, 2030)                                           \
    M(msgid_P_SIGNIN_REQ, 2031) M(msgid_P_SIGNIN_ACK, 2032)                                                 \
    M(msgid_P_OP_HEADIMG_REQ, 2035) M(msgid_P_OP_HEADIMG_ACK, 2036)                                         \
    M(msgid_P_RESET_HEADIMG_REQ, 2037) M(msgid_P_RESET_HEADIMG_ACK, 2038)                                   \
    /* notices and compensation */                                                                          \
    M(msgid_P_NOTICE_NTF, 2050)                                                                             \
    M(msgid_P_GS_NOTICE_NTF, 2051)                                                                          \
    M(msgid_P_GS_TIP_NTF, 2052)                                                                             \
    M(msgid_P_GS_ROTATE_NTF, 2053)                                                                          \
    M(msgid_P_GET_LOGIN_ENC_REQ, 2054) M(msgid_P_GET_LOGIN_ENC_ACK, 2055)                                   \
    M(msgid_P_MAKEUP_ENC_NTF, 2056)                                                                         \
    M(msgid_P_GET_MAKEUP_ENC_REQ, 2058) M(msgid_P_GET_MAKEUP_ENC_ACK, 2059)                                 \
    /* hero altar and recruiting */                                                                         \
    M(msgid_P_OPPACKAGE_REQ, 2101) M(msgid_P_OPPACKAGE_ACK, 2102)                                           \
    M(msgid_P_USEPACKAGE_REQ, 2103) M(msgid_P_USEPACKAGE_ACK, 2104)                                         \
    M(msgid_P_QUERYH_REQ, 2105) M(msgid_P_QUERYH_ACK, 2106)                                                 \
    M(msgid_P_RECUIT_REQ, 2107) M(msgid_P_RECUIT_ACK, 2108)                                                 \
    M(msgid_P_DISMISS_REQ, 2109) M(msgid_P_DISMISS_ACK, 2110)                                               \
    /* mail */                                                                                              \
    M(msgid_P_OPMAILTAB_REQ, 2201) M(msgid_P_OPMAILTAB_ACK, 2202)                                           \
    M(msgid_P_MAIL_READ_REQ, 2203) M(msgid_P_MAIL_READ_ACK, 2204)                                           \
    M(msgid_P_GETMAILFILE_REQ, 2205) M(msgid_P_GETMAILFILE_ACK, 2206)                                       \
    /* world boss */                                                                                        \
    M(msgid_P_OPBSSP_REQ, 2207) M(msgid_P_OPBSSP_ACK, 2208)                                                 \
    M(msgid_P_OPBSSPREFRESH_REQ, 2209) M(msgid_P_OPBSSPREFRESH_ACK, 2210)                                   \
    M(msgid_P_OPBSMAP_REQ, 2211) M(msgid_P_OPBSMAP_ACK, 2212)                                               \
    M(msgid_P_OPBSWAR_REQ, 2213) M(msgid_P_OPBSWAR_ACK, 2214)                                               \
    M(msgid_P_OPBSSPBUY_REQ, 2300) M(msgid_P_OPBSSPBUY_ACK, 2301)                                           \
    M(msgid_P_OPBSSUPPORT_REQ, 2302) M(msgid_P_OPBSSUPPORT_ACK, 2303)                                       \
    M(msgid_P_OPBSWAREND_REQ, 2304) M(msgid_P_OPBSWAREND_ACK, 2305)                                         \
    M(msgid_P_OPBOSSOUTMAP_REQ, 2306) M(msgid_P_OPBOSSOUTMAP_ACK, 2307)                                     \
    M(msgid_P_OPINSTANTLYRESURGENCE_REQ, 2308) M(msgid_P_OPINSTANTLYRESURGENCE_ACK, 2309)                   \
    M(msgid_P_OPBOSSWARTIMEPAGE_REQ, 2310) M(msgid_P_OPBOSSWARTIMEPAGE_ACK, 2311)                           \
    M(msgid_P_OPBOSSWARRULEPAGE_REQ, 2312) M(msgid_P_OPBOSSWARRULEPAGE_ACK, 2313)                           \
    M(msgid_P_OPBOSSMAPPLAYERSPEAK_REQ, 2314) M(msgid_P_OPBOSSMAPPLAYERSPEAK_ACK, 2315)                     \
        M(msgid_P_OPBOSSMAPPLAYERSPEAK_NTF, 2316)                                                           \
    M(msgid_P_OPBOSSMAPPLAYERIN_NTF, 2317)                                                                  \
    M(msgid_P_OPBOSSMAPPLAYEROUT_NTF, 2318)                                                                 \
    /* rune loadout */                                                                                      \
    M(msgid_P_OPRUNEEDIT_REQ, 2216) M(msgid_P_OPRUNEEDIT_ACK, 2217)                                         \
    M(msgid_P_OPRUNELODING_REQ, 2218) M(msgid_P_OPRUNELODING_ACK, 2219)                                     \
    /* activities */                                                                                        \
    M(msgid_P_OPACTIVITYPAGE_REQ, 2226) M(msgid_P_OPACTIVITYPAGE_ACK, 2227)                                 \
    M(msgid_P_OPACTIVITYREWARD_REQ, 2228) M(msgid_P_OPACTIVITYREWARD_ACK, 2229)                             \
    M(msgid_P_OPACTIVITYQUESTIONSUBMIT_REQ, 2230) M(msgid_P_OPACTIVITYQUESTIONSUBMIT_ACK, 2231)             \
    M(msgid_P_ACTIVATION_CODE_REQ, 2232) M(msgid_P_ACTIVATION_CODE_ACK, 2233)                               \
    M(msgid_P_OPACTIVITYINVITATIONCODE_REQ, 2234) M(msgid_P_OPACTIVITYINVITATIONCODE_ACK, 2235)             \
    M(msgid_P_INPUTINVITATIONCODE_REQ, 2236) M(msgid_P_INPUTINVITATIONCODE_ACK, 2237)                       \
    M(msgid_P_OPINVITATIONTASK_REQ, 2238) M(msgid_P_OPINVITATIONTASK_ACK, 2239)                             \
    M(msgid_P_OPINVITATIONPLAYERLIST_ACK, 2241)                                                             \
    M(msgid_P_OPRECHARGEREBATEPAGE_REQ, 2242) M(msgid_P_OPRECHARGEREBATEPAGE_ACK, 2243)                     \
    M(msgid_P_REWARDRECHARGEREBATEITEM_REQ, 2244) M(msgid_P_REWARDRECHARGEREBATEITEM_ACK, 2245)             \
    M(msgid_P_OP_SIGNINCONTINUE_REQ, 2281) M(msgid_P_OP_SIGNINCONTINUE_ACK, 2282)                           \
    M(msgid_P_SIGNINCONTINUE_REQ, 2283) M(msgid_P_SIGNINCONTINUE_ACK, 2284)                                 \
    M(msgid_P_OPUSEGOLDPAGE_REQ, 3003) M(msgid_P_OPUSEGOLDPAGE_ACK, 3004)                                   \
    /* arena challenge and arena shop */                                                                    \
    M(msgid_P_OPRACE_CHALLENGEBUTTON_REQ, 2265) M(msgid_P_OPRACE_CHALLENGEBUTTON_ACK, 2266)                 \
    M(msgid_P_OPRACESHOP_REQ, 2267) M(msgid_P_OPRACESHOP_ACK, 2268)                                         \
    M(msgid_P_OPRACESHOPBUY_REQ, 2269) M(msgid_P_OPRACESHOPBUY_ACK, 2270)                                   \
    M(msgid_P_OPRACESHOPREFRESH_REQ, 2271) M(msgid_P_OPRACESHOPREFRESH_ACK, 2272)
// clang-format on

enum MsgID : int {
#define GAME_MESSAGE_NUMBER(name, number) name = number,
    GAME_MESSAGES(GAME_MESSAGE_NUMBER)
#undef GAME_MESSAGE_NUMBER
};

/// The name of a message for the log, or "unknown message". This function doesn't compile when two messages have one
/// number.
constexpr std::string_view messageName(int id) {
    switch (id) {
#define GAME_MESSAGE_NAME(name, number) \
    case number:                        \
        return #name;
        GAME_MESSAGES(GAME_MESSAGE_NAME)
#undef GAME_MESSAGE_NAME
    }
    return "unknown message";
}

constexpr bool isMessage(int id) {
    return messageName(id) != messageName(0);
}

/// True for the number of a reply. Every reply has an `ErrCode`.
constexpr bool isReply(int id) {
    return messageName(id).ends_with("_ACK");
}
