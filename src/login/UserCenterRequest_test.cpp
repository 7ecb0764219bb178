#include "login/UserCenterRequest.h"

#include "base/Clock.h"
#include "base/Files.h"
#include "engine/Http.h"
#include "engine/Stage.h"
#include "localworld/HttpDoor.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <thread>

namespace {

/// Runs a server on this machine that answers with what it was sent.
class NetTest : public testing::Test {
protected:
    NetTest() {
        timing::follow();
        http::answerInside({});
    }
    ~NetTest() override {
        context_.stop();
        serving_.join();
    }

    std::string address(const std::string& path) { return fmt::format("http://127.0.0.1:{}/{}", door_.port(), path); }
    static void waitFor(const bool& done) {
        for (int i = 0; i < 2000 && !done; ++i) {
            stage::frame();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        ASSERT_TRUE(done);
    }

    asio::io_context context_;
    localworld::HttpDoor door_{
        context_,
        [](const localworld::HttpRequest& request) {
            if (request.path == "/missing") return localworld::HttpReply{404, "text/plain", ""};
            if (request.path == "/flood") return localworld::HttpReply{200, "text/plain", std::string(2 << 20, ' ')};
            const auto param = request.form.find("param");
            return localworld::HttpReply{200, "text/plain", param == request.form.end() ? request.path : param->second};
        },
        "127.0.0.1", 0};
    std::thread serving_{[this] { context_.run(); }};
    Owner owner_;
};

}  // namespace

TEST_F(NetTest, WhatIsSentArrives) {
    const std::string odd = "a+b & c=d 50% \"莉奥拉\"\n\\ ;/?#";
    for (const std::string& text : {odd, std::string(), std::string(300000, 'x')}) {
        bool done = false;
        const Value fields = Value::object({{"text", text}, {"number", 12}, {"missing", Value()}});
        UserCenterRequest::send(address("echo"), fields, owner_, [&](const UserCenterRequest::Answer& answer) {
            done = true;
            ASSERT_TRUE(answer.reply);
            EXPECT_EQ((*answer.reply)["text"].text(), text);
            EXPECT_EQ(answer.reply->size(), 2u);
        });
        waitFor(done);
    }
}

TEST_F(NetTest, AFloodIsNoReply) {
    bool done = false;
    http::post(address("flood"), {}, 5, owner_, [&](const http::Reply& reply) {
        done = true;
        EXPECT_EQ(reply.error, 23);
    });
    waitFor(done);
}

TEST(UserCenterRequest, TheLogShowsWhatIsSentButNoSecrets) {
    const Value fields = Value::object({{"uc_userName", "liora"}, {"uc_psw", "secret"}, {"uc_gid", Value()}});
    EXPECT_EQ(UserCenterRequest::forLog(fields), R"({"uc_userName":"liora"})");
}

TEST_F(NetTest, FilesComeWholeOrNotAtAll) {
    const std::string folder = std::filesystem::temp_directory_path() / ("net" + std::to_string(getpid()));
    struct Case {
        const char* path;
        double largest;
        int error;
    } cases[] = {{"some%20file", 10, 0}, {"missing", 10, 22}, {"too%20large", 9, 63}};
    for (const auto& [path, largest, error] : cases) {
        bool done = false;
        const auto expectError = [&done, expected = error](const http::Reply& reply) {
            done = true;
            EXPECT_EQ(reply.error, expected);
        };
        http::download(address(path), folder + "/" + path, owner_, {}, expectError, largest);
        waitFor(done);
    }
    EXPECT_EQ(files::read(folder + "/some%20file"), "/some file");
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder), {}), 1);
    std::filesystem::remove_all(folder);
}
