#pragma once

#include "engine/Button.h"
#include "framework/Behavior.h"
#include "heroes/HeroPanelState.h"

/// The hero screen. Its first page lists the player's heroes and those he could recruit. The second one shows a hero,
/// who can be trained, dressed and advanced there.
///
/// This controller opens the pages and leads to other screens. Each matter of a page has a component of its own, which
/// works on DMRole and is told by the events of that model what has changed.
class UIRoleController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIRole", "res/asset/common/atlas/uiRole/uiRole.json", {.touch = true}};
    /// Takes the state that the screen had when the player left it for another one.
    explicit UIRoleController(const Value& lastState = {}) : lastState_(HeroPanelState::read(lastState)) {}
    void onEnter() override;

    // For the components of the screen

    /// The state to which the player will come back.
    HeroPanelState& state() { return state_; }
    /// The state that the screen was opened with.
    const HeroPanelState& lastState() const { return lastState_; }
    /// Opens the page of the hero at that place.
    void clickHeroHandle(int place);
    /// Switches between the hero's gear and values, and the potions that he can take.
    void showUpLevelPanel(bool show);
    /// Shows the hero's skills, or else who he is.
    void changeSkillOrAttrPanel(bool skills);
    /// Opens the panel of one of the three tabs: "Btn_Attr", "Btn_Skill" or "Btn_History".
    void showTab(std::string_view chosen);
    /// Leaves for another feature, from which the player comes back here.
    void leaveFor(const char* menuId, const Value& params = {});
    /// Wires a control of the hero's page. While the story of a bond covers the page, its tap only closes the story.
    void onControl(std::string_view widget, std::function<void()> function, const char* sound = "SFX_002") {
        onControl(get(widget), std::move(function), sound);
    }
    void onControl(Node& widget, std::function<void()> function, const char* sound = "SFX_002");

private:
    void wireButtons();
    void showHeroes(const Value& reply);
    void restore();
    void showPage(bool hero);
    void showList();
    void showSides();
    void showFetterButton();
    void askForSkillPoints();
    void reportToGuides();

    HeroPanelState lastState_;
    HeroPanelState state_;
    Ref<Label> title_;
    Ref<Node> backToCity_;  // on the list; a hero's page has an arrow of its own, which leads to the list
    bool fettersJustOpened_ = false;
    bool loaded_ = false;  // the heroes are here, and later answers bring them anew
};

/// Posted when the hero's page changes between his gear and the potions.
struct LevelUpModeChanged {
    bool on = false;
};
/// Posted when the player moves on to another hero or page: effects on the old one end.
struct HeroPageLeft {};
