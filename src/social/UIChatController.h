#pragma once

#include "framework/Behavior.h"
#include "social/ChatM.h"

/// The button in the city's corner, and the panel with the world's chat that it opens over the city.
class UIChatController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIChat", "res/asset/chat/Chat.json"};
    void onAwake() override;
    void onEnter() override;
    void onExit() override;

private:
    /// Opens the panel over the city, or closes it.
    void changeChat(bool open);
    /// Lets the panel slide in from the left, or out.
    void showPanel(bool open);
    void showRecords();
    void showRecord(Node& cell, const ChatRecord& record);
    void send();

    bool openFull_ = false;
    Handle justSent_;
};
