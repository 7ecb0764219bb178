#include "base/Clock.h"
#include "base/Files.h"
#include "catalogue/ItemM.h"
#include "config/GlobalConfig.h"
#include "dialogs/UISystemTips.h"
#include "engine/Hand.h"
#include "engine/Stage.h"
#include "messages/MsgID.h"
#include "network/CQVNetModule.h"
#include "network/NetController.h"
#include "network/UIModalLayer.h"

#include <gtest/gtest.h>

namespace {

/// A game server that answers when the test wants.
class Server : public wire::Server {
public:
    void connected(int, Line line) override { line_ = std::move(line); }
    void disconnected(int) override {}
    void received(int, std::string_view bytes) override {
        std::vector<wire::Message> messages;
        reader_.read(bytes, messages);
        for (const wire::Message& message : messages) requests += message.id == msgid_P_EQUIP_INSTANCE_REQ;
    }
    void answer(const char* reply) {
        line_.send(wire::pack(msgid_P_EQUIP_INSTANCE_ACK, 1, reply));
        hand::wait(0.1);
    }
    void hangUp() {
        line_.hangUp();
        reader_ = {};
    }

    int requests = 0;

private:
    Line line_;
    wire::Reader reader_;
};

constexpr const char* kBakery = R"({"ErrCode": 0, "InstanceNum": 9, "EquipInstanceLst": [
    {"InstanceID": 1, "OpenFlag": 2, "CanChalNum": 4}, {"InstanceID": 99999, "OpenFlag": 1, "CanChalNum": 1}]})";
constexpr const char* kMill = R"({"ErrCode": 0, "InstanceNum": 1, "EquipInstanceLst": [
    {"InstanceID": 2, "OpenFlag": 1, "CanChalNum": 10}]})";

constexpr int kOnlyInStages = 21401;

class ItemSources : public testing::Test {
protected:
    ItemSources() {
        files::setSearchFolders({".", "build/painted"});
        config::LANGUAGE = "EN";
        hand::begin();
        CQVNetModule::Instance().setTransport(connectInside(server_));
        NetController::above() = {};
        UIModalLayer::init();
        UISystemTips::init();
        NetController::init();
        connect();
    }
    ~ItemSources() override {
        NetController::disconnectServer();
        stage::close();
        CQVNetModule::Instance().setTransport(connectTcp);
        timing::follow();
        config::LANGUAGE = "CN";
    }

    static void connect() {
        NetController::connectServer("here", 1);
        hand::wait(0.1);
    }

    /// Each source as "Bakery Lane 4/10", or its words.
    static void ask(Owner& window, int id, std::string& shown) {
        ItemM::getItemOutputSource(window, id, ItemM::Item, [&shown](const std::vector<ItemM::ItemSource>& found) {
            for (const ItemM::ItemSource& one : found)
                shown += one.path.empty()
                             ? fmt::format("[{} {}/{}]", one.db["Name_EN"].text(), one.nCurNum, one.nToaNum)
                             : "[" + one.path + "]";
        });
        hand::wait(0.1);
    }

    Server server_;
    Owner window_;
    std::string shown_;
};

}  // namespace

TEST_F(ItemSources, AreStrongholdsAndThenAPlaceInWords) {
    ask(window_, 901, shown_);
    server_.answer(kBakery);
    EXPECT_EQ(shown_, "[Bakery Lane 4/10][The task reward for Normal stage 1-2]");

    shown_.clear();
    ask(window_, 901, shown_);
    server_.answer(R"({"ErrCode": 9})");
    EXPECT_EQ(shown_, "[The task reward for Normal stage 1-2]");
}

TEST_F(ItemSources, GoToTheWindowThatAskedLast) {
    std::string first, gone;
    ask(window_, 1302, first);
    {
        Owner closing;
        ask(closing, 1302, gone);
    }
    ask(window_, kOnlyInStages, shown_);
    EXPECT_EQ(server_.requests, 3);
    server_.answer(kBakery);
    server_.answer(kBakery);
    EXPECT_EQ(shown_, "");
    server_.answer(kMill);
    EXPECT_EQ(shown_, "[Old Mill Ford 10/10]");
    EXPECT_EQ(first + gone, "");

    // An answer that was lost with its connection isn't waited for.
    shown_.clear();
    ask(window_, 1302, first);
    server_.hangUp();
    hand::wait(0.1);
    connect();
    ask(window_, kOnlyInStages, shown_);
    server_.answer(kBakery);
    EXPECT_EQ(shown_, "[Bakery Lane 4/10]");
}
