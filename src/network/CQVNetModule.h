#pragma once

#include "framework/Reply.h"
#include "network/Transport.h"

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

/// What a connection tells besides messages, under numbers that no message has.
namespace netProtocol {
inline constexpr int ESMID_DISCONNECT = 1;   // lost, and nobody had asked for that
inline constexpr int ESMID_SNDTIMEOUT = 2;   // a message that waits for its reply waited in vain
inline constexpr int ESMID_ESTABLISH = 3;    // connected, the first time or again
inline constexpr int ESMID_ERROR = 4;        // couldn't connect
inline constexpr int ESMID_CONNTIMEOUT = 5;  // nobody answered the attempt to connect
inline constexpr int ESMID_LOGICEXEERR = 7;  // a message was broken, or its handler failed; `MsgID` names it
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

/// A connection to one game server, which can be taken up again after it was lost. Time-outs count on the client's
/// clock.
class QVSession {
public:
    QVSession(std::string ip, int port, TransportMaker connect);

    QVPacketProcessor& GetQVPacketProcessor() { return processor_; }
    bool IsConnect() const { return state_ == State::Connected; }
    /// Nothing happens without a connection. With `waits`, a reply that doesn't come is told as a time-out.
    void Send(int messageId, const std::string& text, bool waits);
    /// The last message that waited for a reply goes out once more.
    void ReSendLastMsg();
    /// Whether a lost connection may be taken up again.
    void SetNeedReconnect(bool allowed) { reconnects_ = allowed; }
    bool GetNeedReconnect() const { return reconnects_; }
    /// True when it is connected already; else it begins to connect, and tells how that ends.
    bool Reconnect();
    /// Tells nothing. It can be connected again.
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

/// The connections to game servers. Everything is told on the main thread, during `update`.
class CQVNetModule {
public:
    static CQVNetModule& Instance();

    std::shared_ptr<QVSession> AddTcpConnecter(const std::string& ip, int port);
    void StartSession(const std::shared_ptr<QVSession>& session);
    /// It tells nothing any more, not even that it closed.
    void StopSession(const std::shared_ptr<QVSession>& session);

    /// Once a frame.
    void update();
    /// Another way to reach servers than TCP, for sessions made from now on.
    void setTransport(TransportMaker maker) { makeTransport_ = std::move(maker); }

private:
    std::vector<std::shared_ptr<QVSession>> sessions_;
    TransportMaker makeTransport_ = connectTcp;
};
