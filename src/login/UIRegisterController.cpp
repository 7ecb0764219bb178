#include "login/UIRegisterController.h"

#include "config/GlobalConfig.h"
#include "dialogs/UISystemTips.h"
#include "engine/EditBox.h"
#include "engine/Label.h"
#include "framework/functions.h"
#include "login/LoginRequestM.h"

void UIRegisterController::onAwake() {
    registration_ = get("regRegisterBgPlane");
    login_ = get("regLoginBgPlane");
    registration_->get<Label>("registerPasswordText_0").setText(punctuated(getTips("registeragainpassword"), ':'));
    prepare(*registration_, {"AccountBox", "PasswordBox", "PasswordAgainBox"});
    prepare(*login_, {"AccountBox", "PasswordBox"});
    listen<RegisterShow>([this](const RegisterShow& wanted) {
        wanted.PlaneType == RegisterShow::RegistePlane ? showRegistration() : showLogin();
    });
    listen<RegistrationFailed>([] {
        if (config::OPEN_LOCAL_lOGIN) LoginRequestM::setCurrentAccount(LoginRequestM::getAccount(1));
    });
}

void UIRegisterController::prepare(Node& form, const std::vector<std::string>& boxes) {
    form.get<Label>("registerAccountText").setText(punctuated(getTips("account"), ':'));
    form.get<Label>("registerPasswordText").setText(punctuated(getTips("login_passwordTip"), ':'));
    onTap(form.get("registerCancelBtn"), [this] { get("Register").setVisible(false); });
    onTap(form.get("registerConfirmBtn"), [this, &form] { confirm(form); });
    for (const std::string& box : boxes) {
        const bool last = box == boxes.back();
        form.get<EditBox>(box).onReturn(*this, [this, &form, last] {
            EditBox::press(last ? EditBox::Key::Escape : EditBox::Key::Tab);
            if (last) confirm(form);
        });
    }
}

void UIRegisterController::showRegistration() {
    get("Register").setVisible(true);
    login_->setVisible(false);
    registration_->setVisible(true);
    for (const char* box : {"AccountBox", "PasswordBox", "PasswordAgainBox"})
        registration_->get<EditBox>(box).setText("");
}

void UIRegisterController::showLogin() {
    get("Register").setVisible(true);
    registration_->setVisible(false);
    login_->setVisible(true);
    const UserAccount current = LoginRequestM::getCurrentAccount();
    login_->get<EditBox>("AccountBox").setText(current.UserName);
    login_->get<EditBox>("PasswordBox").setText(current.Password);
}

void UIRegisterController::confirm(Node& form) {
    const UserAccount typed{form.get<EditBox>("AccountBox").text(), form.get<EditBox>("PasswordBox").text()};
    if (typed.UserName.empty() || typed.Password.empty()) {
        UISystemTips::SystemDlg("account_is_not_null");
        return;
    }
    const bool isNew = registration_ == &form;
    if (isNew && form.get<EditBox>("PasswordAgainBox").text() != typed.Password) {
        UISystemTips::SystemDlg("psd_not_same");
        return;
    }
    LoginRequestM::setCurrentAccount(typed);
    isNew ? LoginRequestM::toDealWithEnrollBtn() : LoginRequestM::toDealWithLoginBtn();
}
