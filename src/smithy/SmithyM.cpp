#include "smithy/SmithyM.h"

#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"

namespace {

Owner started;
std::optional<GemPlace> guided;

void takeTotals(const Reply& reply) {
    PlayerM::takeTotals(reply.data);
}

const NetController::Handlers kHandlers{{msgid_P_OPEN_SMITHY_ACK, takeTotals, NetController::ignored},
                                        {msgid_P_INTENSIFY_ACK, takeTotals},
                                        {msgid_P_INLAY_ACK, takeTotals},
                                        {msgid_P_RECAST_ACK, takeTotals}};

}  // namespace

void SmithyM::init() {
    guided.reset();
    NetController::registerMsg(started, kHandlers);
}

void SmithyM::cleanup() {
    started.endAll();
}

const std::optional<GemPlace>& SmithyM::gemPlace() {
    return guided;
}
void SmithyM::setGemPlace(std::optional<GemPlace> place) {
    guided = place;
}
