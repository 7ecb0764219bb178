#include "engine/Http.h"

#include "base/Clock.h"
#include "base/Files.h"
#include "base/Log.h"
#include "engine/Stage.h"
#include "engine/Timers.h"

#include <curl/curl.h>

#include <atomic>
#include <cstdio>
#include <filesystem>
#include <list>
#include <mutex>
#include <thread>

namespace {

constexpr std::size_t kLongestReply = 1 << 20;  // the main thread has to read it between two frames
constexpr double kStall = 15;                   // seconds without a byte that end a download

struct Transfer {
    std::string url, body, path;
    double timeout = 0;  // with 0 it ends when no more data comes
    double largest = 0;  // bytes of a file
    std::function<void(double, double)> progress;
    std::function<void(const http::Reply&)> done;

    std::atomic<bool> wanted = true;
    Handle started;  // used by the main thread alone
    CURL* curl = nullptr;
    std::FILE* file = nullptr;
    http::Reply reply;
    double deadline = 0, told = 0, written = 0;
    std::atomic<bool> telling = false;

    std::string beside() const { return files::unfinished(path); }
};
using TransferRef = std::shared_ptr<Transfer>;

std::size_t take(char* data, std::size_t size, std::size_t count, void* user) {
    auto& transfer = *static_cast<Transfer*>(user);
    const std::size_t length = size * count;
    if (transfer.file) {
        transfer.written += static_cast<double>(length);
        return transfer.written > transfer.largest ? 0 : std::fwrite(data, 1, length, transfer.file);
    }
    if (transfer.reply.text.size() + length > kLongestReply) return 0;
    transfer.reply.text.append(data, length);
    return length;
}

int errorCode(CURLcode code) {
    switch (code) {
        case CURLE_COULDNT_RESOLVE_HOST:
        case CURLE_COULDNT_RESOLVE_PROXY:
            return CURLE_COULDNT_CONNECT;
        default:
            return code;
    }
}

/// Runs all transfers on one thread of its own.
class Transfers {
public:
    Transfers() : multi_(curl_multi_init()), thread_([this] { work(); }) {}
    ~Transfers() {
        stopping_ = true;
        curl_multi_wakeup(multi_);
        thread_.join();
        curl_multi_cleanup(multi_);
    }

    void start(TransferRef transfer) {
        {
            std::lock_guard lock(mutex_);
            waiting_.push_back(std::move(transfer));
        }
        wake();
    }
    void wake() { curl_multi_wakeup(multi_); }

private:
    void work() {
        while (!stopping_) {
            begin();
            int running = 0;
            curl_multi_perform(multi_, &running);
            finishReady();
            checkTime();
            curl_multi_poll(multi_, nullptr, 0, 50, nullptr);
        }
        while (!active_.empty()) end(active_.front(), CURLE_ABORTED_BY_CALLBACK);
    }

    void begin() {
        std::vector<TransferRef> fresh;
        {
            std::lock_guard lock(mutex_);
            fresh.swap(waiting_);
        }
        for (const TransferRef& transfer : fresh) {
            active_.push_back(transfer);
            if (!prepare(*transfer)) end(transfer, CURLE_WRITE_ERROR);
        }
    }

