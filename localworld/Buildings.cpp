#include "localworld/Buildings.h"

#include "db/DB.h"
#include "messages/MsgID.h"

#include <map>

namespace localworld {

namespace {

using enum Building;

/// What is asked for inside each building. What shows a red dot or a rank can be asked for from outside.
const std::map<int, Building>& places() {
    static const std::map<int, Building> all{
        {msgid_P_OPENRACE_REQ, Arena},
        {msgid_P_OPRACEPLAYERRESET_REQ, Arena},
        {msgid_P_OPRACE_CHALLENGEBUTTON_REQ, Arena},
        {msgid_P_CHALLENGE_REQ, Arena},
        {msgid_P_BUY_CHLG_REQ, Arena},
        {msgid_P_CLR_RACE_CD_REQ, Arena},
        {msgid_P_WORSHIP_REQ, Arena},
        {msgid_P_OPRACESHOP_REQ, Arena},
        {msgid_P_OPRACESHOPREFRESH_REQ, Arena},
        {msgid_P_OPRACESHOPBUY_REQ, Arena},

        {msgid_P_OPEN_SMITHY_REQ, Smithy},
        {msgid_P_INTENSIFY_REQ, Smithy},
        {msgid_P_INLAY_REQ, Smithy},
        {msgid_P_RECAST_REQ, Smithy},

        {msgid_P_OPBSMAP_REQ, Boss},
        {msgid_P_OPBSWAR_REQ, Boss},
        {msgid_P_OPBSSP_REQ, Boss},
        {msgid_P_OPBSSPREFRESH_REQ, Boss},
        {msgid_P_OPBSSPBUY_REQ, Boss},

        {msgid_P_OPSKILLTAB_REQ, Skills},
        {msgid_P_SKILLUP_REQ, Skills},

        {msgid_P_OPYGOD_REQ, SoulTree},
        {msgid_P_REFRESH_REQ, SoulTree},
        {msgid_P_YGOD_BATTLE_REQ, SoulTree},
        {msgid_P_BUYREFRESH_REQ, SoulTree},
        {msgid_P_YGODBCHALCLRCD_REQ, SoulTree},

        {msgid_P_OPTOWER_REQ, Tower},
        {msgid_P_CLIMBTOWER_REQ, Tower},
        {msgid_P_OPBOXPROP_REQ, Tower},
        {msgid_P_OPRESETTOWER_REQ, Tower},
        {msgid_P_RESETTOWER_REQ, Tower},
        {msgid_P_BUYRESET_TIPS_REQ, Tower},
        {msgid_P_BUYRESET_REQ, Tower},

        {msgid_P_OPSHOP_REQ, Shop},
        {msgid_P_RITEM_REQ, Shop},
        {msgid_P_BITEM_REQ, Shop},
        {msgid_P_OPSTORE_REQ, Shop},
        {msgid_P_STORE_BUY_REQ, Shop},

        {msgid_P_OPRUNESEL_REQ, Runes},
        {msgid_P_OPRUNELEVELUP_REQ, Runes},
        {msgid_P_OPRUNERESET_REQ, Runes},
    };
    return all;
}

}  // namespace

bool isOpen(const Player& player, Building building) {
    const Value& row = DB::getTable("buildopenprop").find("BuildID", static_cast<int>(building));
    return player["Level"].integer() >= row["OpenLevel"].integer();
}

bool isClosed(const Player& player, int requestId) {
    const auto place = places().find(requestId);
    return place != places().end() && !isOpen(player, place->second);
}

}  // namespace localworld
