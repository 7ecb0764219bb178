#pragma once

#include "framework/Behavior.h"
#include "social/FriendM.h"

/// The player's social circle as figures on three pages. One that is dropped into a hole beside the page stands
/// otherwise to the player from then on: what each hole does depends on the page.
class SocialityController : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UISocialityTab", "res/asset/socialityScene/json/Sociality.json", {.touch = true}};
    void onEnter() override;
    void onStart() override;
    void onExit() override;

    /// Shows the card of another player, out of the server's reply about him. The room that has such cards puts itself
    /// here.
    static std::function<void(const Value& player)>& showCard();

private:
    void wireSearch();
    void showData();
    void setSelect(int page);
    Node& showOneArmature(const Friend& player, int page);
    void placeAtRandom(Node& figure, int page);

    void carry(Node& figure, PlayerId player, const Touch& touch);
    void drop(PlayerId player, Vec2 at);
    void putBack();
    /// Sends a request about the player who was dropped into a hole. When the server refuses, he goes back to his page.
    void change(int requestId, PlayerId player, std::function<void()> agreed, int option = 0);
    void onDelFriend(PlayerId player);
    void onMoveToBlacklist(PlayerId player);

    void onSearch(bool fresh);
    void showSearchResult();
    void showPlayerInfo(PlayerId player);

    int page_ = 0;  // 1 blacklist, 2 friends, 3 applicants; 0 until they are known
    struct {
        Ref<Node> figure;
        int page = 0;
        Vec2 home;
    } carried_;
    std::string searched_;
    int lastPage_ = 0, pages_ = 0;  // of what was found
};
