#pragma once

#include "framework/Reply.h"
#include "network/Transport.h"

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

/// What a session tells besides the server's messages. No message has one of these numbers.
namespace netProtocol {
inline constexpr int ESMID_DISCONNECT = 1;   // the connection was lost
inline constexpr int ESMID_SNDTIMEOUT = 2;   // the reply to a request didn't come in time
inline constexpr int ESMID_ESTABLISH = 3;    // the server is reached, the first time or again
inline constexpr int ESMID_ERROR = 4;        // the server can't be reached
inline constexpr int ESMID_CONNTIMEOUT = 5;  // the server didn't answer the attempt to connect
inline constexpr int ESMID_LOGICEXEERR = 7;  // the handler of a message failed; `MsgID` names the message
}  // namespace netProtocol

/// Hands each message of a session to the one function that asked for its number.
class QVPacketProcessor {
public:
    /// The callback takes the place of an earlier one.
    void RegisterCommand(int messageId, ReplyHandler callback);
    void UnRegisterCommand(int messageId);
    /// The callback hears every message that has none of its own.
    void RegisterOthers(ReplyHandler callback);

private:
    friend class QVSession;
    void deliver(const Reply& reply);

    std::unordered_map<int, ReplyHandler> callbacks_;
    ReplyHandler others_;
};

/// A connection to one game server, which can be taken up again after it was lost. Its time-outs count on the client's
/// clock, which tests turn by hand.
///
/// A reply that can't be read, or that has no error code, is handed on as one that was refused with `server_data_err`.
class QVSession {
public:
    QVSession(std::string ip, int port, TransportMaker connect);

    QVPacketProcessor& GetQVPacketProcessor() { return processor_; }
    bool IsConnect() const { return state_ == State::Connected; }
    /// Sends a message, if there is a connection. With `waits`, a missing reply is told as ESMID_SNDTIMEOUT.
    void Send(int messageId, const std::string& text, bool waits);
    /// The number of the last message. Its reply has the same.
    int lastSerial() const { return serial_; }
    /// Sends the last message that waited for a reply once more.
    void ReSendLastMsg();
    /// Notes whether a lost connection may be taken up again. NetController asks for it before it does so.
    void SetNeedReconnect(bool allowed) { reconnects_ = allowed; }
    bool GetNeedReconnect() const { return reconnects_; }
    /// True when it is connected already. Otherwise it begins to connect, and tells later how that ended.
    bool Reconnect();
    /// Ends the connection without telling of it. `Reconnect` may follow.
    void HangUp();

private:
    friend class CQVNetModule;
    enum class State { Idle, Connecting, Connected, Stopped };
    struct Awaited {
        int replyId;
        double until;
    };

    void connect();
    void stop();
    void update();
    void take(Transport::Event& event);
    void takeMessage(Transport::Event& event);
    void checkTimes();
    void keepAlive();
    void transmit(int messageId, const std::string& text);
    void disconnect(int event, const std::string& reason);
    void tell(int event, std::string text = {}, Value data = {});

    const int id_;
    const std::string ip_;
    const int port_;
    const TransportMaker makeTransport_;
    std::unique_ptr<Transport> transport_;
    QVPacketProcessor processor_;
    State state_ = State::Idle;
    bool reconnects_ = false;
    int serial_ = 0, attempt_ = 0;
    double connectUntil_ = 0, heartbeatAt_ = 0, silentUntil_ = 0;
    std::uint64_t heard_ = 0;
    std::vector<Awaited> awaited_;
    std::pair<int, std::string> lastAwaiting_;  // id and text
};

/// All connections to game servers. Their callbacks run on the main thread, during `update`.
class CQVNetModule {
public:
    static CQVNetModule& Instance();

    /// Gives nothing when this can't be an address.
    std::shared_ptr<QVSession> AddTcpConnecter(const std::string& ip, int port);
    void StartSession(const std::shared_ptr<QVSession>& session);
    /// Ends the connection for good, without telling of it.
    void StopSession(const std::shared_ptr<QVSession>& session);

    /// Called once a frame.
    void update();
    /// Sets how sessions that are made from now on reach their servers. Without this they use TCP.
    void setTransport(TransportMaker maker) { makeTransport_ = std::move(maker); }

private:
    std::vector<std::shared_ptr<QVSession>> sessions_;
    TransportMaker makeTransport_ = connectTcp;
};