    bool prepare(Transfer& transfer) {
        CURL* curl = transfer.curl = curl_easy_init();
        curl_easy_setopt(curl, CURLOPT_URL, transfer.url.c_str());
        curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 5L);
        curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(curl, CURLOPT_PRIVATE, &transfer);
        curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, take);
        curl_easy_setopt(curl, CURLOPT_WRITEDATA, &transfer);
        transfer.deadline = timing::now() + (transfer.timeout > 0 ? transfer.timeout : kStall);
        if (transfer.path.empty()) {
            curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(transfer.body.size()));
            curl_easy_setopt(curl, CURLOPT_POSTFIELDS, transfer.body.data());
        } else {
            curl_easy_setopt(curl, CURLOPT_FAILONERROR, 1L);
            std::error_code ignored;
            std::filesystem::create_directories(std::filesystem::path(transfer.path).parent_path(), ignored);
            transfer.file = std::fopen(transfer.beside().c_str(), "wb");
            if (!transfer.file) return false;
        }
        curl_multi_add_handle(multi_, curl);
        return true;
    }

    void finishReady() {
        int left = 0;
        while (CURLMsg* message = curl_multi_info_read(multi_, &left)) {
            if (message->msg != CURLMSG_DONE) continue;
            const CURLcode result = message->data.result;
            auto transfer = std::ranges::find(active_, message->easy_handle, &Transfer::curl);
            if (transfer != active_.end()) end(*transfer, result);
        }
    }

    void checkTime() {
        for (const TransferRef& transfer : std::list<TransferRef>(active_)) {
            if (!transfer->wanted) {
                end(transfer, CURLE_ABORTED_BY_CALLBACK);
                continue;
            }
            if (!transfer->path.empty()) tellProgress(transfer);
            if (timing::now() > transfer->deadline) end(transfer, CURLE_OPERATION_TIMEDOUT);
        }
    }

    void tellProgress(const TransferRef& transfer) {
        curl_off_t length = 0, got = 0;
        curl_easy_getinfo(transfer->curl, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
        curl_easy_getinfo(transfer->curl, CURLINFO_SIZE_DOWNLOAD_T, &got);
        const double bytes = static_cast<double>(got), all = std::max(0.0, static_cast<double>(length));
        if (bytes == transfer->told) return;
        transfer->told = bytes;
        transfer->deadline = timing::now() + kStall;
        if (!transfer->progress || transfer->telling.exchange(true)) return;
        stage::later([transfer, bytes, all] {
            transfer->telling = false;
            if (transfer->wanted) transfer->progress(bytes, all);
        });
    }

    void end(TransferRef transfer, CURLcode result) {
        active_.remove(transfer);
        long status = 0;
        curl_easy_getinfo(transfer->curl, CURLINFO_RESPONSE_CODE, &status);
        curl_multi_remove_handle(multi_, transfer->curl);
        curl_easy_cleanup(transfer->curl);
        transfer->curl = nullptr;
        if (!transfer->path.empty()) result = settleFile(*transfer, result);
        transfer->reply.error = errorCode(result);
        transfer->reply.status = static_cast<int>(status);
        if (stopping_ || !transfer->wanted) return;
        stage::later([transfer] {
            if (!transfer->wanted) return;
            transfer->started.end();  // else a long-lived owner would keep it
            transfer->done(transfer->reply);
        });
    }

    static CURLcode settleFile(Transfer& transfer, CURLcode result) {
        const bool whole = transfer.file && std::fclose(transfer.file) == 0 && result == CURLE_OK;
        transfer.file = nullptr;
        if (whole && std::rename(transfer.beside().c_str(), transfer.path.c_str()) == 0) return CURLE_OK;
        std::remove(transfer.beside().c_str());
        if (transfer.written > transfer.largest) return CURLE_FILESIZE_EXCEEDED;
        return result == CURLE_OK ? CURLE_WRITE_ERROR : result;
    }

    CURLM* multi_;
    std::atomic<bool> stopping_ = false;
    std::mutex mutex_;
    std::vector<TransferRef> waiting_;
    std::list<TransferRef> active_;  // used by the thread alone
    std::thread thread_;
};

Transfers& transfers() {
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    (void)ready;
    static Transfers all;
    return all;
}

std::string encoded(const std::string& text) {
    std::string result;
    for (unsigned char c : text) {
        if (std::isalnum(c) || std::string_view("-._~").find(static_cast<char>(c)) != std::string_view::npos)
            result += static_cast<char>(c);
        else
            result += fmt::format("%{:02X}", c);
    }
    return result;
}

http::Inside inside;

Handle beginInside(const TransferRef& transfer, const http::Form& form, Owner& owner) {
    std::optional<http::Reply> reply = inside(transfer->url, form);
    const double wait = reply ? 0 : transfer->timeout > 0 ? transfer->timeout : kStall;
    if (!reply) reply = http::Reply{CURLE_OPERATION_TIMEDOUT, 0, {}};
    if (!transfer->path.empty() && reply->error == 0) {
        if (!reply->ok())
            reply->error = CURLE_HTTP_RETURNED_ERROR;
        else if (static_cast<double>(reply->text.size()) > transfer->largest)
            reply->error = CURLE_FILESIZE_EXCEEDED;
        else if (!files::write(transfer->path, reply->text))
            reply->error = CURLE_WRITE_ERROR;
    }
    return timers::after(owner, wait, [transfer, reply = *reply] { transfer->done(reply); });
}

Handle begin(TransferRef transfer, Owner& owner, const http::Form& form = {}) {
    if (inside) return beginInside(transfer, form, owner);
    transfer->started = owner.own([transfer] {
        if (transfer->wanted.exchange(false)) transfers().wake();
    });
    transfers().start(transfer);
    return transfer->started;
}

}  // namespace

Handle http::post(const std::string& url, const Form& form, double timeout, Owner& owner,
                  std::function<void(const Reply&)> done) {
    auto transfer = std::make_shared<Transfer>();
    transfer->url = url;
    for (auto& [name, value] : form)
        transfer->body += (transfer->body.empty() ? "" : "&") + encoded(name) + "=" + encoded(value);
    transfer->timeout = timeout;
    transfer->done = std::move(done);
    return begin(std::move(transfer), owner, form);
}

void http::answerInside(Inside answer) {
    inside = std::move(answer);
}

Handle http::download(const std::string& url, const std::string& path, Owner& owner,
                      std::function<void(double, double)> progress, std::function<void(const Reply&)> done,
                      double largest) {
    auto transfer = std::make_shared<Transfer>();
    transfer->url = url;
    transfer->path = path;
    transfer->progress = std::move(progress);
    transfer->largest = largest;
    transfer->done = std::move(done);
    return begin(std::move(transfer), owner);
}
