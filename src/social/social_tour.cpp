/*
 * Walks through the chat, friends, mail, compensation and circle screens by simulated taps and
 * typing, and takes named pictures on the way. The walks share one Playground and one player, and
 * what one walk leaves behind, such as the friend list or an open panel, is the starting point of
 * the next, so their order matters. Other people's deeds are made straight in the local world
 * through localworld calls, while the player's own go through the buttons. The waits between a
 * deed and its picture give the screen time to follow.
 */
#include "engine/Tour.h"
#include "localworld/Entry.h"
#include "localworld/Handlers.h"
#include "localworld/Mail.h"
#include "localworld/NeighbourDeeds.h"
#include "localworld/Neighbours.h"
#include "localworld/Offers.h"
#include "localworld/People.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "social/FriendM.h"
#include "tests/Playground.h"

using localworld::said;

namespace {

void walkChat(Walk& walk, Playground& play) {
    hand::tap("Button_Chat");
    hand::wait(0.2);
    // Taken only 0.2 seconds after the tap, to catch the panel on its way in. The picture after
    // the next wait shows it at rest.
    walk.picture("chat-slides");
    hand::wait(1);
    walk.picture("chat");
    hand::type("Edit", said(play.world, "汤来了！", "Soup!"));
    hand::tap("Button_Send");
    hand::wait(1);
    walk.picture("chat-said");
    hand::tap("Image_MsgCell#3/Image_Bg");
    hand::wait(0.5);
    walk.picture("chat-offer");
    // The offer is dismissed before the chat under it, so that the next walk finds the city free.
    hand::tap("CancelBtn");
    hand::tap("Button_Close");
    hand::wait(1);
}

// Starts with an empty friend list, pictures it, and only then fills the list behind the screen's
// back.
void walkFriends(Walk& walk, Playground& play, localworld::Player& player) {
    MenuM::clickMenu(MenuM::eMenu_Soc);
    hand::wait(1);
    walk.picture("friends-none");
    hand::tap("btn_stranger");
    hand::wait(0.5);
    walk.picture("applicants");
    const auto& people = localworld::neighbours(play.world);
    // The ranks are used directly as indices, so the world must hold more than 301 neighbours.
    for (const int rank : {12, 48, 115, 240, 301}) localworld::addTo(player, "Friends", people[rank].id);
    // The friends were added in the world and not through this panel, so it is left and opened
    // anew before the picture.
    hand::tap("BackBtn");
    MenuM::clickMenu(MenuM::eMenu_Soc);
    hand::wait(1);
    // The whispers come from index 48, the second of the five friends added above.
    const int first = people[48].id;
    for (const std::string& words :
         {said(play.world, "我给四十位英雄都织了围巾。", "I knitted scarves for all forty heroes."),
          said(play.world, "那条龙的织了两个冬天，脖子真长！", "The dragon's took two winters. Such a neck!")})
        localworld::whisper(play.world, player, first, words);
    hand::wait(0.5);
    walk.picture("friends");
    hand::tap("Entry#1");
    hand::wait(0.5);
    hand::type("TalkBox", said(play.world, "也有我的吗？", "Is there one for me, too?"));
    hand::tap("chat_sentBtn");
    hand::wait(0.5);
    hand::tap("Entry#1/sendSreBtn");
    hand::wait(1);
    walk.picture("talk");
    // Much longer than the other waits, because the next picture is to show the friend's answer.
    hand::wait(5);
    walk.picture("talk-answered");
    hand::tap("Panel_left/btn_search");
    hand::wait(1);
    walk.picture("search");
    hand::tap("Entry#1/delFriendBtn");
    hand::wait(0.5);
    walk.picture("part");
    // The parting is only pictured and then called off.
    hand::tap("CancelBtn");
    hand::tap("BackBtn");
    hand::wait(0.5);
}

// Ends with the mail panel still open. The caller closes it.
void walkMail(Walk& walk, const localworld::World& world, localworld::Player& player) {
    using localworld::Kind;
    hand::tap("Mail");
    hand::wait(1);
    walk.picture("mail-friends-gift");
    hand::tap("Button_ContentClose");
    localworld::sendMail(player, {.title = said(world, "祭坛来了新英雄", "New heroes at the altar"),
                                  .content = said(world, "快来看看吧！", "Come and see!"),
                                  .from = said(world, "英雄议会", "The Council of Heroes")});
    // One letter carries six kinds of reward, to show them side by side. The second number is the
    // amount and the third, where there is one, tells which: 4 of item 20001, or 1 of hero 8.
    localworld::sendMail(player, {.title = said(world, "竞技场战利品", "Spoils of the arena"),
                                  .content = said(world, "你今天以第128名收场。\n观众还在喊你的名字！",
                                                  "You closed the day at rank 128.\nThe crowd still shouts your name!"),
                                  .from = said(world, "竞技场传令官", "Arena Herald"),
                                  .rewards = {{Kind::Coin, 36000},
                                              {Kind::Gold, 90},
                                              {Kind::Feats, 600},
                                              {Kind::Item, 4, 20001},
                                              {Kind::Souls, 8, 3},
                                              {Kind::Hero, 1, 8}}});
    // Both letters arrive while the panel is closed, so the mark on the city's mail button can be
    // pictured before the tap.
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
    // The same row as before: the first tap is meant for the letter with rewards, and once these
    // are taken, this one is for the plain letter.
    hand::tap("Panel_Item#1");
    hand::wait(1);
    walk.picture("plain-letter");
    hand::tap("friBtn");
    hand::wait(0.5);
    walk.picture("mail-friends");
}

/// Somebody with a long name writes as much as fits, everywhere.
void walkLongTexts(Walk& walk, Playground& play, localworld::Player& player) {
    const auto inLanguage = [&play](const char* chinese, const char* english) {
        return localworld::said(play.world, chinese, english);
    };
    const std::string name = inLanguage("慕容紫霄宫主", "Wilhelmina Wood");
    const std::string line = inLanguage("昨天夜里我在荣誉图腾最高层遇见了一条会唱歌的龙它居然不咬人呢",
                                        "We were wandering, wondering when the Wednesday wagon comes.");
    localworld::Player& other = localworld::createPlayer(play.world, 1000, 8, 0);
    other.set("DispName", name);
    other.set("Zone", player.zone());
    other.set("Level", 100);
    other.set("VipLevel", 12);
    // From here on the name `said` means this request and hides the function of that name, which
    // is why the texts above go through `inLanguage`.
    const localworld::Request said{msgid_P_CHAT_REQ, {{"Content", line}}, play.world};
    // The stranger speaks through the same handler that serves chat requests, so no second client
    // is needed. The result is called at once: a handler for this message must exist.
    localworld::findHandler(said.id)(said, other);
    hand::tap("Button_Chat");
    hand::wait(1.5);
    walk.picture("chat-long");
    hand::tap("Image_MsgCell#1/Image_Bg");
    hand::wait(0.5);
    walk.picture("chat-long-offer");
    hand::tap("CancelBtn");
    hand::tap("Button_Close");
    hand::wait(1);

    // Replaces the whole list instead of adding to it. With a single friend left, `Entry#1` below
    // can only be the one with the long name.
    player.set("Friends", Value::list({other.id}));
    localworld::addTo(other, "Friends", player.id);
    MenuM::clickMenu(MenuM::eMenu_Soc);
    hand::wait(1);
    localworld::whisper(play.world, player, other.id, line);
    hand::wait(0.5);
    hand::tap("Entry#1");
    hand::wait(0.5);
    // The player answers with the same long line, so both sides of the talk are put to the test.
    hand::type("TalkBox", line);
    hand::tap("chat_sentBtn");
    hand::wait(0.5);
    walk.picture("talk-long");
    hand::tap("BackBtn");
    hand::wait(0.5);

    // The body is the line four times over, and the coins run to nine digits, to strain the text
    // and the number alike.
    localworld::sendMail(player, {.title = inLanguage("关于荣誉图腾最高层那条会唱歌的龙",
                                                      "The Wednesday wagon comes on Thursday this week"),
                                  .content = line + line + line + line,
                                  .from = name,
                                  .rewards = {{localworld::Kind::Coin, 123456789}}});
    hand::tap("Mail");
    hand::wait(1);
    hand::tap("Panel_Item#1");
    hand::wait(1);
    walk.picture("letter-long");
    hand::tap("Button_ContentClose");
    hand::wait(0.5);
}

void walkOffers(Walk& walk, const localworld::World& world, localworld::Player& player) {
    using localworld::Kind;
    localworld::offer(player,
                      {said(world, "英雄议会", "The Council of Heroes"),
                       said(world, "漫长的一夜", "A long night"),
                       said(world, "城门关了一个小时，很抱歉！", "The gates stayed shut for an hour. We are sorry!"),
                       {{Kind::Coin, 20000}, {Kind::Item, 2, 20001}, {Kind::PhyStrength, 60}}});
    hand::wait(0.5);
    walk.picture("city-offer");
    hand::tap("Offer");
    hand::wait(0.5);
    walk.picture("compensation");
    hand::tap("Button_get");
    hand::wait(0.5);
}

void walkCircle(Walk& walk, Playground& play, localworld::Player& player) {
    const auto& people = localworld::neighbours(play.world);
    // Drops the friend whom the long texts left in the list before six neighbours are added.
    player.set("Friends", Value::list());
    for (const int rank : {3, 12, 48, 115, 240, 301}) localworld::addTo(player, "Friends", people[rank].id);
    SceneM::run("socialityScene");
    // Loading a scene has no fixed length, so this waits for the window itself. The two seconds
    // after it are for its contents.
    hand::waitFor([] { return SceneM::isOpen("UISocialityTab"); });
    hand::wait(2);
    walk.picture("circle");
    hand::tap("ImageView_Search");
    // Index 5 is not among the friends added above. `substr` counts bytes: in UTF-8 three of them
    // make one common Chinese character, or three Latin letters, so part of a name is searched for
    // in either language.
    hand::type("NameBox", people[5].name.substr(0, 3));
    hand::tap("Panel_Center_Search/Button_Search");
    hand::wait(1);
    walk.picture("circle-search");
    hand::tap("Found#1");
    hand::wait(1);
    walk.picture("circle-card");
}

}  // namespace

WALK(social) {
    Playground play({}, language);
    // The player lives in the playground's world, so `play` has to outlast this reference.
    localworld::Player& player = play.enterAsVeteran(42);
    hand::wait(1);
    picture("city");
    walkOffers(*this, play.world, player);
    walkChat(*this, play);
    walkFriends(*this, play, player);
    walkMail(*this, play.world, player);
    // Closes the panel that `walkMail` left open, as the next walk begins with a button of the
    // city.
    hand::tap("Button_ContentClose");
    hand::wait(0.5);
    walkLongTexts(*this, play, player);
    walkCircle(*this, play, player);
}
