#include "base/Ids.h"
#include "network/Transport.h"

namespace {

using Event = Transport::Event;

/// What the server has said since the last `collect`.
struct Said {
    std::string bytes;
    bool hungUp = false;
};

class InsideTransport : public Transport {
public:
    explicit InsideTransport(wire::Server& server) : server_(server) {
        const std::weak_ptr<Said> said = said_;
        server_.connected(client_, {[said](std::string bytes) {
                                        if (auto open = said.lock(); open && !open->hungUp) open->bytes += bytes;
                                    },
                                    [said] {
                                        if (auto open = said.lock()) open->hungUp = true;
                                    }});
    }
    ~InsideTransport() override {
        if (!std::exchange(said_->hungUp, true)) server_.disconnected(client_);
    }

    void send(std::string bytes) override {
        if (!said_->hungUp) server_.received(client_, bytes);
    }

    std::vector<Event> collect() override {
        std::vector<Event> events;
        if (std::exchange(fresh_, false)) events.push_back({Event::Kind::Connected, {}, {}, {}});
        server_.tick();
        std::string bytes = std::exchange(said_->bytes, {});
        heard_ += bytes.size();
        std::vector<wire::Message> whole;
        const bool sound = reader_.read(bytes, whole);
        for (wire::Message& message : whole) {
            std::optional<Value> data = Value::parse(message.text);
            events.push_back({Event::Kind::Message, {}, std::move(message), std::move(data)});
        }
        if ((!sound || said_->hungUp) && !std::exchange(lost_, true))
            events.push_back({Event::Kind::Lost, sound ? "hung up" : "no messages", {}, {}});
        return events;
    }

    std::uint64_t heard() const override { return heard_; }

private:
    wire::Server& server_;
    const int client_ = getNextID();
    std::shared_ptr<Said> said_ = std::make_shared<Said>();
    wire::Reader reader_;
    std::uint64_t heard_ = 0;
    bool fresh_ = true, lost_ = false;
};

}  // namespace

TransportMaker connectInside(wire::Server& server) {
    return [&server](const std::string&, int) { return std::make_unique<InsideTransport>(server); };
}
