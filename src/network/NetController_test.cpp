#include "network/NetController.h"

#include "base/Clock.h"
#include "base/Files.h"
#include "config/GlobalConfig.h"
#include "dialogs/UISystemTips.h"
#include "engine/Hand.h"
#include "engine/Stage.h"
#include "engine/Timers.h"
#include "framework/SceneM.h"
#include "localworld/GameServer.h"
#include "messages/MsgID.h"
#include "network/CQVNetModule.h"
#include "network/UIModalLayer.h"

#include <gtest/gtest.h>

namespace {

using Requests = std::vector<int>;

constexpr const char* kWaiting = "UIModalLayer";
constexpr const char* kDialog = "SystemDlg";

/// Lets time pass in large steps, which is faster than `hand::wait`.
void pass(double seconds) {
    for (; seconds > 0; seconds -= 0.2) stage::frame(0.2);
}

bool shows(const char* layer) {
    Node* found = hand::see(layer);
    return found && found->shown();
}

/// An attempt to connect to an address where no server is.
class NobodyThere : public Transport {
public:
    void send(std::string) override {}
    std::vector<Event> collect() override {
        if (std::exchange(told_, true)) return {};
        return {{Event::Kind::Failed, "nobody there", {}, {}}};
    }
    std::uint64_t heard() const override { return 0; }

private:
    bool told_ = false;
};

/// Answers every request with the same text.
class Answering : public wire::Server {
public:
    explicit Answering(std::string text) : answer(std::move(text)) {}
    void connected(int, Line line) override { line_ = std::move(line); }
    void disconnected(int) override {}
    void received(int, std::string_view bytes) override {
        std::vector<wire::Message> requests;
        reader_.read(bytes, requests);
        for (const wire::Message& request : requests)
            if (!answer.empty()) line_.send(wire::pack(request.id + 1, 1, answer));
    }

    std::string answer;

private:
    Line line_;
    wire::Reader reader_;
};

/// A client that has entered the game of the local world, as far as the connection can tell.
class Connection : public testing::Test {
protected:
    Connection() {
        files::setSearchFolders({".", "build/painted"});
        config::LANGUAGE = "EN";
        hand::begin();
        account_ = *world_.accounts.create("liora", "secret");
        signOnId_ = world_.accounts.signOn(account_);
        server_.watch = [this](int id, const Value& request) {
            asked_.push_back(id);
            last_ = request;
            waited_ = shows(kWaiting);
        };
        CQVNetModule::Instance().setTransport([this](const std::string& ip, int port) -> std::unique_ptr<Transport> {
            if (!reachable_) return std::make_unique<NobodyThere>();
            return connectInside(answering_ ? static_cast<wire::Server&>(*answering_) : server_)(ip, port);
        });
        NetController::above() = {};
        NetController::above().signOnId = [this] { return signOnId_; };
        NetController::above().canResume = [this] { return entered_; };
        NetController::above().isStateLoaded = [this] { return entered_ && !inStory_; };
        NetController::above().logOut = [this] { loggedOut_ = true; };
        NetController::above().isLogout = [this] { return loggedOut_; };
        NetController::above().exit = [this] { exited_ = true; };
        NetController::above().toRegisterTimeout = [this] { ++loginsEnded_; };
        UIModalLayer::init();
        UISystemTips::init();
        NetController::init();
    }
    ~Connection() override {
        NetController::disconnectServer();
        stage::close();
        CQVNetModule::Instance().setTransport(connectTcp);
        timing::follow();
    }

    void connect() {
        NetController::connectServer("here", 1);
        hand::wait(0.1);
    }
    void enter() {
        connect();
        NetController::on(owner_, msgid_P_ENTERGS_ACK, [this](const Reply& reply) {
            config::PLAYERID = reply["PlayerID"].text();
            entered_ = reply.ok();
        });
        NetController::sendMsg(msgid_P_ENTERGS_REQ,
                               Value::object({{"UserID", account_}, {"SID", signOnId_}, {"PlayerID", 0}}));
        hand::wait(0.1);
        ASSERT_TRUE(entered_);
        asked_.clear();
    }

    localworld::World world_;
    localworld::GameServer server_{world_};
    std::unique_ptr<Answering> answering_;
    int account_ = 0;
    std::string signOnId_;
    Requests asked_;
    Value last_;
    bool waited_ = false;  // when the last request came
    bool reachable_ = true, entered_ = false, inStory_ = false, loggedOut_ = false, exited_ = false;
    int loginsEnded_ = 0;
    Owner owner_;
};

}  // namespace

