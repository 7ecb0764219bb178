#pragma once

#include "base/Owner.h"

#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

/// Transfers run on other threads; answers come on the main thread and are dropped when their owner has gone.
namespace http {

struct Reply {
    int error = 0;   // 0, 7 no connection, 12 and 28 time-outs, or another code of the transfer library
    int status = 0;  // of HTTP
    std::string text;

    bool ok() const { return error == 0 && status >= 200 && status < 300; }
};

using Form = std::vector<std::pair<std::string, std::string>>;

Handle post(const std::string& url, const Form& form, double timeout, Owner& owner,
            std::function<void(const Reply&)> done);
/// Into a file of that path, written beside it and moved there when whole. `progress` gets bytes so far and
/// in all.
Handle download(const std::string& url, const std::string& path, Owner& owner,
                std::function<void(double bytes, double all)> progress, std::function<void(const Reply&)> done);

/// From now on this answers instead of the net, for tests and the tour; nothing means that no answer ever comes. An
/// empty function gives the net back.
using Inside = std::function<std::optional<Reply>(const std::string& url, const Form& form)>;
void answerInside(Inside inside);

}  // namespace http
