#include "framework/NotificationCenter.h"

#include "base/Text.h"

#include <unordered_map>

namespace {

struct Entry {
    EventListener listener;
    bool removed = false;
};
using Entries = std::vector<std::shared_ptr<Entry>>;

/// Never freed: managers that end with the program still take their listeners away.
std::unordered_map<std::string, Entries>& registry() {
    static auto* all = new std::unordered_map<std::string, Entries>();
    return *all;
}

void drop(const std::string& event, const std::shared_ptr<Entry>& entry) {
    entry->removed = true;
    auto found = registry().find(event);
    if (found == registry().end()) return;
    std::erase(found->second, entry);
    if (found->second.empty()) registry().erase(found);
}

}  // namespace

Handle NotificationCenter::listen(Owner& owner, std::string_view event, EventListener listener) {
    if (event.empty() || !listener) return {};
    auto entry = std::make_shared<Entry>(Entry{std::move(listener)});
    std::string name = upper(event);
    registry()[name].push_back(entry);
    return owner.own([name, entry] { drop(name, entry); });
}

void NotificationCenter::postEvent(std::string_view event, Event& told) {
    std::string name = upper(event);
    auto found = registry().find(name);
    if (found == registry().end()) return;
    if (told.name.empty()) told.name = name;
    for (auto& entry : Entries(found->second))
        if (!entry->removed && !entry->listener(told)) return;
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
    std::size_t count = 0;
    for (auto& [name, entries] : registry()) count += entries.size();
    return static_cast<int>(count);
}
