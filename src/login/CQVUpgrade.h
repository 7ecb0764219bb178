#pragma once

#include <string>

/// Downloads a newer version of the game's resources. All files are fetched into a folder of their own and checked.
/// Only a complete version takes the place of the resources in use, so after a failure the player can try again.
class CQVUpgrade {
public:
    static CQVUpgrade& Instance();

    enum State { Idle, Running, EDLS_NetAbnormal, EDLS_FileOpAbnormal, EDLS_UrlAddrAbnormal, EDLS_Completed };

    /// Puts back the resources of earlier updates when the game was killed while a new version took their place, and
    /// removes what it had downloaded. To be called at the start, before any resource is read.
    void Recover();
    /// Begins to download the target version. A call during a download does nothing.
    void Upgrade(const std::string& address, const std::string& currentVersion, const std::string& targetVersion);
    State GetDownLoadState() const;
    int GetCompleteDownloadFileNum() const;
    int GetTotalDownloadFileNum() const;
    /// The bytes that have arrived so far, of all files together.
    double GetCurDownloadFileTotalSize() const;
};
