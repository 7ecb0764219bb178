#include "localworld/UserCenter.h"

#include "base/Digest.h"
#include "base/Files.h"
#include "base/Ids.h"
#include "base/Log.h"
#include "base/Text.h"
#include "localworld/Invitations.h"
#include "localworld/Occasions.h"
#include "localworld/People.h"
#include "localworld/Texts.h"
#include "messages/Signature.h"

#include <filesystem>

namespace fs = std::filesystem;

namespace localworld {

namespace {

constexpr std::string_view kRoot = "/UserCenter/", kUpload = "upload/";
constexpr std::size_t kLongestName = 20;  // for names that people choose; those of the store's customers are longer
constexpr std::size_t kLongestReport = 4000;
constexpr int kMostReports = 1000;  // that the log takes
constexpr std::size_t kMostDevices = 1000;

enum Result {
    Success = 1,
    ParameterMissing = 0,
    SystemError = -1,
    BadParameter = -2,
    BadSignature = -3,
    PasswordsDiffer = -4,
    NameTaken = -5,
    Maintenance = -7,
    LoginExpired = -9,
    StoreSaysNo = -10,
    WrongAccount = -11,
    NoSuchGuest = -13,
    AlreadyBound = -14
};

Value result(Result code) {
    return {{"result", int(code)}};
}

bool isChosen(const std::string& text) {
    return !text.empty() && utf8len(text) <= kLongestName;
}

std::string guestOf(const std::string& device) {
    return "guest-" + device;
}

}  // namespace

struct UserCenter::Endpoint {
    Value (UserCenter::*answer)(const Value& param);
    std::vector<std::string> signedFields = {};  // in the order in which they are signed; none in unsigned requests
    std::string prefix = {};                     // of the names under which they and the signature are sent
};

const std::map<std::string, UserCenter::Endpoint>& UserCenter::endpoints() {
    static const std::map<std::string, Endpoint> all{
        {"serverList.action", {&UserCenter::listServers}},
        {"checkSelServer.action", {&UserCenter::checkVersion, {"accountId", "channelId", "appId"}}},
        {"channelLogin.action", {&UserCenter::checkStoreUser, {"userId", "appId"}}},
        {"bindAccount.action", {&UserCenter::bindGuest, {"userName", "appId", "deviceId"}, "uc_"}},
        {"login.action", {&UserCenter::logIn, {"userName", "psw", "appId"}, "uc_"}},
        {"recordDeviceInfo.action", {&UserCenter::rememberDevice}},
        {"quickReq.action", {&UserCenter::makeGuest, {"channelId", "appId"}}},
        {"reg.action", {&UserCenter::signUp, {"userName", "psw", "confirm", "appId"}}},
        {"queryNotice.action", {&UserCenter::tellNotice, {"accountId", "channelId", "appId"}}},
        {"deviceError.action", {&UserCenter::takeError}},
        {"goodList.action", {&UserCenter::listGoods, {"platform", "channelId", "appId"}}},
        {"iosPay.action", {&UserCenter::checkReceipt}},
        {"invitationList.action", {&UserCenter::listInvited, {"serverId", "playerId", "accountId", "appId"}}},
    };
    return all;
}

HttpReply UserCenter::answer(const HttpRequest& request) {
    if (!request.path.starts_with(kRoot)) return {404, "text/plain", "nothing here"};
    const std::string path = request.path.substr(kRoot.size());
    if (path.starts_with(kUpload)) return download(path.substr(kUpload.size()));
    const auto endpoint = endpoints().find(path);
    if (endpoint == endpoints().end()) return {404, "text/plain", "nothing here"};

    const auto& [answer, signedFields, prefix] = endpoint->second;
    const auto sent = request.form.find("param");
    const std::optional<Value> param = sent == request.form.end() ? std::nullopt : Value::parse(sent->second);
    if (!param || !param->isObject()) return {200, "application/json", result(ParameterMissing).json()};
    std::vector<std::pair<std::string_view, Value>> fields;
    for (const std::string& name : signedFields) fields.emplace_back(name, (*param)[prefix + name]);
    if (!signedFields.empty() && (*param)[prefix + "sign"].text() != signature(fields, keys_.app))
        return {200, "application/json", result(BadSignature).json()};

    Value reply;
    try {
        world_.change([&, answer = answer] { reply = (this->*answer)(*param); });
        if (!reply.has("result")) reply.set("result", int(Success));
    } catch (const std::exception& failure) {
        echoError("{}: {}", path, failure.what());
        reply = result(SystemError);
    }
    return {200, "application/json", reply.json()};
}

Value UserCenter::listServers(const Value& param) {
    const int account = param["accountId"].integer();
    const int last = world_.accounts.notes(account)["server"].integer();
    Value servers = Value::list();
    for (Value server : world_.servers.items()) {
        const int id = server["id"].integer();
        const bool used = std::ranges::any_of(world_.players, [&](const auto& entry) {
            return entry.second.account == account && entry.second["Zone"].integer() == id;
        });
        servers.push(server.set("flag", id == last ? 1 : used ? 2 : 0));
    }
    return {{"serverList", servers}};
}

Value UserCenter::checkVersion(const Value& param) {
    if (!maintenance.empty()) return result(Maintenance).set("repairMessage", maintenance);
    if (!update || param["version"].text() == update->version) return {{"updateFlag", 2}};
    Value reply = Value::object({{"updateFlag", update->forced ? 0 : 1}, {"version", update->version}});
    if (!update->package.empty()) {
        reply.set("updateList", Value::list({Value::object({{"url", update->package}})}));
        return reply;
    }
    const Value files = listFiles();
    double size = 0;
    for (const Value& file : files.items()) size += file["size"].number();
    return reply.set("packageSize", std::floor(size / 1024));
}

Value UserCenter::listFiles() const {
    Value list = Value::list();
    if (!update || update->folder.empty()) return list;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(update->folder)) {
        if (!entry.is_regular_file()) continue;
        const std::string content = files::read(fs::absolute(entry.path()).string()).value_or("");
        list.push({{"path", fs::relative(entry.path(), update->folder).string()},
                   {"size", content.size()},
                   {"sha256", digest::sha256(content)}});
    }
    return list;
}

