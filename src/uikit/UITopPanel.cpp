#include "uikit/UITopPanel.h"

#include "framework/ResM.h"
#include "framework/Screen.h"
#include "framework/ccs.h"
#include "menu/GameM.h"
#include "menu/MainCityM.h"
#include "menu/MenuM.h"
#include "menu/TriggerGuideM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"

namespace {

constexpr int kStadium = 3, kSmithy = 4;  // buildings
constexpr float kHeight = 46;

std::function<Node&(Node&)>& mainMenu() {
    static std::function<Node&(Node&)> maker = [](Node& screen) -> Node& { return screen.add<Node>(); };
    return maker;
}

/// Asks for the red dots of the city, which what the player did here may have changed.
void askForPrompts() {
    if (MainCityM::buildingIsOpen(kStadium)) NetController::sendMsg(msgid_P_TOCHLG_PROMPT_REQ, {{"Ext", 0}}, false);
    if (MainCityM::buildingIsOpen(kSmithy)) NetController::sendMsg(msgid_P_TOUP_PROMPT_REQ, {{"Ext", 0}}, false);
    NetController::sendMsg(msgid_P_TODRESS_PROMPT_REQ, {{"Ext", 0}}, false);
}

}  // namespace

TopBar UITopPanel::addTopPanel(Behavior& screen, std::function<void()> leaving, NType, int z) {
    Node& bar = screen.root().add<Node>();
    bar.setName("TopBar");
    bar.setSize(Size{Screen.width, kHeight});
    bar.setPosition(Screen.cx, Screen.top - kHeight / 2);
    bar.setZ(z);
    Button& back = bar.add<Button>(res::common("kit_back"));
    back.setName("BackBtn");
    back.setPosition(36, kHeight / 2);
    ccs::enlargeTouch(back);
    Label& title = bar.add<Label>(std::string(), ccs::outlined(22, Color{0xff, 0xe6, 0xa0}));
    title.setAnchor(0, 0.5f);
    title.setPosition(68, kHeight / 2);
    screen.onTap(
        back,
        [&screen, leaving] {
            TriggerGuideM::triggerfuncGuide();
            if (leaving) leaving();
            screen.close();
            askForPrompts();
            if (const auto before = GameM::popScene()) MenuM::clickMenu(before->key, before->value);
        },
        "SFX_003");
    return {bar, back, title};
}

Node& UITopPanel::createMainMenu(Node& screen) {
    return mainMenu()(screen);
}

void UITopPanel::setMainMenu(std::function<Node&(Node& screen)> maker) {
    mainMenu() = std::move(maker);
}
