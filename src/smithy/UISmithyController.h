#pragma once

#include "framework/Behavior.h"
#include "framework/SceneM.h"
#include "smithy/DMSmithy.h"

class SmFuseBar;
class SmHeroListBar;
class SmPopupWin;

/// The smithy: gear is strengthened and set with gems, and gems are fused. The screen has three tabs. Each panel is a
/// component of its own, and works on the data and the state that this one keeps.
///
/// The parameters are a state, as `state()` gives it: the tab `planeIdx`, the hero `heroID` and the equipment
/// `equipIdx` with which the screen opens. All of them may be missing.
class UISmithyController : public Behavior {
public:
    static constexpr UIScreen kScreen{"uiSmithy", "res/asset/common/json/uiSmithy.json", {.touch = true}};
    enum Tab { Strengthen = 1, Inlay, Fuse };
    static constexpr const char* kNoPrice = "$$";  // stands in the place of a price while nothing is chosen

    explicit UISmithyController(const Value& params = {});
    void onEnter() override;
    void onExit() override;

    DMSmithy& data() { return data_; }
    /// Whether something can be done with the piece on the open tab.
    bool isReady(const HeroEquip& piece) const;

    void setHero(int heroId) { heroId_ = heroId; }
    void setEquip(int equipId) { equipId_ = equipId; }
    /// The hole that the last request about a gem was for, from 1.
    int slotIdx() const { return slotIdx_; }
    void setSlotIdx(int hole) { slotIdx_ = hole; }

private:
    void reportGuides();
    void showGemPlace();
    void showContents(const Value& reply);
    void openTab(Tab tab);
    Value state() const;

    DMSmithy data_;
    Tab tab_ = Strengthen;
    int heroId_ = 0, equipId_ = 0, slotIdx_ = 0;
    SmHeroListBar* heroes_ = nullptr;
    SmFuseBar* fusion_ = nullptr;
    SmPopupWin* windows_ = nullptr;
};