/// Answers for "VERSION/files.json", the list of an update's files, and for "VERSION/" and one of these files. The
/// folder of a platform may stand before them and makes no difference.
HttpReply UserCenter::download(const std::string& path) {
    const std::string version = update ? update->version + "/" : "";
    const std::size_t at = update ? path.find(version) : std::string::npos;
    if (at == std::string::npos) return {404, "text/plain", "no such version"};
    const std::string file = path.substr(at + version.size());
    if (file == "files.json") return {200, "application/json", listFiles().json()};
    const std::string full = fs::absolute(update->folder).string() + "/" + file;
    const auto content = files::isInside(update->folder, full) ? files::read(full) : std::nullopt;
    return content ? HttpReply{200, "application/octet-stream", *content}
                   : HttpReply{404, "text/plain", "no such file"};
}

std::string UserCenter::nameOfStoreUser(const std::string& userId) const {
    return world_.shared("StoreUsers")[userId].text();
}

void UserCenter::setStoreUser(const std::string& userId, const std::string& name) {
    world_.setShared("StoreUsers",
                     Value(world_.shared("StoreUsers")).set(userId, name.empty() ? Value() : Value(name)));
}

Value UserCenter::checkStoreUser(const Value& param) {
    const std::string userId = param["userId"].text();
    if (userId.size() <= kLongestName || param["token"].text() != digest::keyed(keys_.store, userId))
        return result(StoreSaysNo);
    std::string name = nameOfStoreUser(userId);
    if (name.empty()) {
        // A customer of the store has no password. Only the store's token lets him in.
        world_.accounts.create(userId, genUUID());
        setStoreUser(userId, name = userId);
    }
    const std::string token = genUUID();
    tokens_[name] = digest::sha256(token);
    return {{"userId", name}, {"token", token}};
}

