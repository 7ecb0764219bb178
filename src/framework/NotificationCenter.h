#pragma once

#include "base/Owner.h"
#include "base/Value.h"

#include <any>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

/// What a listener is told. `data` holds plain values; a struct declared beside the event's name travels in `more`.
/// All listeners of one posting share it, and the sender sees what they changed.
struct Event {
    std::string name;  // in capitals
    Value data;
    std::any more;

    /// The struct that came with the event; a fresh one when it brought none of that kind.
    template <class T>
    const T& as() const {
        static const T kNone{};
        const T* found = std::any_cast<T>(&more);
        return found ? *found : kNone;
    }
};

/// Any function that takes nothing, the event's data or the event. One that returns false ends the delivery.
class EventListener {
public:
    EventListener() = default;
    template <class F, std::enable_if_t<!std::is_same_v<std::decay_t<F>, EventListener>, int> = 0>
    EventListener(F function) {
        if constexpr (std::is_invocable_v<F, Event&>)
            call_ = [function](Event& event) { return told(function, event); };
        else if constexpr (std::is_invocable_v<F, const Value&>)
            call_ = [function](Event& event) { return told(function, std::as_const(event.data)); };
        else if constexpr (std::is_invocable_v<F>)
            call_ = [function](Event&) { return told(function); };
        else
            static_assert(!sizeof(F), "a listener takes nothing, a const Value& (the event's data) or an Event&");
    }

    explicit operator bool() const { return call_ != nullptr; }
    bool operator()(Event& event) const { return call_(event); }

private:
    template <class F, class... Arguments>
    static bool told(const F& function, Arguments&&... arguments) {
        if constexpr (std::is_same_v<std::invoke_result_t<F, Arguments...>, bool>) {
            return function(std::forward<Arguments>(arguments)...);
        } else {
            function(std::forward<Arguments>(arguments)...);
            return true;
        }
    }

    std::function<bool(Event&)> call_;
};

/// Who listens to which event. Names don't mind capitals. Listeners may come and go while they are being called: one
/// that came is called from the next time on, one that went not any more.
class EventBoard {
public:
    Handle listen(Owner& owner, std::string_view event, EventListener listener);
    void post(std::string_view event, Event& told) const;
    int listenerCount() const;

private:
    struct Entry;
    using Entries = std::map<std::string, std::vector<std::shared_ptr<Entry>>>;
    std::shared_ptr<Entries> known_ = std::make_shared<Entries>();
};

/// The event bus: managers tell open screens what changed, screens tell each other. The number of a message is a name
/// too. Listeners are called at once, before `postEvent` returns.
namespace NotificationCenter {

/// Ends with its owner. Components use `Behavior::listen`.
Handle listen(Owner& owner, std::string_view event, EventListener listener);

void postEvent(std::string_view event, Value data = {});
void postEvent(std::string_view event, Event& told);
void postEvent(int messageId, Value data = {});
/// With a struct of its own: `postEvent("onSold", Sold{...})`.
template <class T,
          std::enable_if_t<!std::is_convertible_v<T, Value> && !std::is_same_v<std::decay_t<T>, Event>, int> = 0>
void postEvent(std::string_view event, T more) {
    Event told;
    told.more = std::move(more);
    postEvent(event, told);
}

/// How many listen, for tests that look for one left behind.
int listenerCount();

}  // namespace NotificationCenter

/// Events that several rooms share.
namespace EVENT_NAME {
inline constexpr const char* eventJumpToInstance = "onJumpToInstance";
inline constexpr const char* eventUpdateInstanceInfo = "onUpdateInstanceInfo";
inline constexpr const char* eventUpdateYGodPlayerInfo = "onUpdateYGodPlayerInfo";
inline constexpr const char* eventUpdatePlayerInfo = "onUpdatePlayerInfo";
inline constexpr const char* eventComposeEquipResult = "onComposeEquipResult";
inline constexpr const char* eventGetSomeInfo = "onGetSomeInfo";
inline constexpr const char* eventTipNtf_Email = "onTipNtfEmail";
inline constexpr const char* eventTipNtf_DrawHero = "onTipNtfDrawHero";
inline constexpr const char* eventTipNtf_Activity = "onTipNtfActivity";
inline constexpr const char* eventComposePayForMonthCard = "onBuyMonthCardResult";
inline constexpr const char* eventTipNtf_Sign = "onTipNtfSign";
inline constexpr const char* eventTipNtf_Embattle = "onTipNtfEmbattle";
inline constexpr const char* eventTipNtf_SoulTree = "onTipNtfSoulTree";
inline constexpr const char* eventTipNtf_Task = "onTipNtfTask";
inline constexpr const char* eventTipNtf_Rune = "onTipNtfRune";
inline constexpr const char* eventFirst_Recharge = "onFirstRecharge";
inline constexpr const char* eventRecharge_success = "onRechargeSuccess";
}  // namespace EVENT_NAME
