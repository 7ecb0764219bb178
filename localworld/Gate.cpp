#include "localworld/Gate.h"

#include "base/Log.h"

using asio::ip::tcp;

namespace localworld {

namespace {

constexpr auto kRest = std::chrono::milliseconds(100);  // after somebody couldn't come in

}  // namespace

Gate::Gate(asio::io_context& context, const std::string& ip, int port, Welcome welcome)
    : acceptor_(context, {asio::ip::make_address(ip), static_cast<unsigned short>(port)}),
      timer_(context),
      welcome_(std::move(welcome)) {
    accept();
}

void Gate::accept() {
    acceptor_.async_accept([this](std::error_code error, tcp::socket socket) {
        if (error == asio::error::operation_aborted) return;
        if (error) {
            if (!std::exchange(failing_, true)) echoError("nobody can come in: {}", error.message());
            return rest();
        }
        failing_ = false;
        welcome_(std::move(socket));
        accept();
    });
}

/// When the program has too many files open, each try fails at once. Without a rest it would do nothing else.
void Gate::rest() {
    timer_.expires_after(kRest);
    timer_.async_wait([this](std::error_code error) {
        if (!error) accept();
    });
}

}  // namespace localworld
