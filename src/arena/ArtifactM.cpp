#include "arena/ArtifactM.h"

#include "engine/Label.h"
#include "framework/SceneM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "network/NetController.h"

#include <algorithm>

namespace {

constexpr Vec2 kFrom{960, 300};
constexpr float kTo = -300;
constexpr double kCrossing = 3;

struct State {
    ArtifactM::Holder holder;
};
State state;
Owner started;

void onHolder(const Reply& reply) {
    const Value& told = reply["HolderIf"];
    state.holder = {.type = ArtifactM::ObsvType(reply["ObsvType"].within(0, 2)),
                    .name = told["DispName"].text(),
                    .hero = told["CHeroID"].integer(),
                    .level = told["Level"].amount(),
                    .recall = told["RclLTime"].amount(),
                    .protection = Countdown(told["ProtLTime"].number())};
    NetController::tell(reply);
}

std::string noticeOf(const Reply& news) {
    enum Change { Recalled = 1, Found, Snatched };
    switch (news["ChgType"].integer()) {
        case Recalled:
            return getTips("artifact_recalled");
        case Found:
            return getTips("artifact_found", {news["HdName"].text()});
        case Snatched:
            return getTips("artifact_snatched", {news["HdName"].text(), news["SrcHdName"].text()});
        default:
            return {};
    }
}

/// A long notice goes on until its end has left the screen.
void onChanged(const Reply& news) {
    const std::string text = noticeOf(news);
    if (text.empty() || !SceneM::hasScene()) return;
    Label& notice = SceneM::curScene().add<Label>(text, ccs::outlined(20));
    notice.setName("ArtifactNotice");
    notice.setAnchor(0, 0);
    notice.setPosition(kFrom);
    notice.setZ(1000);
    notice.run(sequence({moveTo(kCrossing, {std::min(kTo, -notice.size().width), kFrom.y}), removeSelf()}));
}

const NetController::Handlers kHandlers{{msgid_P_GETHOLDER_ACK, onHolder, NetController::ignored},
                                        {msgid_P_ARTIFCHG_NTF, onChanged, NetController::ignored}};

}  // namespace

void ArtifactM::init() {
    state = {};
    NetController::registerMsg(started, kHandlers);
}

void ArtifactM::cleanup() {
    started.endAll();
}

ArtifactM::Holder& ArtifactM::getHolder() {
    return state.holder;
}
