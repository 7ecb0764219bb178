#include "city/UIPrivilegeController.h"

#include "engine/Label.h"
#include "engine/Sprite.h"
#include "framework/ResM.h"
#include "framework/functions.h"
#include "menu/GameM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"

namespace {

constexpr int kCells = 4;

std::string pictureOf(int type) {
    switch (type) {
        case 1:
            return res::common("comm_privilege_newbievipcard");
        case 2:
            return res::common("comm_privilege_heroexpup");
        case 3:
            return res::common("comm_privilege_goldup");
        default:
            return res::common("comm_privilege_dropup");
    }
}

std::string leftOf(const GameM::Bonus& bonus) {
    if (bonus.TimeFlag) return formatTime_H_M_S(bonus.RestTime.left());
    return fmt::format("{}/{}", std::max(bonus.NumLimit - bonus.UseNum, 0), bonus.NumLimit);
}

}  // namespace

void UIPrivilegeController::onEnter() {
    listen(msgid_P_LOAD_ACK, [this] { refresh(); });
    every(1, [this] { refresh(); });
    keepFresh([] { NetController::sendMsg(msgid_P_LOAD_REQ, Value::object({}), false); });
    refresh();
}

void UIPrivilegeController::refresh() {
    auto bonus = GameM::PlusLst().begin();
    for (int number = 1; number <= kCells; ++number) {
        Node& cell = get("Cell" + std::to_string(number));
        const bool used = bonus != GameM::PlusLst().end();
        cell.setVisible(used);
        if (!used) continue;
        cell.get<Sprite>("Picture").setPicture(pictureOf(bonus->first));
        cell.get<Label>("Label").setText(leftOf(bonus->second));
        ++bonus;
    }
}
