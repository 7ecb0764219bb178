#pragma once

#include <string>

/// Downloads a newer version of the game's resources. Everything is fetched beside the files in use, checked, and only
/// then moved in whole, so a failure changes nothing and the player can try again.
class CQVUpgrade {
public:
    static CQVUpgrade& Instance();

    enum State { Idle, Running, EDLS_NetAbnormal, EDLS_FileOpAbnormal, EDLS_UrlAddrAbnormal, EDLS_Completed };

    /// While it runs, asking again changes nothing.
    void Upgrade(const std::string& address, const std::string& currentVersion, const std::string& targetVersion);
    State GetDownLoadState() const;
    int GetCompleteDownloadFileNum() const;
    int GetTotalDownloadFileNum() const;
    /// Bytes so far.
    double GetCurDownloadFileTotalSize() const;
};
