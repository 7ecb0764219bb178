#pragma once

#include "framework/Behavior.h"
#include "recruit/DrawChest.h"
#include "recruit/DrawResults.h"
#include "recruit/UnseenDraws.h"
#include "uikit/UICommModule.h"

#include <array>

/// Opens a draw like a present: the chest bursts, ten wrapped cards fly out of it onto a tray, and light comes out of
/// them before their gifts do. It lies over the draw screen until the player leaves it or draws again.
class DrawShow : public Behavior {
public:
    static constexpr const char* kLayer = "DrawShow";  // the node that lies over the draw screen meanwhile

    DrawShow(const DrawChest& chest, bool ten) : chest_(chest), ten_(ten) {}
    void onEnter() override;
    void onExit() override;

protected:
    static constexpr int kCards = 10;
    static constexpr Vec2 kShown{482, 450};  // where a card is held up to be looked at
    static constexpr double kTurns = 0.6;    // seconds

    /// All cards lie on the tray.
    virtual void dealt() = 0;

    /// Keeps touches away for so many seconds, and then calls the function.
    void step(double seconds, std::function<void()> then);

    const DrawChest& chest() const { return chest_; }
    Node& layer() const { return *layer_; }
    Node& tray() const { return *tray_; }
    /// The card on a place, from 1: the upper row first, each from left to right.
    Node& card(int place) const { return *cards_[static_cast<std::size_t>(place) - 1]; }
    static Vec2 placeOf(int place);

    /// Puts the gift into a card. It comes to light when the card turns. What the player has won shows its count, or a
    /// hero in his full glory.
    Icon* wrap(int place, const RewardEntry& gift, bool won);
    /// Turns a card over. The light has its full size at 1.
    void turn(int place, float light);
    /// Takes a card off the tray, so that it can move and stay while the tray is away.
    void lift(int place);
    /// Lets the light of its gift turn behind a card. Over a description it is smaller, so that the text stays clear.
    static constexpr float kOverText = 0.62f;
    void shine(int place, const DrawnThing& gift, float size = 1);
    void dim(int place);
    /// Lets the hero step out of the light over the whole screen, and calls the function when the player has tapped.
    void showHero(const DrawnThing& hero, bool owned, std::function<void()> closed);
    /// Writes into a box what a gift is, and how many the player had.
    void describe(Node& box, const DrawnThing& gift);

    /// Offers the player another draw and the way back, when everything lies open.
    void offerAnother();

private:
    /// A caption of the chest that makes way.
    struct Caption {
        Ref<Node> node;
        Vec2 home;
    };

    void openChest();
    void deal();
    void glideOff(const char* caption, float way);
    void glideBack();
    void tidyUp();
    void leave();
    void drawAgain();

    const DrawChest& chest_;
    const bool ten_;
    const int prizes_ = UnseenDraws::latest();
    Ref<Node> layer_, tray_;
    std::array<Ref<Node>, kCards> cards_;
    std::vector<Caption> captions_;
    Handle music_;
};
