#pragma once

#include <string>

/// The server's broadcasts that wait for the marquee. Twenty fit; when more come, the oldest is dropped.
namespace ScrollNotify {

void init();
void cleanup();

/// Line breaks are taken out, because the marquee has one line.
void PushScrollNotify(std::string content);

struct MarqueeSlot {
    int sn = 0;  // 0 when nothing waits
    std::string content;
};
/// The oldest broadcast that wasn't shown yet.
MarqueeSlot GetEarlistScrollNotify();
/// Takes a broadcast out, by its number, when it was shown.
void PopScrollNotify(int sn);

}  // namespace ScrollNotify
