#pragma once

#include "engine/RichText.h"
#include "framework/Behavior.h"
#include "uikit/PopWinM.h"

/// The server refused a purchase. The pop-up that waits for it makes way for the reason.
struct PurchaseRefused {
    int messageId = 0;  // of the reply
};

/// The pop-up that sells the player what he runs short of. It shows the offer when its price has come. From the moment
/// that he agrees, nothing more can be bought until the answer is there.
class UIPopupWinController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIPopupWin",
                                      "res/asset/common/atlas/PopupWindow/PopupWindow.json",
                                      {.touch = true, .priority = -130, .z = 1500}};

    UIPopupWinController(PopWinM::PopupType type, PopWinM::Offer offer) : type_(type), offer_(std::move(offer)) {}
    void onEnter() override;

private:
    struct Figures {
        int price = 0, gain = 0;
        int bought = 0, allowed = 0;  // purchases today
    };
    struct Goods;  // how each kind of pop-up looks, and what it asks the server
    static const Goods& goodsOf(PopWinM::PopupType type);

    Figures figuresIn(const Value& reply) const;
    void askForPrice();
    Value requested() const;
    void showOffer();
    void showNotice(const std::string& text);
    void buy();
    void showSoldOut();
    RichText& newText();
    void fitText(RichText& text);
    void setOk(std::function<void()> function);

    PopWinM::PopupType type_;
    PopWinM::Offer offer_;
    Figures figures_;
    int day_ = 0;         // of the month, on which the offer came
    bool asked_ = false;  // for a purchase, whose answer is still to come
};
