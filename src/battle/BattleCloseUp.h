#pragma once

#include "battle/BattleFigure.h"
#include "battle/BattlePace.h"
#include "battle/Battlefield.h"
#include "battle/Cue.h"

/// The presentation of an ultimate: the banner that announces it, and the shade over everybody but the one who acts.
class BattleCloseUp : public Owner {
public:
    BattleCloseUp(Node& scene, Battlefield& field, Node& ground) : scene_(scene), field_(field), ground_(ground) {}
    ~BattleCloseUp() override;

    void banner(const cue::Banner& banner, const std::string& figure, bool own);
    /// Darkens the field. It is light again when as many close-ups have ended as have begun.
    void begin();
    void end();

private:
    Node& scene_;
    Battlefield& field_;
    Node& ground_;
    Ref<Node> banner_, bannerShade_, shade_;
    int count_ = 0;
    Handle pace_;
};
