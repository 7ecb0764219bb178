#pragma once

#include "store/Native.h"

#include <deque>

/// The native side on a desktop. Its store knows a single customer, the user of this machine, and proves to the user
/// centre by a shared key that he has logged in, and what he has bought. No money moves in this store, and it says so.
class DesktopSide : public Native {
public:
    /// Reads three settings: `STORE_KEY`, the shared key, `STORE_LOGIN`, which tells how the store's log-in screen ends
    /// ("user", "cancel" or "failure"), and `STORE_PAYMENT`, which tells how payments end ("paid", "failure" or
    /// "late").
    explicit DesktopSide(const Value& settings);

    void CallApp(const std::string& message) override;
    void activateGuest(const std::string& userName, const std::string& password) override;
    void guestLogin() override;
    void loginStatus(int errCode) override;
    void setSDKUserInfo(const std::string& userId, const std::string& userName) override;
    void startPurchases() override;
    void QVComplete(const std::string& receipt) override;
    DeviceFacts device() override;
    void exitGame() override;
    void shareLink(const std::string& text) override;

    /// Decide how the next log-ins end, and the payments to which the customer agrees.
    enum class Ending { User, Cancel, Failure } login = Ending::User;
    enum PayCode { Paid = 1, Failed, Cancelled, Undecided } payCode = Paid;
    double payDelay = 0;  // seconds until the store says how a payment has ended
    /// Gives the last requests and reports without their secret keys, the newest one at the end.
    const std::deque<Value>& records() const { return records_; }

private:
    void showLogin();
    void logInUser();
    void sell(const Value& order);
    void settle(const Value& order);
    void deliver();
    std::string receiptFor(const Value& purchase) const;
    void answer(std::string_view method, Value params);
    void later(std::string_view notice, Value values);
    void record(Value request);
    std::string token(const std::string& userId) const;

    std::string storeKey_;
    std::deque<Value> records_;
    Owner owner_;
};
