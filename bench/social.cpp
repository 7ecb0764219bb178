// Measures what the frames of the chat panel cost while lines stream in.
#include "bench/Bench.h"
#include "localworld/Neighbours.h"
#include "messages/MsgID.h"
#include "social/ChatM.h"
#include "tests/Playground.h"

#include <fmt/format.h>

#include <algorithm>

namespace {

constexpr int kLines = 10000, kAtOnce = 50;

Value linesFrom(const localworld::World& world, int serial) {
    const auto& people = localworld::neighbours(world);
    Value lines = Value::list();
    for (int i = 0; i < kAtOnce; ++i) {
        const localworld::Neighbour& who = people[static_cast<std::size_t>(serial + i) % people.size()];
        lines.push({{"ChannelID", ChatM::kWorld},
                    {"ChatSN", serial + i},
                    {"PlayerID", who.id},
                    {"MHeroID", who.captain},
                    {"Level", who.level},
                    {"DispName", who.name},
                    {"VipLvl", i % 13},
                    {"Content", fmt::format("Line {}: nobody fights on an empty stomach.", serial + i)},
                    {"ChatTime", "21:09"}});
    }
    return {{"ErrCode", 0}, {"ChatLst", lines}};
}

}  // namespace

BENCH(social) {
    Playground play;
    localworld::Player& player = play.enterAsVeteran(40);
    hand::tap("Button_Chat");
    hand::wait(2);
    std::vector<double> frames;
    for (int serial = 1; serial < kLines; serial += kAtOnce) {
        player.tell(msgid_P_GETCHATLIST_ACK, linesFrom(play.world, 2000000000 + serial));
        for (int frame = 0; frame < 20; ++frame) {
            hand::wait();
            frames.push_back(stage::drawTime() * 1000);
        }
    }
    figure("social: lines that the chat keeps of 10000", static_cast<double>(ChatM::getRecord(ChatM::kWorld).size()));
    figure("social: the longest of a thousand frames of the chat", longestOfAThousand(frames));
    std::ranges::sort(frames);
    figure("social: a frame of the chat while lines come, our own work", frames[frames.size() / 2]);
}
