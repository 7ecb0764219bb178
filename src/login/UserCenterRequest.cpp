#include "login/UserCenterRequest.h"

#include "config/GlobalConfig.h"
#include "engine/Http.h"
#include "messages/Signature.h"

#include <array>

namespace {

constexpr std::array<std::string_view, 9> kSecrets{"uc_psw", "psw",  "confirm", "token",  "uc_token",
                                                   "sid",    "sign", "uc_sign", "receipt"};

Value withoutGaps(const Value& fields) {
    Value known = Value::object({});
    for (const auto& [name, value] : fields.entries()) known.set(name, value);
    return known;
}

}  // namespace

Handle UserCenterRequest::send(const std::string& url, const Value& fields, Owner& owner,
                               std::function<void(const Answer&)> done, double timeout) {
    return http::post(url, {{"param", withoutGaps(fields).json()}}, timeout, owner,
                      [done = std::move(done)](const http::Reply& reply) {
                          Answer answer{reply.error, Value::parse(reply.text)};
                          if (answer.reply && !answer.reply->isObject()) answer.reply.reset();
                          done(answer);
                      });
}

std::string UserCenterRequest::sign(const std::vector<std::pair<std::string_view, Value>>& fields) {
    return signature(fields, config::APP_KEY);
}

std::string UserCenterRequest::forLog(const Value& fields) {
    Value shown = withoutGaps(fields);
    for (std::string_view secret : kSecrets) shown.set(secret, nullptr);
    return shown.json();
}
