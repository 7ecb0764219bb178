#include "uikit/ScrollNotify.h"

#include "messages/MsgID.h"
#include "network/NetController.h"

#include <deque>

namespace {

constexpr std::size_t kMost = 20;

struct State {
    std::deque<ScrollNotify::MarqueeSlot> waiting;  // the oldest first
    int lastNumber = 1;
};
State state;
Owner started;

void onBroadcast(const Reply& news) {
    if (news["Content"].isText()) ScrollNotify::PushScrollNotify(news["Content"].text());
    NetController::tell(news);
}

const NetController::Handlers kHandlers{{msgid_P_GS_ROTATE_NTF, onBroadcast}};

}  // namespace

void ScrollNotify::init() {
    state = {};
    NetController::registerMsg(started, kHandlers);
}

void ScrollNotify::cleanup() {
    started.endAll();
}

void ScrollNotify::PushScrollNotify(std::string content) {
    std::erase(content, '\n');
    if (state.waiting.size() == kMost) state.waiting.pop_front();
    state.waiting.push_back({++state.lastNumber, std::move(content)});
}

ScrollNotify::MarqueeSlot ScrollNotify::GetEarlistScrollNotify() {
    return state.waiting.empty() ? MarqueeSlot() : state.waiting.front();
}

void ScrollNotify::PopScrollNotify(int sn) {
    std::erase_if(state.waiting, [sn](const MarqueeSlot& slot) { return slot.sn == sn; });
}
