#pragma once

#include "heroes/UIRoleController.h"

#include <array>

struct Rise;
struct HeroRecord;

/// Turns souls into a new star for the chosen hero, or into a new hero.
class HeroStars : public Behavior {
public:
    explicit HeroStars(UIRoleController& screen) : screen_(screen) {}
    void onEnter() override;

    /// Calls a hero who has enough souls.
    void recruit(int heroId);

private:
    enum Flag { NewStar, Recruit };

    void addStar();
    void send(Flag flag, int heroId);
    void answered(const Reply& reply);
    void welcome(const Value& record, const Value& skills);
    void celebrate(const Value& record);

    UIRoleController& screen_;
    Flag asked_ = NewStar;  // what the last request was about
};

/// The five attributes that grow, before and after a change, in the order in which celebrations show them.
std::array<Rise, 5> risesOf(const HeroRecord& before, const HeroRecord& after);
/// Silences the music for a fanfare and for what the hero has to say.
void playFanfare(int heroId);
