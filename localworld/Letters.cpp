#include "localworld/Letters.h"

#include "db/DB.h"
#include "localworld/Daily.h"
#include "localworld/Mail.h"
#include "localworld/People.h"
#include "localworld/Prizes.h"

namespace localworld {

namespace {

constexpr int kWelcome = 2;  // the row of `mailrewardsprop` that holds the present for new players
constexpr int kMaintenanceCoins = 5000, kMaintenanceStamina = 30;
constexpr Daily kApologies{"MaintenanceLetters"};

std::string council(const World& world) {
    return said(world, "英雄议会", "The Council of Heroes");
}

}  // namespace

void welcomeByMail(const World& world, Player& player) {
    sendMail(player, {.title = said(world, "欢迎来到这座城市！", "Welcome to the city!"),
                      .content = said(world, "很高兴你来了！\n英雄们已经在等你。先收下这份见面礼，它能卖个好价钱。",
                                      "How good to see you!\nYour heroes are waiting. Take this small present "
                                      "along. It sells well."),
                      .from = council(world),
                      .rewards = prizesIn(DB::getTable("mailrewardsprop").find("MailID", kWelcome))});
}

void apologizeForMaintenance(World& world) {
    for (auto& [id, player] : world.players) {
        if (kApologies.count(player) > 0) continue;
        kApologies.add(player);
        sendMail(player, {.title = said(world, "维护完成", "The servers are back"),
                          .content = said(world, "服务器维护好了，城门重新打开。\n谢谢你的耐心，这是给你的一点心意。",
                                          "Maintenance is done, and the gates are open again.\nThank you "
                                          "for your patience! This is for the wait."),
                          .from = council(world),
                          .rewards = {{Kind::Coin, kMaintenanceCoins}, {Kind::PhyStrength, kMaintenanceStamina}}});
    }
}

}  // namespace localworld