TEST_F(Connection, ADropIsMendedSilentlyAndOnlyAPanelIsAskedForAgain) {
    enter();
    NetController::on(owner_, msgid_P_OPENRACE_ACK, [](const Reply&) {});
    NetController::on(owner_, msgid_P_CHALLENGE_ACK, [](const Reply&) {});
    const struct {
        int request;
        Requests after;
    } cases[] = {{msgid_P_OPENRACE_REQ, {msgid_P_RECONNECT_REQ, msgid_P_LOAD_REQ, msgid_P_OPENRACE_REQ}},
                 {msgid_P_CHALLENGE_REQ, {msgid_P_RECONNECT_REQ, msgid_P_LOAD_REQ}}};
    for (const auto& one : cases) {
        NetController::sendMsg(one.request, Value::object({{"Ext", 7}}));
        hand::wait(0.1);
        asked_.clear();
        server_.cutAll();
        hand::wait(0.1);
        EXPECT_EQ(asked_, one.after);
        EXPECT_EQ(last_["Ext"].integer(), one.request == msgid_P_OPENRACE_REQ ? 7 : 0);
        EXPECT_EQ(waited_, one.request == msgid_P_OPENRACE_REQ);
        EXPECT_FALSE(shows(kDialog));
        EXPECT_FALSE(shows(kWaiting));
    }
}

TEST_F(Connection, WithoutAServerThePlayerIsAskedUntilItIsBack) {
    enter();
    reachable_ = false;
    server_.cutAll();
    for (int attempt = 0; attempt < 3; ++attempt) {
        ASSERT_TRUE(hand::waitFor([] { return shows(kDialog) && !shows(kWaiting); }));
        EXPECT_TRUE(hand::reads("Reconnect?"));
        if (attempt == 2) reachable_ = true;
        EXPECT_TRUE(hand::tap("SystemDlg/OkBtn"));
        timers::setTimeScale(3.5);  // as in a fight, which goes on meanwhile
        hand::wait(0.8);
        EXPECT_FALSE(shows(kDialog)) << "the attempt needs its time";
    }
    pass(2);
    EXPECT_FALSE(shows(kDialog));
    EXPECT_FALSE(shows(kWaiting));
    EXPECT_EQ(asked_, (Requests{msgid_P_RECONNECT_REQ, msgid_P_LOAD_REQ}));

    reachable_ = false;
    server_.cutAll();
    ASSERT_TRUE(hand::waitFor([] { return shows(kDialog) && !shows(kWaiting); }));
    EXPECT_TRUE(hand::tap("SystemDlg/CancelBtn"));
    EXPECT_TRUE(exited_);
}

TEST_F(Connection, OnlyAServerThatSaysYesTakesThePlayerBack) {
    enter();
    for (const char* answer : {"{\"ErrCode\":2}", "{\"ErrCode\"", ""}) {
        answering_ = std::make_unique<Answering>(answer);
        asked_.clear();
        server_.cutAll();
        pass(16);
        EXPECT_TRUE(hand::reads("Reconnect?")) << answer;
        EXPECT_FALSE(NetController::isConnect()) << answer;
        answering_ = nullptr;
        EXPECT_TRUE(hand::tap("SystemDlg/OkBtn"));
        pass(2);
        EXPECT_EQ(asked_, (Requests{msgid_P_RECONNECT_REQ, msgid_P_LOAD_REQ})) << answer;
        EXPECT_FALSE(shows(kDialog)) << answer;
    }
}

TEST_F(Connection, ADropDuringTheOpeningStoryIsMendedToo) {
    enter();
    inStory_ = true;
    server_.cutAll();
    pass(1);
    EXPECT_EQ(asked_, Requests{msgid_P_RECONNECT_REQ}) << "there is no state yet that could be out of date";
    EXPECT_TRUE(NetController::isConnect());
    EXPECT_FALSE(shows(kDialog));
}

TEST_F(Connection, WhoIsForgottenLogsInAgain) {
    enter();
    signOnId_ = "forgotten";
    server_.cutAll();
    hand::wait(0.2);
    EXPECT_EQ(asked_, Requests{msgid_P_RECONNECT_REQ});
    EXPECT_TRUE(hand::reads("You've been logged out"));
    EXPECT_FALSE(loggedOut_);
    EXPECT_TRUE(hand::tap("SystemDlg/OkBtn"));
    EXPECT_TRUE(loggedOut_);
    server_.cutAll();
    hand::wait(0.5);
    EXPECT_FALSE(shows(kDialog)) << "a player who left needs no connection";
}

