#pragma once

#include "recruit/PubCarousel.h"

/// The pub. The player gathers souls for a hero until he joins or gains a star: a few times a day for coins, and for
/// diamonds as often as he likes.
class UIPubController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIPub", "res/asset/common/json/uiPub.json", {.touch = true}};
    void onEnter() override;
    void onExit() override;

private:
    void onList(const Reply& reply);
    void onNoList(const Reply& reply);
    void onGathered(const Reply& reply);

    void switchButtons(bool on);
    void gather();
    void gatherForDiamonds();
    void request(bool forDiamonds);

    PubHero& hero() { return pub_.PubInfo[static_cast<std::size_t>(carousel_->chosen())]; }
    void showHero();
    void showProgress(int souls, int needed);
    void showCounts();
    void showRest();
    void showHeroInfo();

    /// Asks whether to pay diamonds. The question stays open until `closePopups`.
    void ask(const std::string& before, int diamonds, const std::string& after, std::function<void()> pay);
    void openPopup(const char* name);
    void closePopups();

    PubRecord pub_;
    bool sellsRest_ = false;  // the open question is whether to pay for the end of the wait
    Ref<PubCarousel> carousel_;
    Handle countdown_;
};
