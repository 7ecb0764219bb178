#pragma once

#include "framework/Behavior.h"

/// The page of the three meals, each of which gives stamina at its time of the day.
class actEatFoodController : public Behavior {
public:
    void onEnter() override;

private:
    void showMeals();
    void showMeal(int meal, int state);
};