TEST_F(Connection, AQuickLogOutEndsTheAttemptToReconnect) {
    enter();
    reachable_ = false;
    server_.cutAll();
    ASSERT_TRUE(hand::waitFor([] { return shows(kDialog) && !shows(kWaiting); }));
    reachable_ = true;
    signOnId_ = "forgotten";
    NetController::above().logOut = NetController::disconnectServer;
    EXPECT_TRUE(hand::tap("SystemDlg/OkBtn"));
    ASSERT_TRUE(hand::waitFor([] { return hand::reads("You've been logged out"); }, 0.5));
    EXPECT_TRUE(hand::tap("SystemDlg/OkBtn"));
    pass(2);
    EXPECT_FALSE(shows(kDialog)) << "there is nothing to reconnect to";
}

TEST_F(Connection, ASecondLogInElsewhereEndsTheGame) {
    enter();
    NetController::registerMsg(owner_, {{msgid_P_KICKOUT_NTF, [](const Reply&) {}}});
    localworld::GameServer& server = server_;
    server.connected(-1, {[](const std::string&) {}, [] {}});
    server.received(
        -1,
        wire::pack(msgid_P_ENTERGS_REQ, 1,
                   Value::object({{"UserID", account_}, {"SID", signOnId_}, {"PlayerID", config::PLAYERID}}).json()));
    hand::wait(0.5);
    const Requests before = asked_;
    EXPECT_TRUE(hand::reads("You logged in elsewhere"));
    UISystemTips::ChangeDlgState(false);
    NetController::sendMsg(msgid_P_LOAD_REQ);
    UISystemTips::SystemDlg("communication");
    pass(2);
    EXPECT_TRUE(hand::reads("You logged in elsewhere")) << "it goes by its own button alone";
    EXPECT_EQ(asked_, before);
    EXPECT_TRUE(hand::tap("SystemDlg/OkBtn"));
    EXPECT_TRUE(exited_);
}

TEST_F(Connection, AFirstConnectThatFailsEndsTheLogIn) {
    reachable_ = false;
    bool again = false;
    NetController::above().logInAgain = [&] { again = true; };
    SceneM::createNetLayer();
    NetController::connectServer("here", 1);
    ASSERT_TRUE(hand::waitFor([] { return shows(kDialog); }));
    EXPECT_EQ(loginsEnded_, 1);
    EXPECT_FALSE(hand::reads("Connecting"));
    EXPECT_TRUE(hand::tap("SystemDlg/OkBtn"));
    EXPECT_TRUE(again);
    reachable_ = true;
    enter();
}

TEST_F(Connection, ASilentServerIsToldAndALateReplyTakesTheDialogAway) {
    enter();
    int answered = 0;
    NetController::on(owner_, msgid_P_LOAD_ACK, [&](const Reply&) { ++answered; });
    server_.faults.delay = 18;
    NetController::sendMsg(msgid_P_LOAD_REQ);
    pass(1);
    EXPECT_TRUE(shows(kWaiting));
    pass(15);
    EXPECT_FALSE(shows(kWaiting));
    EXPECT_TRUE(hand::reads("The server didn't answer"));
    pass(3);
    EXPECT_EQ(answered, 1);
    EXPECT_FALSE(shows(kDialog));
}

TEST_F(Connection, AReplyClosesTheWaitOfItsOwnRequestOnly) {
    enter();
    SceneM::setDispatchEvents(false);
    server_.faults.drop = true;
    NetController::sendMsg(msgid_P_OPENBAG_REQ);
    server_.faults.drop = false;
    NetController::on(owner_, msgid_P_OPTASK_ACK, [](const Reply&) {});
    NetController::sendMsg(msgid_P_OPTASK_REQ);
    pass(1);
    EXPECT_TRUE(shows(kWaiting));
    UIModalLayer::ChangeState(false, 9921 + 1);
    EXPECT_TRUE(shows(kWaiting));
    UIModalLayer::ChangeState(false, msgid_P_OPENBAG_ACK);
    EXPECT_FALSE(shows(kWaiting));

    NetController::sendMsg(msgid_P_OPENBAG_REQ);
    EXPECT_TRUE(shows(kWaiting));
    NetController::disconnectServer();
    EXPECT_FALSE(shows(kWaiting)) << "the player left";

    UIModalLayer::ChangeState(true, 9921);
    pass(21);
    EXPECT_FALSE(shows(kWaiting)) << "nobody closed it";
    EXPECT_TRUE(touches::enabled()) << "they were off until the reply";
}

