#pragma once

#include "heroes/DMRole.h"
#include "heroes/UIRoleController.h"

/// The chosen hero's skills: what they do, what the next level costs, and which quality opens the locked ones.
class HeroSkills : public Behavior {
public:
    explicit HeroSkills(UIRoleController& screen) : screen_(screen) {}
    void onEnter() override;

    /// Asks for the skills of all heroes, unless they have come already.
    void sendMsgForOpenSkill();
    /// Asks again for skills that had come already, because the heroes were loaded anew without them.
    void onHeroesLoaded();
    /// Breaks the locks of the skills that the hero's new quality step has opened.
    void onUpdateSkillState();

private:
    void onUpdatePanelSkillBar();
    void onUpdateSkillInfo(int index);
    void showCosts(Node& row, const SkillRecord& skill);
    void showPoints();
    void onClickSkill(int index);
    void upgrade(int index);
    void upgraded(const Reply& reply);
    Node& row(int index);

    UIRoleController& screen_;
    bool known_ = false;       // the server has answered
    bool isOpen_ = false;      // skills are open at the team's level
    int nSelectSkillIdx_ = 0;  // the chosen row, from 0
};
