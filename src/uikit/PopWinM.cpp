#include "uikit/PopWinM.h"

#include "dialogs/UISystemTips.h"

void PopWinM::init() {}
void PopWinM::cleanup() {}

void PopWinM::JudgeMoney(int errCode, const std::string&) {
    UISystemTips::SystemTips(errCode);
}

void PopWinM::JudgeMoneyFor(int errCode, const std::string&) {
    JudgeMoney(errCode);
}

void PopWinM::open(PopupType, const Offer&) {
    UISystemTips::SystemTips("not_unlock_err");
}

PopWinM::RoomsAbove& PopWinM::above() {
    static RoomsAbove one;
    return one;
}