TEST_F(Connection, AnAnswerThatNobodyHandlesClosesTheWait) {
    enter();
    NetController::sendMsg(msgid_P_OPENBAG_REQ);
    EXPECT_TRUE(shows(kWaiting));
    hand::wait(0.1);
    EXPECT_FALSE(shows(kWaiting));
}

TEST_F(Connection, AFingerThatWasDownBeforeTheWaitDoesNothingAfterIt) {
    enter();
    int taps = 0;
    Node& back = stage::overlay().add<Node>();
    back.setSize(100, 100);
    back.onTap(owner_, [&] { ++taps; });
    touches::begin({10, 10});
    NetController::sendMsg(msgid_P_OPENBAG_REQ);
    touches::end({10, 10});
    EXPECT_EQ(taps, 0);
    hand::wait(0.5);
    hand::tap(Vec2{10, 10});
    EXPECT_EQ(taps, 1);
}

TEST_F(Connection, WhoWaitsForOneAnswerStopsAtARefusal) {
    struct Screen : Behavior {};
    Owner manager;
    NetController::registerMsg(manager, {{msgid_P_OPENRACE_ACK, NetController::tell}});
    answering_ = std::make_unique<Answering>("");
    connect();
    Screen& screen = *addComponent<Screen>(stage::overlay());
    const auto ask = [this](const char* answer) {
        answering_->answer = answer;
        NetController::sendMsg(msgid_P_OPENRACE_REQ);
        hand::wait(0.1);
    };
    int opened = 0;
    screen.once(msgid_P_OPENRACE_ACK, [&] { ++opened; });
    ask(R"({"ErrCode":34})");
    ask(R"({"ErrCode":0})");
    EXPECT_EQ(opened, 0);
    screen.once(msgid_P_OPENRACE_ACK, [&] { ++opened; });
    ask(R"({"ErrCode":0})");
    ask(R"({"ErrCode":0})");
    EXPECT_EQ(opened, 1);
    screen.remove();
}

TEST_F(Connection, OneHandlerHearsAMessageAndGivesItBack) {
    std::string heard;
    auto handler = [&](const char* who) { return [&heard, who](const Reply&) { heard += who; }; };
    auto ask = [] {
        NetController::sendMsg(msgid_P_OPTASK_REQ);
        hand::wait(0.1);
    };
    Owner first, second, screen;
    NetController::on(screen, msgid_P_OPTASK_ACK, handler("screen "));
    NetController::registerMsg(first, {{msgid_P_OPTASK_ACK, handler("first ")}});
    NetController::registerMsg(second, {{msgid_P_OPTASK_ACK, handler("second ")}});
    answering_ = std::make_unique<Answering>(R"({"ErrCode":0})");
    connect();
    ask();
    screen.endAll();
    connect();
    ask();
    first.endAll();
    ask();
    second.endAll();
    ask();
    EXPECT_EQ(heard, "screen first second ");
}

TEST_F(Connection, ARefusalNeverLooksLikeASuccess) {
    enter();
    std::string heard;
    Owner manager;
    NetController::registerMsg(manager,
                               {{msgid_P_OPENBAG_ACK, [&](const Reply&) { heard += "opened "; }},
                                {msgid_P_SELLITEM_ACK, [&](const Reply&) { heard += "sold "; },
                                 [&](const Reply& reply) { heard += std::to_string(reply.errCode()) + " "; }}});
    answering_ = std::make_unique<Answering>("");
    connect();
    for (const char* answer : {R"({"ErrCode":34})", R"({"ItemNum":3})", R"({"ErrCode":0})"}) {
        answering_->answer = answer;
        NetController::sendMsg(msgid_P_OPENBAG_REQ);
        NetController::sendMsg(msgid_P_SELLITEM_REQ);
        hand::wait(0.1);
        EXPECT_FALSE(shows(kWaiting));
    }
    EXPECT_EQ(heard, "34 5 opened sold ");
    EXPECT_TRUE(hand::reads("bag is full"));

    int shown = 0;
    NetController::above().showRefusal = [&](int errorCode) { shown = errorCode; };
    answering_->answer = R"({"ErrCode":41})";
    NetController::sendMsg(msgid_P_OPENBAG_REQ);
    hand::wait(0.1);
    EXPECT_EQ(shown, 41);
}

