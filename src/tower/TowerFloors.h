#pragma once

#include "framework/Behavior.h"

#include <functional>
#include <vector>

class ScrollView;
class Sprite;

/// The tower itself: every floor up to the current one, the chests between them, and a hat on top.
class TowerFloors : public Behavior {
public:
    /// Four carved heads repeat from floor to floor. The last one hangs upside down.
    static constexpr int kHeads = 4;
    /// What the picture of a floor's head can show, for `headOf`
    static constexpr const char *kAsleep = "res/asset/towerScene/atlas/tower_body_new_",
                                *kAwake = "res/asset/towerScene/atlas/tower_awake_",
                                *kBlinking = "res/asset/towerScene/atlas/tower_blink_",
                                *kGuard = "res/asset/towerScene/atlas/tower_guard_";
    /// Gives the path of a floor's head in one of the states above.
    static std::string headOf(std::string_view kind, int floor);
    static float turnOf(int floor) { return floor % kHeads == 0 ? 180 : 0; }

    /// The function is called when the player taps on the floor that he fights for next.
    explicit TowerFloors(std::function<void()> pressed) : pressed_(std::move(pressed)) {}
    void onEnter() override;
    void onUpdate(double seconds) override;

    /// Builds the tower up to a floor, in place of the one that stood there. A falling tower falls to its end first.
    void setFloorNum(int num);
    /// The chest on top was opened: its floor comes in over it.
    void openBoxOver();
    /// Lets everything fall, and then begins again with the first floor.
    void removeAllFloor();
    /// True from the beginning of the fall until the first floor comes.
    bool falling() const { return m_nResetFlag_; }

private:
    Node& createNewFloor();
    Sprite& createNewBox(bool closed);
    void addNewFloor();
    void showCurrentFloor(Node& floor);
    void showReward(Node& floor);
    void playOpenBox();
    void fall();
    void clear();
    void placeTop();
    void growScene();
    void showWays();
    Node& floorAt(int number) const;

    const std::function<void()> pressed_;
    int floor_ = 0;     // the number of the highest floor that stands
    float height_ = 0;  // where the next floor or chest begins
    std::vector<Ref<Sprite>> tBoxList_;
    Ref<Sprite> imgCurOpenBox_;  // the closed chest on top
    bool m_nResetFlag_ = false;  // the tower falls after a reset
    double fallTicks_ = 0;       // that are still to be counted
    float m_fTime_ = 0;          // of the fall
};
