#pragma once

#include "base/Owner.h"

#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

/// Requests to web servers. They run on another thread. The functions that take the answers run on the main thread, but
/// not any more when the owner is gone.
namespace http {

struct Reply {
    int error = 0;   // 0 for none, 7 for no connection, 12 and 28 for time-outs, else another code of libcurl
    int status = 0;  // the HTTP status
    std::string text;

    bool ok() const { return error == 0 && status >= 200 && status < 300; }
};

using Form = std::vector<std::pair<std::string, std::string>>;

/// Sends a form. A reply of more than 1 MB ends the request with error 23.
Handle post(const std::string& url, const Form& form, double timeout, Owner& owner,
            std::function<void(const Reply&)> done);
/// Downloads into a file, which appears when it is complete. `progress` hears the bytes so far and in all. A file of
/// more than `largest` bytes ends the download with error 63.
Handle download(const std::string& url, const std::string& path, Owner& owner,
                std::function<void(double bytes, double all)> progress, std::function<void(const Reply&)> done,
                double largest = 256e6);

/// Lets a function answer all requests instead of the net, for tests and the tour. When it gives nothing, no answer
/// ever comes. An empty function ends that.
using Inside = std::function<std::optional<Reply>(const std::string& url, const Form& form)>;
void answerInside(Inside inside);

}  // namespace http
