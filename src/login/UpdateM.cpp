#include "login/UpdateM.h"

#include "config/GlobalConfig.h"
#include "framework/NotificationCenter.h"
#include "login/LoginRequestM.h"

namespace {
UpdateM::Update state;
bool declined = false;
}  // namespace

void UpdateM::init() {
    state = {};
    declined = false;
}

void UpdateM::decline() {
    declined = true;
}

const UpdateM::Update& UpdateM::M() {
    return state;
}

bool UpdateM::changeData(const Value& reply) {
    state = {reply["updateFlag"].integer(-1),
             {},
             reply["version"].text(),
             reply["packageSize"].number(),
             reply["url"].text()};
    for (const Value& package : reply["updateList"].items()) state.updateList.push_back(package["url"].text());
    if (!state.updateList.empty()) state.UpdateType = NewPackage;
    if (declined && state.updateFlag == Optional) state.updateFlag = NoUpdate;
    if (state.updateFlag == Forced || state.updateFlag == Optional) NotificationCenter::postEvent(ShowUpdatePlane{});
    return state.updateFlag == NoUpdate;
}

std::string UpdateM::getUpdateURL() {
    if (state.url.empty()) return config::VERSION_UPDATA;
    const std::string& platform = config::PLATFORM_TYPE;
    return state.url + "/upload/" + (platform == "ios" || platform == "android" ? platform : "windows");
}
