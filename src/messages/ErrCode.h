#pragma once

/// The reasons why the game server refuses a request. They stand in the `ErrCode` of its replies, where 0 means
/// success. Each is named like the prompt for it; `res/texts/prompt-codes.json` pairs the two.
// clang-format off
#define GAME_ERRORS(M)                                                                                                \
    M(server_cannot_do, 1) M(server_busy, 2) M(server_maintain, 3) M(server_full, 4) M(server_data_err, 5)            \
    M(too_fast, 6) M(param_err, 7) M(player_not_exist, 8) M(player_not_online, 9) M(player_is_self, 10)               \
    M(player_num_full, 11) M(player_forbidden, 12) M(login_fail, 13) M(login_token_err, 14) M(version_too_old, 15)    \
    M(hero_not_exist, 16) M(hero_have_exist, 17) M(hero_num_full, 18) M(hero_level_full, 19)                          \
    M(hero_level_not_enough, 20) M(hero_star_full, 21) M(hero_soul_not_enough, 22) M(hero_dead, 23)                   \
    M(not_enough_phy, 24) M(not_unlock_err, 25) M(team_level_not_enough, 26) M(climbtower_only_one_per_day_err, 27)   \
    M(vip_level_not_enough, 28) M(goods_not_exist, 29) M(goods_not_enough, 30) M(goods_cannot_sell, 31)               \
    M(goods_use_limit, 32) M(climbtower_one_per_day_err, 33) M(bag_full, 34) M(equip_not_exist, 35)                   \
    M(equip_is_dressed, 36) M(equip_place_err, 37) M(equip_level_full, 38) M(stuff_not_enough, 39)                    \
    M(coin_not_enough, 40) M(gold_not_enough, 41) M(skill_point_not_enough, 42) M(skill_level_full, 43)               \
    M(skill_not_open, 44) M(already_recuit, 45) M(pub_favour_not_enough, 46) M(pub_times_use_out, 47)                 \
    M(cd_not_enough, 48) M(free_times_use_out, 49) M(package_not_open, 50) M(formation_err, 51)                       \
    M(formation_no_hero, 52) M(formation_hero_full, 53) M(instance_not_exist, 54) M(instance_not_open, 55)            \
    M(instance_star_not_enough, 56) M(instance_box_received, 57) M(instance_need_three_star, 58)                      \
    M(team_not_exist, 59) M(team_full, 60) M(team_in_other, 61) M(team_not_captain, 62)                               \
    M(disallow_disband_captain, 63) M(cannt_use, 64) M(gem_not_exist, 65) M(gem_hole_not_open, 66)                    \
    M(gem_hole_used, 67) M(gem_hole_empty, 68) M(gem_type_err, 69) M(gem_level_full, 70) M(rune_not_exist, 71)        \
    M(rune_level_full, 72) M(rune_before_not_open, 73) M(rune_point_not_enough, 74) M(rune_slot_not_open, 75)         \
    M(rune_slot_repeat, 76) M(rune_nothing_to_reset, 77) M(race_not_open, 78) M(race_rank_changed, 79)                \
    M(race_rival_fighting, 80) M(chall_myself, 81) M(race_have_worship, 82) M(tower_top_floor, 83)                    \
    M(tower_reset_use_out, 84) M(tower_no_need_reset, 85) M(tower_box_received, 86) M(ygod_refresh_use_out, 87)       \
    M(ygod_no_monster, 88) M(ygod_revive_use_out, 89) M(shop_goods_changed, 90) M(shop_goods_selled, 91)              \
    M(shop_buy_limit, 92) M(task_not_exist, 93) M(task_not_complete, 94) M(task_have_received, 95)                    \
    M(sign_have_done, 96) M(sign_makeup_limit, 97) M(mail_not_exist, 98) M(mail_file_received, 99)                    \
    M(makeup_have_received, 100) M(friend_is_exist, 101) M(friend_not_exist, 102) M(friend_num_full, 103)             \
    M(friend_other_full, 104) M(friend_have_apply, 105) M(chal_use_out, 106) M(chal_buy_out, 107)                     \
    M(advance_reach_max_level, 108) M(friend_in_blacklist, 109) M(friend_phy_have_send, 110)                          \
    M(friend_phy_use_out, 111) M(friend_refuse, 112) M(bag_space_not_enough, 113) M(phy_full, 114)                    \
    M(buy_race_chlg_num_reach_limit, 115) M(phy_buy_use_out, 116) M(dspname_contain_objectionable, 117)               \
    M(dspname_used, 118) M(dspname_too_long, 119) M(dspname_null, 120) M(dress_equip_not_full, 121)                   \
    M(equip_streng_not_full, 122) M(headimg_not_open, 123) M(vip_bag_received, 124) M(vip_bag_not_open, 125)          \
    M(chip_not_enough, 126) M(recharge_check_fail, 127) M(recharge_order_repeat, 128) M(monthcard_not_exist, 129)     \
    M(sensitive_words_err, 130) M(say_too_fast, 131) M(say_null, 132) M(say_too_long, 133) M(say_forbidden, 134)      \
    M(say_level_not_enough, 135) M(chat_contain_objectionable, 136) M(appid_not_exist, 141)                           \
    M(act_code_not_exist, 143) M(act_code_out_time, 144) M(act_code_already_use, 145) M(act_code_server_error, 146)   \
    M(clr_cd_zero, 147) M(hook_level_not_enough, 149) M(activity_cantreward, 152) M(activity_hasrewarded, 153)        \
    M(boss_queueisfree, 154) M(boss_queueisin, 155) M(bosscoin_not_enough, 156) M(war_not_revive, 157)                \
    M(war_have_over, 158) M(ack_only_use_one, 170) M(instance_before_not_pass, 171) M(ack_type_error, 172)            \
    M(relogin_need, 176) M(Activity_beActivationed, 178) M(Activity_ActivationToMux, 179)                             \
    M(Activity_Activation_Time_Err, 180) M(Activity_Activation_self_Err, 181) M(Activity_Activation_code_Err, 182)    \
    M(Battle_Log_not_exist, 183) M(feats_not_enough, 184)
// clang-format on

namespace errcode {
enum : int {
#define GAME_ERROR_NUMBER(name, number) name = number,
    GAME_ERRORS(GAME_ERROR_NUMBER)
#undef GAME_ERROR_NUMBER
};
}  // namespace errcode
