#include "activity/tests/Centre.h"
#include "localworld/Invitations.h"
#include "localworld/Neighbours.h"

PAGE_TOUR(Invitation) {
    const std::vector<localworld::Neighbour>& neighbours = localworld::neighbours(play.world);
    centre::open("Invitation");
    walk.picture("invitation-nobody");
    hand::tap("Button_invitation");
    hand::wait(0.5);
    walk.picture("invitation-code");
    hand::tap("Button_copy");
    hand::wait(4);
    hand::tap("Button_incode");
    hand::wait(0.3);
    walk.picture("invitation-enter");
    hand::type("InCode", localworld::invitationCode(neighbours[7].id));
    hand::tap("Button_OK");
    hand::wait(1);
    walk.picture("invitation-banner");

    Value guests = Value::list();
    for (const std::size_t rank : {3, 40, 260, 700, 900}) guests.push(neighbours[rank].id);
    player.set("Invited", guests);
    centre::open("Invitation");
    walk.picture("invitation-guests");
    hand::tap("Button_invitationed");
    hand::wait(0.5);
    walk.picture("invitation-list");
    hand::tap("Button_Close");
    hand::tap("Button_geted");
    hand::wait(0.6);
    walk.picture("invitation-claim");
    centre::closeReward();
    walk.picture("invitation-claimed");
}
