#include "framework/NotificationCenter.h"

struct EventBoard::Entry {
    Listener listener;
    bool removed = false;
};

Handle EventBoard::add(Owner& owner, Key key, Listener listener) {
    auto entry = std::make_shared<Entry>(Entry{std::move(listener)});
    (*known_)[key].push_back(entry);
    return owner.own([board = std::weak_ptr(known_), key, entry] {
        entry->removed = true;
        auto known = board.lock();
        if (!known) return;
        auto& entries = (*known)[key];
        std::erase(entries, entry);
        if (entries.empty()) known->erase(key);
    });
}

void EventBoard::deliver(Key key, void* event) const {
    auto found = known_->find(key);
    if (found == known_->end()) return;
    for (auto& entry : std::vector(found->second))
        if (!entry->removed && !entry->listener(event)) return;
}

Handle EventBoard::listen(Owner& owner, int messageId, EventListener<const Value> listener) {
    return add(owner, {typeid(Value), messageId},
               [listener = std::move(listener)](void* data) { return listener(*static_cast<const Value*>(data)); });
}

void EventBoard::post(int messageId, Value data) const {
    deliver({typeid(Value), messageId}, &data);
}

int EventBoard::listenerCount() const {
    std::size_t count = 0;
    for (auto& [key, entries] : *known_) count += entries.size();
    return static_cast<int>(count);
}

EventBoard& NotificationCenter::board() {
    static auto* all = new EventBoard();  // never freed: managers that end with the program still leave it
    return *all;
}
