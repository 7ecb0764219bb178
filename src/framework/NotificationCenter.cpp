#include "framework/NotificationCenter.h"

#include "base/Text.h"

struct EventBoard::Entry {
    EventListener listener;
    bool removed = false;
};

Handle EventBoard::listen(Owner& owner, std::string_view event, EventListener listener) {
    if (event.empty() || !listener) return {};
    auto entry = std::make_shared<Entry>(Entry{std::move(listener)});
    std::string name = upper(event);
    (*known_)[name].push_back(entry);
    return owner.own([board = std::weak_ptr(known_), name, entry] {
        entry->removed = true;
        auto known = board.lock();
        if (!known) return;
        auto& entries = (*known)[name];
        std::erase(entries, entry);
        if (entries.empty()) known->erase(name);
    });
}

void EventBoard::post(std::string_view event, Event& told) const {
    std::string name = upper(event);
    auto found = known_->find(name);
    if (found == known_->end()) return;
    if (told.name.empty()) told.name = name;
    for (auto& entry : std::vector(found->second))
        if (!entry->removed && !entry->listener(told)) return;
}

int EventBoard::listenerCount() const {
    std::size_t count = 0;
    for (auto& [name, entries] : *known_) count += entries.size();
    return static_cast<int>(count);
}

namespace {

/// Never freed: managers that end with the program still take their listeners away.
EventBoard& board() {
    static auto* all = new EventBoard();
    return *all;
}

}  // namespace

Handle NotificationCenter::listen(Owner& owner, std::string_view event, EventListener listener) {
    return board().listen(owner, event, std::move(listener));
}

void NotificationCenter::postEvent(std::string_view event, Event& told) {
    board().post(event, told);
}

void NotificationCenter::postEvent(std::string_view event, Value data) {
    Event told;
    told.data = std::move(data);
    postEvent(event, told);
}

void NotificationCenter::postEvent(int messageId, Value data) {
    postEvent(std::to_string(messageId), std::move(data));
}

int NotificationCenter::listenerCount() {
    return board().listenerCount();
}
