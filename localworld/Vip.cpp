#include "localworld/Vip.h"

#include "db/DB.h"
#include "localworld/Rebates.h"

namespace localworld {

void countPayment(Player& player, double yuan) {
    const double paid = player.add("Paid", yuan);
    kYuanPaid.add(player, static_cast<int>(yuan));
    int level = player["VipLevel"].integer();
    for (const Value& row : DB::getTable("vipprop"))
        if (row["VipExp"].number() <= paid) level = std::max(level, row["ID"].integer());
    player.set("VipLevel", level);
}

const Value& vipRow(const Player& player) {
    return DB::getTable("vipprop").find("ID", player["VipLevel"].integer());
}

}  // namespace localworld
