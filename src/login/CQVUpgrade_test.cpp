#include "login/CQVUpgrade.h"

#include "login/qvAppVersion.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace {

/// Offers version 1.0.0.318 to a player who has 1.0.0.317.
class CQVUpgradeTest : public testing::Test {
protected:
    CQVUpgradeTest() {
        offer({"res/texts/new.json", "res/db/table"});
        files::write(data_ + "res/version_up", "VERSION_UP = \"1.0.0.317\"");
        files::write(data_ + "res/db/table", "old");
        files::write(data_ + "res/db/other", "stays");
        qvAppVersion::checkVersion();
        http::answerInside([this](const std::string& url, const http::Form&) {
            const std::string path = url.substr(url.find("/UserCenter"));
            if (path.ends_with(breaks_)) return broken_;
            const localworld::HttpReply reply = play_.servers.center.answer({"GET", path, {}});
            return http::Reply{0, reply.status, reply.body};
        });
    }

    void offer(const std::vector<std::string>& paths) {
        for (const std::string& path : paths) files::write(offered_ + path, "new");
        play_.servers.center.update = {"1.0.0.318", offered_, {}, true};
    }
    CQVUpgrade::State upgrade(const std::string& version = "1.0.0.318") {
        CQVUpgrade::Instance().Upgrade("http://center/UserCenter/upload/ios", "1.0.0.317", version);
        hand::waitFor([] { return CQVUpgrade::Instance().GetDownLoadState() != CQVUpgrade::Running; });
        return CQVUpgrade::Instance().GetDownLoadState();
    }
    std::string read(const std::string& path) { return files::read(data_ + path).value_or("nothing"); }

    Playground play_;
    const std::string data_ = files::writableFolder(), offered_ = data_ + "offered/";
    std::string breaks_ = "nothing";
    http::Reply broken_;
};

}  // namespace

TEST_F(CQVUpgradeTest, AVersionComesWholeOrNotAtAll) {
    const struct {
        const char* breaks;
        http::Reply reply;
        CQVUpgrade::State state;
    } failures[] = {{"db/table", {7, 0, ""}, CQVUpgrade::EDLS_NetAbnormal},
                    {"db/table", {0, 200, "odd"}, CQVUpgrade::EDLS_NetAbnormal},
                    {"files.json", {28, 0, ""}, CQVUpgrade::EDLS_NetAbnormal},
                    {"files.json", {0, 200, std::string(5'000'000, ' ')}, CQVUpgrade::EDLS_NetAbnormal},
                    {"files.json", {0, 200, "{}"}, CQVUpgrade::EDLS_UrlAddrAbnormal}};
    for (const auto& one : failures) {
        breaks_ = one.breaks;
        broken_ = one.reply;
        EXPECT_EQ(upgrade(), one.state) << one.breaks << one.reply.error;
        EXPECT_EQ(read("res/db/table"), "old");
        EXPECT_EQ(read("res/texts/new.json"), "nothing");
        EXPECT_EQ(qvAppVersion::versionIn(read("res/version_up")), "1.0.0.317");
    }
    breaks_ = "nothing";
    EXPECT_EQ(upgrade("1.0.0.999"), CQVUpgrade::EDLS_UrlAddrAbnormal);

    EXPECT_EQ(upgrade(), CQVUpgrade::EDLS_Completed);
    EXPECT_EQ(CQVUpgrade::Instance().GetCompleteDownloadFileNum(), 2);
    EXPECT_EQ(CQVUpgrade::Instance().GetCurDownloadFileTotalSize(), 6);
    EXPECT_EQ(read("res/db/table"), "new");
    EXPECT_EQ(read("res/texts/new.json"), "new");
    EXPECT_EQ(read("res/db/other"), "stays");
    EXPECT_EQ(read("res/version_up"), "VERSION_UP = \"1.0.0.318\"");
    EXPECT_FALSE(std::filesystem::exists(data_ + "update"));
}

TEST_F(CQVUpgradeTest, LeftoversOfAnOlderPackageStayUnused) {
    files::write(data_ + "res/version_up", "VERSION_UP = \"1.0.0.316\"");  // as when old files couldn't be deleted
    EXPECT_EQ(upgrade(), CQVUpgrade::EDLS_Completed);
    EXPECT_EQ(read("res/db/table"), "new");
    EXPECT_EQ(read("res/db/other"), "nothing");
}

TEST_F(CQVUpgradeTest, AKillWhileTheFilesChangePlacesLosesNothing) {
    std::filesystem::create_directories(data_ + "update");
    std::filesystem::rename(data_ + "res", data_ + "update/old");
    files::write(data_ + "update/res/db/table", "new");
    play_.start();
    EXPECT_EQ(qvAppVersion::VERSION_UP(), "1.0.0.317");
    EXPECT_EQ(read("res/db/table"), "old");
    EXPECT_FALSE(std::filesystem::exists(data_ + "update"));
}

TEST_F(CQVUpgradeTest, AListThatNoVersionHasIsRefusedWhole) {
    const struct {
        std::string path;
        double size;
    } cases[] = {{"preferences.json", 3},
                 {"res/../key", 3},
                 {"../key", 3},
                 {"/tmp/key", 3},
                 {"res/x/./../../key", 3},
                 {"res/key", 1e12},
                 {"res/key", -3},
                 {std::string("res/texts/x\0/../../../key", 25), 3}};
    for (const auto& [path, size] : cases) {
        const Value good = Value::object({{"path", "res/good"}, {"size", 3}});
        const Value list = Value::list({good, Value::object({{"path", path}, {"size", size}})});
        int fetched = 0;
        http::answerInside([&](const std::string& url, const http::Form&) {
            if (url.ends_with("files.json")) return http::Reply{0, 200, list.json()};
            ++fetched;
            return http::Reply{0, 200, "bad"};
        });
        EXPECT_EQ(upgrade(), CQVUpgrade::EDLS_UrlAddrAbnormal) << path;
        EXPECT_EQ(fetched, 0) << path;
    }
    EXPECT_EQ(upgrade("../../x"), CQVUpgrade::EDLS_UrlAddrAbnormal);
}
