#pragma once

#include "framework/Behavior.h"
#include "smithy/SmithyEvents.h"

class UISmithyController;

/// The windows of the smithy: which gem to set, which one to take out, and whether to risk a fusion. One is open at a
/// time.
class SmPopupWin : public Behavior {
public:
    explicit SmPopupWin(UISmithyController& screen) : screen_(screen) {}
    void onEnter() override;

    /// The smithy has new records. An open window stays while it still offers something, and speaks of them.
    void renew();

private:
    enum class Deed { Set, Remove };

    void show(const char* window);
    void closeWindow();
    void openGems(Deed deed, HeroEquip* equip, int hole);
    void listGems();
    bool isDue() const;
    bool canFuse() const;
    void listFitting();
    void listInlaid();
    void showGem(Node& cell, int gem);
    void pick(Node& cell, int gem, int hole);
    void confirm();
    void askFusion(const UpDateProbabilityShow& fusion);
    void fuse();

    UISmithyController& screen_;
    Deed deed_ = Deed::Set;
    HeroEquip* equip_ = nullptr;
    int piece_ = 0;           // its `idx`
    int hole_ = 0, gem_ = 0;  // picked; 0 for none
    UpDateProbabilityShow fusion_;
};
