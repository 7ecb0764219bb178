#pragma once

#include "store/Native.h"

#include <deque>

/// The machine's own side on a desktop. Its store has one customer, who is whoever uses this machine, and vouches for
/// him with a key that it shares with the user centre.
class DesktopSide : public Native {
public:
    /// `STORE_KEY`, and how the store's log-in screen ends: `STORE_LOGIN` "user", "cancel" or "failure".
    explicit DesktopSide(const Value& settings);

    void CallApp(const std::string& message) override;
    void activateGuest(const std::string& userName, const std::string& password) override;
    void guestLogin() override;
    void loginStatus(int errCode) override;
    void setSDKUserInfo(const std::string& userId, const std::string& userName) override;
    void QVComplete() override;
    DeviceFacts device() override;
    void exitGame() override;

    /// How the next log-ins and payments end.
    enum class Ending { User, Cancel, Failure } login = Ending::User;
    int payCode = 1;  // 1 paid, 2 failed, 3 cancelled, 4 undecided
    /// The last requests, role reports and page events, the newest at the end, without keys.
    const std::deque<Value>& records() const { return records_; }

private:
    void showLogin();
    void logInUser();
    void answer(std::string_view method, Value params);
    void later(std::string_view notice, Value values);
    void record(Value request);
    std::string token(const std::string& userId) const;

    std::string storeKey_;
    std::deque<Value> records_;
    Owner owner_;
};
