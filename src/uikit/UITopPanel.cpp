#include "uikit/UITopPanel.h"

#include "engine/Layout.h"
#include "framework/Screen.h"
#include "framework/ccs.h"
#include "menu/MainCityM.h"
#include "menu/MenuM.h"
#include "menu/TriggerGuideM.h"
#include "messages/Constants.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "uikit/PopWinM.h"

namespace {

std::function<Node&(Node&)>& mainMenu() {
    static std::function<Node&(Node&)> maker = [](Node& screen) -> Node& { return screen.add<Node>(); };
    return maker;
}

/// Shows what the player has, and sells him more of it.
class UITopTemp : public Behavior {
public:
    void onAwake() override {
        onTap("CoinAdd", [] { PopWinM::open(PopWinM::BuyGold); });
        onTap(
            "GemAdd", [] { MenuM::buyMasory(); }, "");
        onTap("PhyAdd", [] { PopWinM::open(PopWinM::BuyStrength); });
        listen<OnUpdatePlayerInfo>([this] { showMoney(); });
        showMoney();
    }

private:
    void showMoney() {
        get<Label>("CoinText").setText(PlayerM::getDispCoin());
        get<Label>("GemText").setText(PlayerM::getDispGold());
        const int now = PlayerM::getCurPhyStrength(), most = PlayerM::getMaxPhyStrength();
        Label& stamina = get<Label>("PhyText");
        stamina.setText(now);
        stamina.setColor(now > most ? ccs::COLOR_G_GREEN : now == 0 ? ccs::COLOR_G_RED : ccs::COLOR_G_CREAM_COLOURED);
        get<Label>("PhyMaxText").setText(fmt::format("/{}", most));
    }
};

/// Asks which features wait for the player, because what he did on the screen may have changed that.
void askForPrompts() {
    if (MainCityM::buildingIsOpen(buildId::ARENA))
        NetController::sendMsg(msgid_P_TOCHLG_PROMPT_REQ, {{"Ext", 0}}, false);
    if (MainCityM::buildingIsOpen(buildId::SMITHY))
        NetController::sendMsg(msgid_P_TOUP_PROMPT_REQ, {{"Ext", 0}}, false);
    NetController::sendMsg(msgid_P_TODRESS_PROMPT_REQ, {{"Ext", 0}}, false);
}

void leave(Behavior& screen, const std::function<void()>& leaving) {
    const Ref<Behavior> open = screen;
    const std::string name = screen.root().name();
    TriggerGuideM::triggerfuncGuide();
    if (leaving) leaving();
    if (open) open->close();
    askForPrompts();
    MenuM::goBack(name);
}

}  // namespace

TopBar UITopPanel::addTopPanel(Behavior& screen, std::function<void()> leaving, NType ntype, int z) {
    std::unique_ptr<Node> made = layout::read("res/asset/common/json/topBar.json");
    Node& bar = made ? screen.root().attach(std::move(made)) : inert<Node>();
    bar.setName("TopBar");
    bar.setAnchor(0.5f, 1);
    bar.setPosition(Screen.cx, Screen.top);
    bar.setZ(z);
    if (ntype == WithMoney)
        addComponent<UITopTemp>(bar);
    else
        bar.get("Money").remove();
    auto& back = bar.get<Button>("BackBtn");
    screen.onTap(
        back, [&screen, leaving = std::move(leaving)] { leave(screen, leaving); }, "SFX_003");
    return {bar, back, bar.get<Label>("BarTitle")};
}

Node& UITopPanel::createMainMenu(Node& screen) {
    return mainMenu()(screen);
}

void UITopPanel::setMainMenu(std::function<Node&(Node& screen)> maker) {
    mainMenu() = std::move(maker);
}
