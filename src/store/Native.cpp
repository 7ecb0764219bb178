#include "store/Native.h"

#include <map>

namespace {

std::unique_ptr<Native> current;

std::map<std::string, Listeners<Value>, std::less<>>& observers() {
    static std::map<std::string, Listeners<Value>, std::less<>> all;
    return all;
}

}  // namespace

Native& native::side() {
    return *current;
}

void native::use(std::unique_ptr<Native> side) {
    current = std::move(side);
}

Handle native::observe(Owner& owner, std::string_view notice, std::function<void(const Value&)> function) {
    return observers()[std::string(notice)].add(owner, std::move(function));
}

void native::notify(std::string_view notice, const Value& values) {
    auto found = observers().find(notice);
    if (found != observers().end()) found->second.call(values);
}
