#include "localworld/Handlers.h"

#include <unordered_map>

namespace localworld {

namespace {

std::unordered_map<int, Handler>& handlers() {
    static std::unordered_map<int, Handler> all;
    return all;
}

}  // namespace

Value refusal(int errorCode) {
    return {{"ErrCode", errorCode}};
}

Handler findHandler(int requestId) {
    auto found = handlers().find(requestId);
    return found == handlers().end() ? nullptr : found->second;
}

int addHandler(int requestId, Handler handler) {
    handlers()[requestId] = handler;
    return requestId;
}

}  // namespace localworld
