#include "shop/Purchase.h"

#include "engine/Touch.h"
#include "framework/SceneM.h"
#include "network/NetController.h"

#include <utility>

void Purchase::ask(int messageId, const Value& message, int what, int count) {
    if (waiting_) return;
    messageId_ = messageId;
    of_ = {what, count};
    waiting_ = true;
    NetController::sendMsg(messageId, message);
}

Purchase::Of Purchase::answered(const Reply& reply) {
    if (reply.id != messageId_ + 1) return {};
    if (of_.what != 0) touches::letLook(SceneM::curScene());  // where the window was, other wares lie under the finger
    waiting_ = false;
    return std::exchange(of_, {});
}
