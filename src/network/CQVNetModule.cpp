#include "network/CQVNetModule.h"

#include "base/Clock.h"
#include "base/Ids.h"
#include "base/Log.h"
#include "engine/Stage.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"

namespace {

constexpr double kConnectTimeout = 8, kReplyTimeout = 15;
constexpr double kHeartbeat = 10;
// The server answers heartbeats, so one that is silent for longer is gone.
constexpr double kLongestSilence = kHeartbeat + kReplyTimeout;

}  // namespace

void QVPacketProcessor::RegisterCommand(int messageId, ReplyHandler callback) {
    callbacks_[messageId] = std::move(callback);
}

void QVPacketProcessor::UnRegisterCommand(int messageId) {
    callbacks_.erase(messageId);
}

void QVPacketProcessor::RegisterOthers(ReplyHandler callback) {
    others_ = std::move(callback);
}

void QVPacketProcessor::deliver(const Reply& reply) {
    auto found = callbacks_.find(reply.id);
    const ReplyHandler callback = found == callbacks_.end() ? others_ : found->second;  // a copy, which it may replace
    if (callback) callback(reply);
}

QVSession::QVSession(std::string ip, int port, TransportMaker connect)
    : id_(getNextID()), ip_(std::move(ip)), port_(port), makeTransport_(std::move(connect)) {}

void QVSession::Send(int messageId, const std::string& text, bool waits) {
    if (!IsConnect()) return;
    if (text.size() > wire::kLongestText) {
        echoError("{} is too long to be sent", messageName(messageId));
        return;
    }
    if (waits) {
        awaited_.push_back({messageId + 1, timing::now() + kReplyTimeout});
        lastAwaiting_ = {messageId, text};
    }
    transmit(messageId, text);
}

void QVSession::ReSendLastMsg() {
    const auto [messageId, text] = lastAwaiting_;
    if (messageId) Send(messageId, text, true);
}

bool QVSession::Reconnect() {
    if (state_ == State::Idle) connect();
    return IsConnect();
}

void QVSession::connect() {
    ++attempt_;
    state_ = State::Connecting;
    connectUntil_ = timing::now() + kConnectTimeout;
    transport_ = makeTransport_(ip_, port_);
}

void QVSession::HangUp() {
    if (state_ == State::Stopped) return;
    ++attempt_;
    state_ = State::Idle;
    transport_.reset();
    awaited_.clear();
}

void QVSession::stop() {
    HangUp();
    state_ = State::Stopped;
}

void QVSession::update() {
    if (!transport_) return;
    const int attempt = attempt_;
    for (Transport::Event& event : transport_->collect()) {
        if (attempt != attempt_) return;  // a callback has hung up, or connected anew
        take(event);
    }
    if (transport_) checkTimes();
}

void QVSession::take(Transport::Event& event) {
    switch (event.kind) {
        case Transport::Event::Kind::Connected:
            state_ = State::Connected;
            heard_ = 0;
            heartbeatAt_ = timing::now() + kHeartbeat;
            silentUntil_ = timing::now() + kLongestSilence;
            return tell(netProtocol::ESMID_ESTABLISH);
        case Transport::Event::Kind::Failed:
            return disconnect(netProtocol::ESMID_ERROR, event.reason);
        case Transport::Event::Kind::Lost:
            return disconnect(netProtocol::ESMID_DISCONNECT, event.reason);
        case Transport::Event::Kind::Message:
            return takeMessage(event);
    }
}

void QVSession::takeMessage(Transport::Event& event) {
    const int id = event.message.id;
    if (id == msgid_P_HEARTBEAT_ACK) return;
    if (!isMessage(id)) return echoInfo("no message has the number {}", id);
    auto awaited = std::ranges::find(awaited_, id, &Awaited::replyId);
    if (awaited != awaited_.end()) awaited_.erase(awaited);

    Value data = event.data.value_or(Value());
    if (!data.isObject() || (isReply(id) && !data["ErrCode"].isNumber())) {
        echoError("a broken {}", messageName(id));
        if (!isReply(id)) return;
        data = {{"ErrCode", errcode::server_data_err}};
    }
    bool handled = false;
    stage::guard([&] {
        processor_.deliver({id_, event.message.serial, id, std::move(event.message.text), std::move(data)});
        handled = true;
    });
    if (!handled) tell(netProtocol::ESMID_LOGICEXEERR, {}, {{"MsgID", id}});
}

void QVSession::checkTimes() {
    const double now = timing::now();
    if (state_ == State::Connecting && now >= connectUntil_)
        return disconnect(netProtocol::ESMID_CONNTIMEOUT, "no answer");
    if (state_ != State::Connected) return;
    keepAlive();
    const auto late = std::erase_if(awaited_, [&](const Awaited& one) {
        if (now < one.until) return false;
        echoInfo("{} didn't come", messageName(one.replyId));
        return true;
    });
    if (late > 0) tell(netProtocol::ESMID_SNDTIMEOUT);
}

void QVSession::keepAlive() {
    const double now = timing::now();
    if (heard_ != transport_->heard()) {
        heard_ = transport_->heard();
        silentUntil_ = now + kLongestSilence;
    }
    if (now >= heartbeatAt_) {
        // When the machine has slept, the server gets time to answer before it counts as silent.
        if (now >= heartbeatAt_ + kHeartbeat) silentUntil_ = now + kReplyTimeout;
        heartbeatAt_ = now + kHeartbeat;
        transmit(msgid_P_HEARTBEAT_REQ, "{}");
    }
    if (now >= silentUntil_) disconnect(netProtocol::ESMID_DISCONNECT, "the server fell silent");
}

void QVSession::transmit(int messageId, const std::string& text) {
    transport_->send(wire::pack(messageId, ++serial_, text));
}

void QVSession::disconnect(int event, const std::string& reason) {
    echoInfo("no connection to the game server: {}", reason);
    HangUp();
    tell(event, reason);
}

void QVSession::tell(int event, std::string text, Value data) {
    stage::guard([&] { processor_.deliver({id_, 0, event, std::move(text), std::move(data)}); });
}

CQVNetModule& CQVNetModule::Instance() {
    static CQVNetModule one;
    return one;
}

std::shared_ptr<QVSession> CQVNetModule::AddTcpConnecter(const std::string& ip, int port) {
    if (ip.empty() || port <= 0 || port > 65535) return nullptr;
    return std::make_shared<QVSession>(ip, port, makeTransport_);
}

void CQVNetModule::StartSession(const std::shared_ptr<QVSession>& session) {
    if (!session || session->state_ != QVSession::State::Idle) return;
    sessions_.push_back(session);
    session->connect();
}

void CQVNetModule::StopSession(const std::shared_ptr<QVSession>& session) {
    if (!session) return;
    session->stop();
    std::erase(sessions_, session);
}

void CQVNetModule::update() {
    for (const std::shared_ptr<QVSession>& session : std::vector(sessions_)) session->update();
}
