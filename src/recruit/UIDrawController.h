#pragma once

#include "framework/Behavior.h"
#include "recruit/DrawChest.h"

/// The altar with the chest for coins and the chest for diamonds. The player opens them once or ten times at once, and
/// the presentation of the draw lies over this screen.
class UIDrawController : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UIDrawHero", "res/asset/common/atlas/uiDrawHero/uiDrawHero.json", {.touch = true}};
    void onEnter() override;
    void onExit() override;

    void setCloseBtnTouchEnabled(bool on);
    /// Asks the server for a draw. Nothing can be touched until the answer.
    void draw(DrawMgr::DrawType type);

private:
    /// The widgets that tell of one chest.
    struct Offer {
        const DrawChest& chest;
        const char *one, *ten;  // buttons
        const char *costOne, *costTen, *sign, *wait, *waitCaption;
    };
    static const Offer kOffers[2];

    void press(DrawMgr::DrawType type);
    void startCountdown();
    void showOffers() const;
    void showBest() const;
    void show(const Offer& offer) const;
    void showPrice(const char* label, const DrawChest& chest, int price) const;
    /// Says on the chest for diamonds that a hero is among ten, or that the first draw brings one.
    void showPromise();
    void switchButtons(bool on);
    void reveal();

    Ref<Node> back_;
    Handle countdown_, waiting_;
    bool told_ = false;  // the server has said which draws are free
};
