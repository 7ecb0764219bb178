#pragma once

/// What the player means to feed a hero, and how far that would bring him. A hero may go to the end of his team's
/// level. While he hasn't reached that level, a potion may also carry him beyond it.
class LevelPlan {
public:
    struct Potion {
        int id = 0, value = 0;  // the experience that one gives
        int nNum = 0;           // that are still free
        int nUseNum = 0;        // that are chosen
    };
    /// Why nothing was chosen: both reasons may hold.
    struct Refusal {
        bool noneLeft = false, levelFull = false;

        explicit operator bool() const { return noneLeft || levelFull; }
    };

    LevelPlan() = default;
    LevelPlan(int level, int exp, int teamLevel) : nLevel(level), nExp(exp), teamLevel_(teamLevel) {}

    Refusal add(Potion& potion);
    /// Chooses as many of these potions as the team's level allows.
    Refusal addAll(Potion& potion);
    /// Puts one of these potions back. Gives false when none was chosen.
    bool takeBack(Potion& potion);

    int nLevel = 0, nExp = 0;  // that the hero would reach; the experience counts from the beginning of the level
    int nAddExp = 0;           // that the chosen potions give

private:
    bool isFullFor(const Potion& potion) const;
    void use(Potion& potion, int count);

    int teamLevel_ = 0;
};
