#include "recruit/UIDrawPrizes.h"

#include "uikit/UICommModule.h"

void UIDrawPrizes::onEnter() {
    constexpr int kInRow = 5;
    UICommModule::putRewards(*this, get("Prizes"), prizes_, kInRow);
    onTap("PrizesOk", [this] {
        seen_();
        close();
    });
}
