#include "login/CQVUpgrade.h"

#include "localworld/Playground.h"
#include "login/qvAppVersion.h"

#include <gtest/gtest.h>

namespace {

/// A version to download, and what the player has so far.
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
            if (path.ends_with(breaks_)) return http::Reply{error_, 200, "{}"};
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
    int error_ = 0;
};

}  // namespace

TEST_F(CQVUpgradeTest, AVersionComesWholeOrNotAtAll) {
    const struct {
        const char* breaks;
        int error;
        CQVUpgrade::State state;
    } failures[] = {{"db/table", 7, CQVUpgrade::EDLS_NetAbnormal},
                    {"db/table", 0, CQVUpgrade::EDLS_NetAbnormal},  // arrives, but as something else
                    {"files.json", 28, CQVUpgrade::EDLS_NetAbnormal},
                    {"files.json", 0, CQVUpgrade::EDLS_UrlAddrAbnormal}};
    for (const auto& one : failures) {
        breaks_ = one.breaks;
        error_ = one.error;
        EXPECT_EQ(upgrade(), one.state) << one.breaks << one.error;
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
    files::write(data_ + "res/version_up", "VERSION_UP = \"1.0.0.316\"");  // as if it couldn't be deleted
    EXPECT_EQ(upgrade(), CQVUpgrade::EDLS_Completed);
    EXPECT_EQ(read("res/db/table"), "new");
    EXPECT_EQ(read("res/db/other"), "nothing");
}

TEST_F(CQVUpgradeTest, NothingIsWrittenElsewhere) {
    for (const char* path : {"preferences.json", "res/../key", "../key", "/tmp/key"}) {
        http::answerInside([path](const std::string& url, const http::Form&) {
            if (!url.ends_with("files.json")) return http::Reply{0, 200, "bad"};
            return http::Reply{0, 200, Value::list({Value::object({{"path", path}, {"size", 3}})}).json()};
        });
        EXPECT_EQ(upgrade(), CQVUpgrade::EDLS_UrlAddrAbnormal) << path;
    }
    EXPECT_EQ(upgrade("../../x"), CQVUpgrade::EDLS_UrlAddrAbnormal);
    EXPECT_EQ(read("key"), "nothing");
}
