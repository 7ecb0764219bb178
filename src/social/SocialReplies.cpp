#include "social/SocialReplies.h"

#include "network/NetController.h"

void SocialReplies::refuse(const Reply& reply) {
    NetController::refused(reply);
    NetController::tell(reply);
}
