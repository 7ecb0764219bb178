#include "engine/Tour.h"
#include "messages/MsgID.h"
#include "tests/Playground.h"
#include "uikit/ScrollNotify.h"

WALK(city) {
    Playground play({}, language);
    play.enter();
    hand::wait(2);
    picture("new-player");
    touches::begin({580, 140});
    hand::wait(0.1);
    picture("closed");
    touches::end({580, 140});
    hand::wait(1);

    play.world.players.clear();
    play.enterAsVeteran(60);
    hand::wait(2);
    hand::drag({800, 300}, {100, 300});
    hand::wait(0.5);
    picture("walking");
    ScrollNotify::PushScrollNotify("$Tovo#255,192,0#$ drew the hero $Moth Archer#206,8,255#$ at the altar!");
    NotificationCenter::postEvent(msgid_P_GS_ROTATE_NTF);
    hand::tap("ImageView_Menu");
    hand::wait(3.5);
    picture("menu");
    hand::tap("MaskPanel");
    for (const char* what : {"top", "right", "far-right"}) {
        hand::wait(2);
        picture(what);
        hand::drag({800, 300}, {100, 300});
    }

    hand::tap("ImageView_Bg");
    hand::wait(0.5);
    hand::tap("BtnChangeHead");
    hand::wait(0.5);
    picture("player");
    hand::tap("TeamBtn_1");
    hand::wait(0.5);
    picture("settings");
    hand::tap("GameSetPlane/CloseBtn");
    hand::tap("ChangeNameBtn");
    hand::wait(0.5);
    picture("change-name");
}
