#pragma once

#include "formation/EmbType.h"
#include "framework/Behavior.h"

class EmbConfigurationBar;
class EmRuneShowBar;
class EmUnitHeroShowBar;

/// The formation: who fights, where he stands, and with which runes. The line-up is saved when the player leaves.
class UIEmbattleController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIEmbattle", "res/asset/common/atlas/Embattle/Embattle.json", {.touch = true}};
    explicit UIEmbattleController(EmbType type = EmbType::Normal) : type_(type) {}
    void onEnter() override;

private:
    enum class InfoBar { Skills, Runes };
    void switchInfoBar(InfoBar bar);
    void showLock(const char* button, int building);
    void showTip();
    void upDateLineup();
    void selectedHero();
    void showRunes();
    void showPower(int power);

    const EmbType type_;
    EmUnitHeroShowBar* hero_ = nullptr;
    EmRuneShowBar* runes_ = nullptr;
    EmbConfigurationBar* places_ = nullptr;
    bool isLoaded_ = false;  // the line-up has come
};
