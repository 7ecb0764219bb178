#include "login/AccountSwitchBar.h"

#include "engine/Label.h"
#include "login/LoginRequestM.h"

namespace {

constexpr int kAccounts = 3, kOtherAccount = 4;
constexpr float kRowHeight = 54, kBorder = 15;  // of the ground, its frame and shadow included

}  // namespace

void AccountSwitchBar::onEnter() {
    listen<UpDateSwitchPlane>([this] { open(); });
    onTap(list(), [this] { close(); });
    for (int entry = 1; entry <= kAccounts; ++entry) {
        onTap(row(entry), [this, entry] {
            const UserAccount chosen = LoginRequestM::getAccount(entry);
            const bool isOther = chosen.UserName != LoginRequestM::getUserName();
            LoginRequestM::saveAccount(chosen);
            if (isOther) LoginRequestM::askForServers();
            close();
        });
        Node* remove = row(entry).find("BtnTop");
        if (!remove) continue;
        onTap(*remove, [this, entry] {
            LoginRequestM::deleteAccount(LoginRequestM::getAccount(entry).UserName);
            close();
        });
    }
    onTap(row(kOtherAccount), [this] {
        close();
        LoginRequestM::toDealWithSetSwitchBtn();
    });
}

Node& AccountSwitchBar::row(int number) const {
    return list().get("AccountLabel" + std::to_string(number));
}

void AccountSwitchBar::open() {
    if (LoginRequestM::getAccount(1).UserName.empty()) return LoginRequestM::toDealWithSetSwitchBtn();
    list().setVisible(true);
    Node& ground = list().get("AccountBgBack");
    const Vec2 top = ground.position() + Vec2{ground.size().width / 2, -kBorder - kRowHeight / 2};
    int shown = 0;
    for (int number = 1; number <= kOtherAccount; ++number) {
        const std::string name = number > kAccounts ? "" : LoginRequestM::getAccount(number).UserName;
        row(number).setVisible(number == kOtherAccount || !name.empty());
        if (!row(number).visible()) continue;
        if (!name.empty()) row(number).get<Label>("BtnTitle").setText(name);
        row(number).setPosition(top - Vec2{0, kRowHeight * static_cast<float>(shown++)});
    }
    ground.setSize(ground.size().width, kRowHeight * static_cast<float>(shown) + 2 * kBorder);
}

void AccountSwitchBar::close() {
    list().setVisible(false);
}
