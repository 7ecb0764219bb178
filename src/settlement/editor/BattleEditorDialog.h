#pragma once

#include "engine/Skeleton.h"
#include "settlement/editor/BattleEditorSetting.h"

#include <string>
#include <vector>

/// Lets a developer choose how a figure of the viewer fights, while it shows all movements of that figure.
class BattleEditorDialog : public Behavior {
public:
    /// Takes the place of an earlier dialog on that layer.
    static void open(Node& layer, Skeleton& figure);
    static void hide(Node& layer);

    explicit BattleEditorDialog(Skeleton& figure) : figure_(figure) {}
    void onAwake() override;

private:
    void wireBoxes();
    void showBoxes();
    void showMovement();
    void leaf(float way);
    void setEffectEvent();
    void confirm();

    BattleEditorSetting& setting() const { return *getComponent<BattleEditorSetting>(*figure_); }

    Ref<Skeleton> figure_, preview_;
    std::vector<std::string> movements_;
    std::size_t shown_ = 0;
};
