#pragma once

#include "base/Owner.h"
#include "base/Value.h"

#include <concepts>
#include <functional>
#include <map>
#include <memory>
#include <type_traits>
#include <typeindex>
#include <utility>
#include <vector>

/// An event is a struct: its type is its name, and its fields are what it carries. It is declared in the header of the
/// room that posts it.
///
///     /// The player sold something out of the bag.
///     struct OnSold {
///         int itemId = 0, count = 0;
///     };
///
///     NotificationCenter::postEvent(OnSold{.itemId = 20001, .count = 3});
///     listen<OnSold>([this](const OnSold& sold) { showCount(sold.itemId); });
template <class T>
concept EventType = std::is_class_v<T> && std::is_aggregate_v<T>;

/// A function that takes the event, or nothing. One that returns false keeps the event from those who would hear it
/// next.
template <class E>
class EventListener {
public:
    template <class F>
    requires(!std::same_as<F, EventListener> && (std::invocable<F&, E&> || std::invocable<F&>))
        EventListener(F function)
        : call_([function = std::move(function)](E& event) mutable {
              const auto call = [&]() -> decltype(auto) {
                  if constexpr (std::invocable<F&, E&>)
                      return function(event);
                  else
                      return function();
              };
              if constexpr (std::same_as<decltype(call()), bool>) return call();
              call();
              return true;
          }) {}

    bool operator()(E& event) const { return call_(event); }

private:
    std::function<bool(E&)> call_;
};

/// Keeps who listens to which event. Listeners may come and go while an event is delivered: one that came hears the
/// next event, and one that went hears nothing any more.
class EventBoard {
public:
    template <EventType E>
    Handle listen(Owner& owner, EventListener<E> listener) {
        return add(owner, {typeid(E), 0},
                   [listener = std::move(listener)](void* event) { return listener(*static_cast<E*>(event)); });
    }
    template <EventType E>
    void post(E& event) const {
        deliver({typeid(E), 0}, &event);
    }

    // The number of a message is an event, too. It carries the message's data.
    Handle listen(Owner& owner, int messageId, EventListener<const Value> listener);
    void post(int messageId, Value data) const;

    int listenerCount() const;

private:
    using Key = std::pair<std::type_index, int>;
    using Listener = std::function<bool(void* event)>;
    struct Entry;
    using Entries = std::map<Key, std::vector<std::shared_ptr<Entry>>>;

    Handle add(Owner& owner, Key key, Listener listener);
    void deliver(Key key, void* event) const;

    std::shared_ptr<Entries> known_ = std::make_shared<Entries>();
};

/// The event bus. Managers tell open screens by it what has changed, and screens tell each other. Listeners are called
/// at once, before `postEvent` returns.
namespace NotificationCenter {

/// The board that everybody shares.
EventBoard& board();

/// Listens until the owner ends. Components use `Behavior::listen` instead.
template <EventType E>
Handle listen(Owner& owner, EventListener<E> listener) {
    return board().listen<E>(owner, std::move(listener));
}

/// All listeners share the event. Who posts a variable sees afterwards what they changed in it.
template <class E>
requires EventType<std::remove_cvref_t<E>>
void postEvent(E&& event) {
    board().post(event);
}
/// A manager posts the number of a message when it has handled that message, mostly by `NetController::tell`.
inline void postEvent(int messageId, Value data = {}) {
    board().post(messageId, std::move(data));
}

}  // namespace NotificationCenter
