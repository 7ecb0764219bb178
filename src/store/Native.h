#pragma once

#include "base/Owner.h"
#include "base/Value.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

struct DeviceFacts {
    std::string DeviceID, IDFA, OSVersion, DeviceType, IMEI;  // empty where the machine has none
};

/// The machine's own side of the app: accounts and payments of the store, guests, facts about the device. A phone build
/// brings its own; on a desktop it is `DesktopSide`. It answers by notices, never at once.
class Native {
public:
    virtual ~Native() = default;

    /// A request of `AppCall`, as JSON.
    virtual void CallApp(const std::string& message) = 0;
    /// The guest gets an account of the store; answered by "bindAccount".
    virtual void activateGuest(const std::string& userName = {}, const std::string& password = {}) = 0;
    /// Answered by "LoginLink".
    virtual void guestLogin() = 0;
    virtual void loginStatus(int errCode) = 0;
    virtual void setSDKUserInfo(const std::string& userId, const std::string& userName) = 0;
    /// Closes the store's current transaction.
    virtual void QVComplete() = 0;
    virtual DeviceFacts device() = 0;
    virtual void exitGame() = 0;
};

namespace native {

Native& side();
void use(std::unique_ptr<Native> side);

/// Notices: "AppCall" {text}, "LoginLink" {userId, token, userName, gameId}, "UndoLink", "cancellation",
/// "bindAccount" {userName, userId}, "IapResult" {code, receipt}, "IapComplete".
Handle observe(Owner& owner, std::string_view notice, std::function<void(const Value&)> function);
void notify(std::string_view notice, const Value& values = {});

}  // namespace native
