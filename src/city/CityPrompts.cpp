#include "city/CityPrompts.h"

#include "city/CityBuilding.h"
#include "city/UIMainCityController.h"
#include "engine/Stage.h"
#include "login/LoginRequestM.h"
#include "menu/GameM.h"
#include "menu/MainCityM.h"
#include "menu/MenuM.h"
#include "menu/TaskM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "shop/ShopM.h"

namespace {

enum Building { Arena = 3, Smithy = 4, SoulTree = 9, Tower = 14, Shop = 15, Runes = 46, HeroAltar = 47 };

bool isPrompt(const Reply& reply) {
    return reply["IsPrompt"].integer() == 1;
}
void ask(int buildId, int messageId) {
    if (MainCityM::buildingIsOpen(buildId)) NetController::sendMsg(messageId, {{"Ext", 0}}, false);
}

}  // namespace

void CityPrompts::onEnter() {
    on(
        msgid_P_TOCHLG_PROMPT_ACK,
        [this](const Reply& reply) {
            mark(Arena, false);
            if (!isPrompt(reply)) return;
            // The player can fight there again when the pause after a lost fight is over.
            arena_.end();
            arena_ = performWithDelay([this] { mark(Arena, true); }, reply["FailCD"].number());
        },
        NetController::ignored);
    on(
        msgid_P_TOCLIMB_PROMPT_ACK, [this](const Reply& reply) { mark(Tower, isPrompt(reply)); },
        NetController::ignored);
    on(
        msgid_P_TOUP_PROMPT_ACK, [this](const Reply& reply) { mark(Smithy, isPrompt(reply)); }, NetController::ignored);
    on(
        msgid_P_TOUP_PROMPT_NTF, [this](const Reply&) { mark(Smithy, true); }, NetController::ignored);

    listen<OnTipNtfDrawHero>([this](const OnTipNtfDrawHero& news) { mark(HeroAltar, news.show); });
    listen<OnTipNtfSoulTree>([this](const OnTipNtfSoulTree& news) { markIfOpen(SoulTree, news.show); });
    listen<OnTipNtfRune>([this](const OnTipNtfRune& news) { markIfOpen(Runes, news.show); });
    listen<UpdateMainTip>([this] { refreshNtf(); });
    listen<CloseallTip>([this] {
        requestTinyPrompt();
        for (int building : {SoulTree, HeroAltar, Smithy, Tower, Arena}) markIfOpen(building, false);
    });
    listen<ExitGUI>([this] {
        requestTinyPrompt();
        markShop();
    });
    listen<ShopCloseTinyPrompt>([this] { mark(Shop, false); });
    stage::onForeground(*this, [this] {
        ask(Arena, msgid_P_TOCHLG_PROMPT_REQ);
        markShop();
    });
    keepFresh([this] { requestTinyPrompt(); });
    markShop();
    refreshNtf();
}

void CityPrompts::requestTinyPrompt() {
    ask(Tower, msgid_P_TOCLIMB_PROMPT_REQ);
    ask(Arena, msgid_P_TOCHLG_PROMPT_REQ);
    ask(Smithy, msgid_P_TOUP_PROMPT_REQ);
}

void CityPrompts::refreshNtf() {
    TaskM::setTaskTip(GameM::getIsTipsInfo(GameM::Task));
    mark(HeroAltar, GameM::getIsTipsInfo(GameM::DrawHero));
    markIfOpen(Runes, GameM::getIsTipsInfo(GameM::Rune));
    markIfOpen(SoulTree, GameM::getIsTipsInfo(GameM::SoulTree));
}

void CityPrompts::markShop() {
    markIfOpen(Shop, ShopM::getShopTip());
}

void CityPrompts::mark(int buildId, bool shown) {
    const UIMainCityController* city = getComponent<UIMainCityController>(root());
    if (CityBuilding* building = city ? city->find(buildId) : nullptr) building->setMark(shown);
}

void CityPrompts::markIfOpen(int buildId, bool shown) {
    if (MainCityM::buildingIsOpen(buildId)) mark(buildId, shown);
}
