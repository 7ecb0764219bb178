#pragma once

#include "engine/Skeleton.h"
#include "engine/Sprite.h"
#include "settlement/editor/BattleEditorSetting.h"

#include <string>
#include <vector>

/// The developers' viewer of figures. All figures stand in a row along the lower edge. One that is dragged onto the
/// stage attacks from the left half, and defends on the right one. Only `MenuM::clickEditor` opens it, and no button
/// calls that.
class BattleEditorScene : public Behavior {
public:
    void onEnter() override;
    void onUpdate(double seconds) override;

private:
    /// How a figure has come to where it is.
    enum Place { InList, FirstDrag, OnStage };

    void createList();
    Node& createScrollViewItem(Node& list, const std::string& figure);
    void onItemTouch(Node& item, const Touch& touch);
    void takeOut(Node& item);
    void abandon(Node& item, Vec2 at);
    void onTouchEnd(Node& item, Vec2 at);
    void takeAway(Node& item);
    void start();

    Ref<Sprite> ground_;
    Ref<Node> stage_;
    BattleEditorTeams teams_;
    bool isRunning_ = false;
    double sinceStep_ = 0;
    float scrolled_ = 0;
};
