#pragma once

#include "formation/EmbType.h"
#include "framework/Behavior.h"

class EmbSelectionBar;

/// The hero pool was closed. The line-up may be another one.
struct UpDateLineup {};

/// The hero pool: chooses who stands in the line-up. The way back saves the line-up.
class UIEmbSelController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIEmbSelection",
                                      "res/asset/common/atlas/Embattle/EmbSelection.json",
                                      {.touch = true, .priority = -129, .z = 1000}};
    explicit UIEmbSelController(EmbType type = EmbType::Normal) : type_(type) {}
    void onEnter() override;

private:
    void touchHero(int heroId);
    void showFighters();
    void leave();
    void closePlane();

    const EmbType type_;
    EmbSelectionBar* heroes_ = nullptr;
};
