#pragma once

#include "base/Owner.h"
#include "base/Value.h"

#include <functional>
#include <string>
#include <vector>

/// Something that the store sells for real money. A part in round brackets stands out in its texts.
struct VipGood {
    enum Kind { Diamonds, MonthCard, QuarterCard, YearCard, LifetimeCard };

    std::string productId;  // the store's name for it
    double price = 0;       // yuan
    std::string goodName, goodDesc;
    std::string goodDesc2;  // a card's second line; what is told of diamonds after their first purchase
    std::string icon;       // a key among the common pictures
    int monthFlag = Diamonds;
    bool wasBought = false;  // by this player
    bool isRecommend = false;
};

/// The user centre has confirmed a purchase, or knew it already. Its diamonds come with OnRechargeSuccess.
struct OnBuyMonthCardResult {
    std::string productId;
};

/// Purchases for real money. Whoever sells something calls `buy` and nothing else:
///
///     onTap("BuyBtn", [] { RechargM::buy(RechargM::kMonthCard); });
///     listen<OnBuyMonthCardResult>([this](const auto& bought) { if (bought.productId == RechargM::kMonthCard) ... });
///
/// A purchase that was paid is never lost. Until the user centre has confirmed it, the store hands over its receipt at
/// each log-in, and `Receipts` has it checked.
namespace RechargM {

inline constexpr const char* kMonthCard = "BuyMonthCard";

void init();
void cleanup();

/// Lets the player buy a product at the store. Asks for the list of products first if it isn't there yet.
void buy(const std::string& productId);
/// The store has ended the purchase without a payment.
void purchaseEnded();

/// Asks the user centre what is on sale. `done` gets nullptr when no list comes.
Handle requestList(Owner& asks, std::function<void(const std::vector<VipGood>* goods)> done);
/// Sets the products that can be bought.
void setVipGoodProp(std::vector<VipGood> goods);
/// Gives nullptr for a product that isn't on that list.
const VipGood* getDB(const std::string& productId);

/// The product that the player is buying, or "0". It is remembered when the program ends.
const std::string& getProductID();
void setProductID(const std::string& productId);

}  // namespace RechargM