TEST_F(Connection, BackFromTheBackgroundTheStateIsAskedForOnce) {
    enter();
    stage::setInBackground(true);
    hand::wait(0.1);
    stage::setInBackground(false);
    hand::wait(0.1);
    EXPECT_EQ(asked_, Requests{msgid_P_LOAD_REQ});
    EXPECT_EQ(last_["LoadType"].integer(), 2);
    EXPECT_FALSE(shows(kWaiting));
}

TEST_F(Connection, RequestsAndLogInsCanBeRepeated) {
    enter();
    NetController::on(owner_, msgid_P_OPENRACE_ACK, [](const Reply&) {});
    NetController::sendMsg(msgid_P_OPENRACE_REQ, Value::object({{"Ext", 7}}));
    NetController::sendMsg(msgid_P_LOAD_REQ, Value::object({{"LoadType", 2}}), false);
    hand::wait(0.1);
    asked_.clear();
    NetController::sendLastMsg();
    hand::wait(0.1);
    EXPECT_EQ(asked_, Requests{msgid_P_OPENRACE_REQ}) << "nobody had waited for the other";
    EXPECT_EQ(last_["Ext"].integer(), 7);

    entered_ = false;
    NetController::above().entry = [this] { return Value::object({{"UserID", account_}, {"SID", signOnId_}}); };
    NetController::login();
    hand::wait(0.1);
    EXPECT_TRUE(entered_);
    EXPECT_EQ(last_["PlayerID"].text(), config::PLAYERID);

    int logIns = 0;
    NetController::above().logInAgain = [&] { ++logIns; };
    NetController::ReconnectServer();
    NetController::ReconnectServer();
    EXPECT_EQ(logIns, 1);
}

TEST_F(Connection, ALockedGameTakesNoTouches) {
    int taps = 0;
    Node& button = stage::overlay().add<Node>();
    button.setSize(100, 100);
    button.onTap(owner_, [&] { ++taps; });
    UIModalLayer::Lock();
    hand::tap(Vec2{10, 10});
    EXPECT_EQ(taps, 0);
    UIModalLayer::Unlock();
    hand::wait(0.5);
    hand::tap(Vec2{10, 10});
    EXPECT_EQ(taps, 1);
}

TEST_F(Connection, ADialogAskedForByAnAnswerStays) {
    std::string heard;
    auto answer = [&](const char* who) {
        return [&heard, who](bool ok) { heard += who + std::string(ok ? " yes " : " no "); };
    };
    UISystemTips::SystemDlg("Replaced", answer("replaced"));
    const UISystemTips::Dialog question{.buttons = UISystemTips::OkCancel};
    const auto askMore = [&](bool) { UISystemTips::SystemDlg("Second", answer("second"), question); };
    UISystemTips::SystemDlg("First", askMore, question);
    EXPECT_TRUE(hand::tap("SystemDlg/OkBtn"));
    EXPECT_TRUE(hand::reads("Second"));
    const Node& ok = *hand::see("SystemDlg/OkBtn");
    hand::tap(ok.worldCenter());
    EXPECT_EQ(heard, "") << "who taps twice at once hasn't read the second question";
    EXPECT_TRUE(hand::tap("SystemDlg/CancelBtn"));
    EXPECT_FALSE(shows(kDialog));
    UISystemTips::ChangeDlgState(true);
    EXPECT_TRUE(hand::tap("SystemDlg/OkBtn"));
    EXPECT_EQ(heard, "second no second yes ");
}

TEST_F(Connection, TipsMakeRoomAndLeave) {
    for (const char* text : {"one", "two", "three", "four"}) UISystemTips::SystemTips(text);
    hand::wait(0.5);
    Node* region = hand::see("panelTipsBox");
    ASSERT_TRUE(region);
    ASSERT_EQ(region->children().size(), 4u);
    EXPECT_FLOAT_EQ(region->children()[3]->position().y, 50);
    EXPECT_FLOAT_EQ(region->children()[1]->position().y, 150);
    EXPECT_GT(region->children()[0]->position().y, 165);
    pass(4);
    EXPECT_TRUE(region->children().empty());
    UISystemTips::SystemTips(99999);
    EXPECT_TRUE(hand::reads("99999"));
}
