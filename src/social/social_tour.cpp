#include "engine/Tour.h"
#include "localworld/Mail.h"
#include "localworld/NeighbourDeeds.h"
#include "localworld/Neighbours.h"
#include "localworld/People.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "social/FriendM.h"
#include "tests/Playground.h"

namespace {

void walkChat(Walk& walk) {
    hand::tap("Button_Chat");
    hand::wait(0.2);
    walk.picture("chat-slides");
    hand::wait(1);
    walk.picture("chat");
    hand::type("Edit", "Soup!");
    hand::tap("Button_Send");
    hand::wait(1);
    walk.picture("chat-said");
    hand::tap("Image_MsgCell#3/Image_Bg");
    hand::wait(0.5);
    walk.picture("chat-offer");
    hand::tap("CancelBtn");
    hand::tap("Button_Close");
    hand::wait(1);
}

void walkFriends(Walk& walk, Playground& play, localworld::Player& player) {
    MenuM::clickMenu(MenuM::eMenu_Soc);
    hand::wait(1);
    walk.picture("friends-none");
    hand::tap("btn_stranger");
    hand::wait(0.5);
    walk.picture("applicants");
    const auto& people = localworld::neighbours(play.world);
    for (const int rank : {12, 48, 115, 240, 301}) localworld::addTo(player, "Friends", people[rank].id);
    hand::tap("BackBtn");
    MenuM::clickMenu(MenuM::eMenu_Soc);
    hand::wait(1);
    const int first = people[48].id;
    for (const char* words : {"I knitted scarves for all forty heroes.", "That one took two winters. Such a neck!"})
        localworld::whisper(play.world, player, first, words);
    hand::wait(0.5);
    walk.picture("friends");
    hand::tap("Entry#1");
    hand::wait(0.5);
    hand::type("TalkBox", "And for the dragon?");
    hand::tap("chat_sentBtn");
    hand::wait(0.5);
    hand::tap("Entry#1/sendSreBtn");
    hand::wait(1);
    walk.picture("talk");
    hand::wait(5);
    walk.picture("talk-answered");
    hand::tap("Panel_left/btn_search");
    hand::wait(1);
    walk.picture("search");
    hand::tap("Entry#1/delFriendBtn");
    hand::wait(0.5);
    walk.picture("part");
    hand::tap("CancelBtn");
    hand::tap("BackBtn");
    hand::wait(0.5);
}

void walkMail(Walk& walk, localworld::Player& player) {
    using localworld::Kind;
    hand::tap("Mail");
    hand::wait(1);
    walk.picture("mail-friends-gift");
    hand::tap("Button_ContentClose");
    localworld::sendMail(player, {.title = "New heroes at the altar", .content = "Come and see!", .from = "The Council"});
    localworld::sendMail(player, {.title = "Spoils of the arena",
                                  .content = "You closed the day at rank 128.\nThe crowd still shouts your name!",
                                  .from = "Arena Herald",
                                  .rewards = {{Kind::Coin, 36000},
                                              {Kind::Gold, 90},
                                              {Kind::Feats, 600},
                                              {Kind::Item, 4, 20001},
                                              {Kind::Souls, 8, 3},
                                              {Kind::Hero, 1, 8}}});
    hand::wait(0.5);
    walk.picture("mail-mark");
    hand::tap("Mail");
    hand::wait(1);
    walk.picture("mail");
    hand::tap("Panel_Item#1");
    hand::wait(1);
    walk.picture("letter");
    hand::tap("Button_Get");
    hand::wait(1);
    walk.picture("taken");
    hand::tap("Panel_Item#1");
    hand::wait(1);
    walk.picture("plain-letter");
    hand::tap("friBtn");
    hand::wait(0.5);
    walk.picture("mail-friends");
}

}  // namespace

WALK(social) {
    Playground play({}, language);
    localworld::Player& player = play.enterAsVeteran(42);
    hand::wait(1);
    picture("city");
    walkChat(*this);
    walkFriends(*this, play, player);
    walkMail(*this, player);
}
