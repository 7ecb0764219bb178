#include "login/UIUpdateController.h"

#include "dialogs/UISystemTips.h"
#include "effects/CALoadingBar.h"
#include "engine/Device.h"
#include "engine/Label.h"
#include "framework/functions.h"
#include "login/CQVUpgrade.h"
#include "login/LoginRequestM.h"
#include "login/UpdateM.h"
#include "login/qvAppVersion.h"
#include "player/game.h"

namespace {

constexpr int kDots = 3;

void tellAndQuit(const char* text, const std::string& page = {}) {
    UISystemTips::SystemDlg(text,
                            [page](bool) {
                                if (!page.empty()) device::openAddress(page);
                                game::exit();
                            },
                            {.stays = true});
}

}  // namespace

void UIUpdateController::onAwake() {
    bar_ = addComponent<CALoadingBar>(get("UpdateProgress"));
    for (int i = 1; i <= kDots; ++i)
        get("Dot" + std::to_string(i))
            .run(sequence({delay(0.8 * i), fadeIn(0.24), delay(0.8 * (3.5 - i)), fadeOut(0.24)}).forever());
    onTap("UpdateBtn_1", [this] { startUpdate(); });
    onTap("UpdateBtn_2", [this] { goOn(); });
    listen<ShowUpdatePlane>([this] { show(); });
}

void UIUpdateController::show() {
    get("Update").setVisible(true);
    get<Label>("UpdateBtnText_1")
        .setText(getTips(UpdateM::M().UpdateType == UpdateM::NewPackage ? "update" : "update_res"));
    get<Label>("DownloadText").setText(getTips("download_text") + "0M/0M");
    startUpdate();
}

void UIUpdateController::startUpdate() {
    get("UpdateRunning").setVisible(true);
    get("UpdateBtn_1").setVisible(false);
    get("UpdateBtn_2").setVisible(false);
    const UpdateM::Update& update = UpdateM::M();
    if (update.UpdateType == UpdateM::NewPackage)
        return tellAndQuit("please_down_new_client", update.updateList.front());
    CQVUpgrade::Instance().Upgrade(UpdateM::getUpdateURL(), qvAppVersion::VERSION_UP(), update.version);
    isUpDate_ = true;
}

void UIUpdateController::onUpdate(double) {
    if (!isUpDate_) return;
    showProgress();
    switch (CQVUpgrade::Instance().GetDownLoadState()) {
        case CQVUpgrade::EDLS_NetAbnormal:
            return end("network_anomalies");
        case CQVUpgrade::EDLS_FileOpAbnormal:
            return end("file_operations_abnormal");
        case CQVUpgrade::EDLS_UrlAddrAbnormal:
            return end("url_address_abnormal");
        case CQVUpgrade::EDLS_Completed:
            isUpDate_ = false;
            return tellAndQuit("update_over_open");
        default:
            return;
    }
}

void UIUpdateController::showProgress() {
    const CQVUpgrade& upgrade = CQVUpgrade::Instance();
    bar_->nextResLoaded(upgrade.GetCompleteDownloadFileNum(), upgrade.GetTotalDownloadFileNum());
    const double kilobytes = std::floor(upgrade.GetCurDownloadFileTotalSize() / 1024);
    get<Label>("DownloadText")
        .setText(fmt::format("{}{}KB/{}KB", getTips("download_text"), kilobytes, UpdateM::M().packageSize));
}

void UIUpdateController::end(const char* failure) {
    isUpDate_ = false;
    UISystemTips::SystemDlg(failure);
    get("UpdateRunning").setVisible(false);
    get("UpdateBtn_1").setVisible(true);
    get("UpdateBtn_2").setVisible(UpdateM::M().updateFlag == UpdateM::Optional);
}

void UIUpdateController::goOn() {
    UpdateM::decline();
    get("Update").setVisible(false);
    LoginRequestM::toDealWithRequest();
}
