#pragma once

#include "framework/Behavior.h"

/// Gives the player another name, for diamonds.
class UIChangeNameController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIChangeName", "res/asset/common/atlas/TeamHead/Change.json", {.touch = true}};
    void onEnter() override;

private:
    void showPrice();
    void confirm();

    std::string asked_;  // the name that the server hasn't refused yet. Once it has taken that, asking again is free
};
