#pragma once

#include "framework/Behavior.h"

/// Who the player is: name, level, account and portrait. From here he changes name and portrait, opens the settings and
/// logs out.
class UITeamHeadController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UITeamHead", "res/asset/common/atlas/TeamHead/TeamHead.json", {.touch = true}};
    void onEnter() override;

private:
    void showPlayer();
    void showFigure(int heroId);
    void showPortraits(const Reply& reply);
    void hidePortraits();
    /// The pictures that hang where the portraits appear.
    void showGallery(bool shown);
};