Value UserCenter::logIn(const Value& param) {
    const std::string name = param["uc_userName"].text();
    std::optional<int> account;
    if (param.has("uc_token")) {
        const auto token = tokens_.find(name);
        if (token == tokens_.end() || token->second != digest::sha256(param["uc_token"].text()))
            return result(LoginExpired);
        account = world_.accounts.find(name);
    } else {
        account = world_.accounts.check(name, param["uc_psw"].text());
    }
    if (!account) return result(WrongAccount);
    const int known = knowsDevice(param["uc_deviceId"].text()) ? 1 : 0;
    return {{"accountId", *account},
            {"sid", world_.accounts.signOn(*account)},
            {"deviceFirstFlag", known},
            {"deviceEnFlag", known}};
}

Value UserCenter::signUp(const Value& param) {
    const std::string name = param["userName"].text(), password = param["psw"].text();
    if (!isChosen(name) || !isReadable(name) || !isChosen(password)) return result(BadParameter);
    if (password != param["confirm"].text()) return result(PasswordsDiffer);
    return result(world_.accounts.create(name, password) ? Success : NameTaken);
}

Value UserCenter::makeGuest(const Value& param) {
    const std::string device = param["deviceId"].text();
    if (!isId(device)) return result(BadParameter);
    const std::string name = "guest" + genUUID().substr(0, 12), password = genUUID();
    const int account = world_.accounts.create(name, password).value();
    world_.accounts.setNotes(account, {{"guestOf", device}, {"name", name}});
    setStoreUser(guestOf(device), name);
    return Value::object(
        {{"accountId", account}, {"sdk_jyuid", guestOf(device)}, {"userName", name}, {"psw", password}});
}

Value UserCenter::bindGuest(const Value& param) {
    const int account = param["uc_accountId"].integer();
    const Value guest = world_.accounts.notes(account);
    const std::string device = param["uc_deviceId"].text(), userId = param["sdk_jyuid"].text();
    // Only the device on which the guest was made may bind him to an account.
    if (!guest.has("guestOf") || guest["guestOf"].text() != device || !isId(userId)) return result(NoSuchGuest);
    if (guest.has("boundTo") || !nameOfStoreUser(userId).empty()) return result(AlreadyBound);
    world_.accounts.setNotes(account, Value(guest).set("boundTo", userId));
    setStoreUser(userId, guest["name"].text());
    setStoreUser(guestOf(device), {});
    return result(Success);
}

bool UserCenter::knowsDevice(const std::string& id) const {
    return world_.shared("Devices").has(id);
}

Value UserCenter::rememberDevice(const Value& param) {
    const std::string id = param["deviceId"].text();
    if (!isId(id)) return result(BadParameter);
    if (!knowsDevice(id) && world_.shared("Devices").size() < kMostDevices)
        world_.setShared("Devices", Value(world_.shared("Devices")).set(id, param["createAccountId"].integer()));
    return result(Success);
}

Value UserCenter::tellNotice(const Value& param) {
    const std::string lines = announcement.empty() ? newsFor(world_, param["accountId"].integer()) : announcement;
    return {{"flag", lines.empty() ? 0 : 1}, {"repairMessage", lines}};
}

Value UserCenter::listInvited(const Value& param) {
    const auto player = world_.players.find(param["playerId"].integer());
    if (player == world_.players.end() || player->second.account != param["accountId"].integer())
        return result(BadParameter);
    Value list = Value::list();
    for (const Invited& one : invitedBy(world_, player->second))
        list.push({{"dspName", one.name},
                   {"level", one.level},
                   {"vipLevel", one.vip},
                   {"channelName", said(world_, "官方渠道", "Official")},
                   {"serverName", one.server},
                   {"mhero", one.captain}});
    return {{"invList", list}};
}

Value UserCenter::takeError(const Value& param) {
    if (++reports_ <= kMostReports)
        echoInfo("a game reports an error: {}", oneLine(param["errorMsg"].text().substr(0, kLongestReport)));
    return result(Success);
}

}  // namespace localworld
