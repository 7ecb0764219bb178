#include "activity/actEatFoodController.h"

#include "activity/ActivityMainController.h"
#include "activity/DMEatFood.h"
#include "engine/Button.h"
#include "framework/ResM.h"
#include "framework/functions.h"
#include "messages/MsgID.h"

namespace {

constexpr int kMeals = 3;
constexpr const char* kDishes[kMeals] = {"activity_breakfast", "activity_lunch", "activity_dinner"};
constexpr Color kInTheDark{0x8c, 0x84, 0xb0};

std::string frameOf(int meal) {
    return fmt::format("Image_{}", "abc"[meal - 1]);
}

}  // namespace

void actEatFoodController::onEnter() {
    get<Label>("Label_title").setText(getTips("time_get_strength"));
    for (int meal = 1; meal <= kMeals; ++meal)
        onTap(get(frameOf(meal)).get("button"), [meal] {
            ActivityMainController::openActivityReward(ActivityQueue::EatFood, DMEatFood::getIDByIndex(meal));
        });
    showMeals();
    listen(msgid_P_OPACTIVITYPAGE_ACK, [this] { showMeals(); });
    listen<OpenActivityReward_success>([this](const OpenActivityReward_success& claimed) {
        if (claimed.RewardQueueID != ActivityQueue::EatFood) return;
        for (int meal = 1; meal <= kMeals; ++meal)
            if (DMEatFood::getIDByIndex(meal) == claimed.item) showMeal(meal, ActivityItem::Claimed);
    });
}

void actEatFoodController::showMeals() {
    for (int meal = 1; meal <= kMeals; ++meal) {
        Node& frame = get(frameOf(meal));
        frame.get<Label>("Image_name").setText(DMEatFood::getNameByIndex(meal));
        frame.get<Label>("Label_time").setText(DMEatFood::getTimeByIndex(meal));
        showMeal(meal, DMEatFood::getStateByIndex(meal));
    }
}

void actEatFoodController::showMeal(int meal, int state) {
    if (state < ActivityItem::NotYet || state > ActivityItem::Missed) return;
    Node& frame = get(frameOf(meal));
    const bool ready = state == ActivityItem::Claimable, eaten = state == ActivityItem::Claimed;
    frame.get<Sprite>("Image_bg").setPicture(res::common(ready ? "activity_booth_lit" : "activity_booth"));
    frame.get("Steam").setVisible(ready);
    const bool closed = eaten || state == ActivityItem::Missed;
    frame.get("Panel_mask").setVisible(closed);
    frame.get<Sprite>("Dish").setPicture(res::common(eaten ? "activity_eaten" : kDishes[meal - 1]));
    frame.get("Dish").setColor(closed ? kInTheDark : Color{});
    auto& button = frame.get<Button>("button");
    button.setVisible(ready || eaten);
    button.setEnabled(ready);
    button.get<Sprite>("btnImage").setPicture(res::picture(eaten ? "comm_enjoyedText_cn" : "comm_enjoyingText_cn"));
    frame.get("Status").setVisible(!button.visible());
    frame.get<Label>("Label_making").setText(getTips(state == ActivityItem::Missed ? "come_tomorrow" : "cooking"));
}
