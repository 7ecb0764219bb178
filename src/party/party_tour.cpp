#include "engine/Tour.h"
#include "localworld/Parties.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "tests/Playground.h"

WALK(party) {
    Playground play({}, language);
    localworld::Player& player = play.enterAsVeteran(40);
    localworld::inviteToParty(play.world, player, localworld::PartyGoal::Stronghold, 12);
    NetController::sendMsg(msgid_P_LOAD_REQ, Value::object({}), false);
    hand::wait(0.5);
    picture("invited");
    hand::tap("Button_Confirm");
    hand::wait(0.5);
    picture("member");
    hand::tap("Button_Quit");
    hand::wait(0.3);
    picture("hall");
    hand::type("InputPanel", language == "EN" ? "Kiln" : "窑火");
    hand::tap("Button_Create");
    hand::wait(0.3);
    hand::drag(hand::see("Tag2")->worldPosition(), {560, 300});
    hand::wait(0.3);
    picture("leader");
    const Vec2 from = hand::see("Tag3")->worldPosition();
    touches::begin(from);
    touches::move({420, 420});
    touches::move({600, 460});
    hand::wait(0.1);
    picture("dragged");
    touches::end({600, 460});
}
