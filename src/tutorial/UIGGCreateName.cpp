#include "tutorial/UIGGCreateName.h"

#include "base/Text.h"
#include "dialogs/UISystemTips.h"
#include "engine/EditBox.h"
#include "engine/Layers.h"
#include "engine/Layout.h"
#include "framework/functions.h"
#include "menu/GameM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "network/ResumedEvent.h"
#include "player/PlayerM.h"
#include "store/AppCall.h"
#include "tutorial/GuideLayer.h"
#include "uikit/PopWinM.h"

namespace {

constexpr const char* kLayout = "res/asset/common/json/guideName.json";
constexpr int kPriority = guideLayer::kPriority - 1;  // before the guides' own layers
constexpr int kCaptain = 7;                           // for whom the server thinks of a name
constexpr double kRoll = 0.3;

void suggestName() {
    NetController::sendMsg(msgid_P_GET_RD_DSPNAME_REQ,
                           {{"PlayerID", Value(PlayerM::getPlayerId()).whole()}, {"MHero", kCaptain}, {"TransID", 0}});
}

}  // namespace

void UIGGCreateName::onAwake() {
    std::unique_ptr<Node> made = layout::read(kLayout);
    if (!made) return;
    TouchLayer& panel = root().add<TouchLayer>(kPriority, true);
    panel_ = panel;
    panel.setName(getName());
    panel.setZ(guideLayer::kZ);
    panel.attach(std::move(made));
    panel.get<Label>("Title").setText(punctuated(getTips("your_team_name"), ':'));
    auto& name = panel.get<EditBox>("NameBox");
    name.setPlaceholder(punctuated(getTips("please_input_name"), '.'));
    name.onFocus(*this, [this, &name](bool focused) {
        // What the player types takes the place of a suggested name, but he can correct his own.
        if (!focused || name.text() != suggested_) return;
        EditBox::press(EditBox::Key::SelectAll);
        touches::dropSecondTap();  // it would put the cursor into the suggested name
    });
    panel.get("Die").setVisible(GameM::isRandomName());
    onTap(panel.get("OkBtn"), [this] { confirm(); });
    touches::letLook(panel.get("OkBtn"));  // it stands where the player has tapped through the talks
    onTap(panel.get("Die"), [this] {
        Node& die = panel_->get("Die");
        die.setRotation(0);
        die.run(rotateBy(kRoll, 360).ease(Ease::SineOut));
        suggestName();
    });
    on(
        msgid_P_GET_RD_DSPNAME_ACK,
        [this](const Reply& reply) {
            if (!GameM::isRandomName()) return;
            suggested_ = reply["DspName"].text();
            panel_->get<EditBox>("NameBox").setText(suggested_);
        },
        [](const Reply& reply) { UISystemTips::SystemTips(reply.errCode()); });
    on(
        msgid_P_SET_DSPNAME_ACK, [this](const Reply& reply) { accepted(reply); },
        [](const Reply& reply) {
            PlayerM::takeNameAnswer(reply);
            PopWinM::JudgeMoney(reply.errCode(), getTips("您当前的钻石不足以更换昵称,"));
        });
    listen<ResumedEvent>([this] { askOnceMore(); });
    if (!askOnceMore()) suggestName();
}

bool UIGGCreateName::askOnceMore() {
    const std::string name = PlayerM::getAskedName();
    if (name.empty()) return false;
    panel_->get<EditBox>("NameBox").setText(name);
    PlayerM::askForName(name);
    return true;
}

void UIGGCreateName::onExit() {
    panel_->remove();
}

void UIGGCreateName::confirm() {
    const std::string name = panel_->get<EditBox>("NameBox").text();
    if (textUnits(name) > PlayerM::kLongestName)
        return UISystemTips::addTips(punctuated(getTips("name_exceed_limit"), '!'));
    PlayerM::askForName(name);
    AppCall::td_PageAction("PName_Main", "CreateRole");
}

void UIGGCreateName::accepted(const Reply& reply) {
    PlayerM::takeNameAnswer(reply);
    const auto done = done_;
    remove();
    done();
}
