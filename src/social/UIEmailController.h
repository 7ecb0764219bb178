#pragma once

#include "framework/Behavior.h"
#include "social/EmailM.h"

/// The mailbox: the letters on the left, and the one that is read beside them, with what lies in it.
class UIEmailController : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UIEmail", "res/asset/common/atlas/Email/Email_1.json", {.touch = true, .priority = -129, .z = 1001}};
    void onEnter() override;
    void onExit() override;

private:
    void choosePage(EmailM::Page page);
    void renew();
    void loadEmailList();
    void loadItem(Node& row, const MailRecord& mail);
    void showState(Node& row, const MailRecord& mail);
    void showOpenOne();
    /// Asks the server to mark an unread letter first.
    void touchMail(int idx);
    void openMail(int idx);
    void showTaken();
    /// Closes the letter that is read, if there is one. From then on it counts as read.
    void putAway();

    EmailM::Page page_ = EmailM::System;
    std::vector<MailRecord> shown_;  // the letters of the list, from the first row to the last
    int open_ = 0;                   // the letter that is read; 0 for none
    int marked_ = 0, taken_ = 0;     // the letters that the server was asked for last
};
