#pragma once

#include "framework/Behavior.h"

/// Handles one message from the time when it is added until its node leaves the stage. It can be added before the game
/// server is reached. No screen uses it today.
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
