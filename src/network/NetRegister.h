#pragma once

#include "framework/Behavior.h"

/// Handles one message for as long as its node is on stage, also when the game server isn't reached yet.
class NetRegister : public Behavior {
public:
    NetRegister(int messageId, ReplyHandler handler) : messageId_(messageId), handler_(std::move(handler)) {}

    void onAwake() override { handling_ = on(messageId_, handler_); }
    void onExit() override { handling_.end(); }

private:
    int messageId_;
    ReplyHandler handler_;
    Handle handling_;
};
