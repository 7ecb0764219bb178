#pragma once

#include "base/Owner.h"
#include "base/Value.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

struct DeviceFacts {
    std::string DeviceID, IDFA, OSVersion, DeviceType, IMEI;  // a fact that the machine doesn't tell is empty
};

/// The native side of the app: the store's accounts and payments, guests, and facts about the device. Each platform has
/// its own; a desktop has `DesktopSide`. Answers come as notices in a later frame.
class Native {
public:
    virtual ~Native() = default;

    /// Takes a request of `AppCall`, which is JSON.
    virtual void CallApp(const std::string& message) = 0;
    /// Gives the guest an account of the store. The notice "bindAccount" answers.
    virtual void activateGuest(const std::string& userName = {}, const std::string& password = {}) = 0;
    /// Logs a guest in. The notice "LoginLink" answers.
    virtual void guestLogin() = 0;
    virtual void loginStatus(int errCode) = 0;
    virtual void setSDKUserInfo(const std::string& userId, const std::string& userName) = 0;
    /// Starts the store's purchases. It hands over the receipt of each one that was paid but not closed, in the order
    /// in which they were paid, by the notice "IapResult".
    virtual void startPurchases() = 0;
    /// Closes the purchase that has this receipt. The notice "IapComplete" answers.
    virtual void QVComplete(const std::string& receipt) = 0;
    virtual DeviceFacts device() = 0;
    virtual void exitGame() = 0;
    /// Lets the player pass a text on to his friends. The notice "LinkCopied" tells that it waits to be pasted.
    virtual void shareLink(const std::string& text) = 0;
};

namespace native {

Native& side();
void use(std::unique_ptr<Native> side);

/// Listens to a notice. There are "AppCall" {text}, "LoginLink" {userId, token, userName, gameId}, "UndoLink",
/// "cancellation", "bindAccount" {userName, userId}, "IapResult" {code, receipt}, "IapComplete" and
/// "LinkCopied".
Handle observe(Owner& owner, std::string_view notice, std::function<void(const Value&)> function);
void notify(std::string_view notice, const Value& values = {});

}  // namespace native
