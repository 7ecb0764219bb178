#include "framework/NotificationCenter.h"

#include "base/Log.h"
#include "base/Text.h"

#include <unordered_map>

namespace {

struct Entry {
    std::string key;  // empty: it belongs to an owner alone
    EventListener listener;
    bool removed = false;
};
using Entries = std::vector<std::shared_ptr<Entry>>;

std::unordered_map<std::string, Entries>& registry() {
    static std::unordered_map<std::string, Entries> all;
    return all;
}

template <class Test>
void drop(const std::string& event, Test unwanted) {
    auto found = registry().find(event);
    if (found == registry().end()) return;
    Entries& entries = found->second;
    for (auto& entry : entries)
        if (unwanted(*entry)) entry->removed = true;
    entries.erase(std::remove_if(entries.begin(), entries.end(), [](auto& entry) { return entry->removed; }),
                  entries.end());
    if (entries.empty()) registry().erase(found);
}

}  // namespace

Handle NotificationCenter::listen(Owner& owner, std::string_view event, EventListener listener) {
    if (event.empty() || !listener) return {};
    auto entry = std::make_shared<Entry>(Entry{{}, std::move(listener)});
    std::string name = upper(event);
    registry()[name].push_back(entry);
    return owner.own([name, entry] { drop(name, [&](const Entry& one) { return &one == entry.get(); }); });
}

bool NotificationCenter::addEventListener(std::string_view event, EventListener listener, const Value& key) {
    if (event.empty() || !listener) return false;
    Entries& entries = registry()[upper(event)];
    std::string name = key.text();
    for (auto& entry : entries) {
        if (entry->key != name) continue;
        echoError("event {} has a listener under the key {} already", event, name);
        return false;
    }
    entries.push_back(std::make_shared<Entry>(Entry{name, std::move(listener)}));
    return true;
}

void NotificationCenter::removeEventListener(std::string_view event, const Value& key) {
    drop(upper(event), [name = key.text()](const Entry& entry) { return entry.key == name; });
}

void NotificationCenter::removeAllEventListenersForEvent(std::string_view event) {
    drop(upper(event), [](const Entry&) { return true; });
}

void NotificationCenter::removeAllEventListener() {
    while (!registry().empty()) removeAllEventListenersForEvent(registry().begin()->first);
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
