#include "social/SocialReplies.h"

#include "framework/NotificationCenter.h"
#include "network/NetController.h"

void SocialReplies::tell(const Reply& reply) {
    NotificationCenter::postEvent(reply.id, {{"ErrCode", reply.errCode()}});
}

void SocialReplies::refuse(const Reply& reply) {
    NetController::refused(reply);
    tell(reply);
}
