#pragma once

#include "effects/cae.h"
#include "engine/OnStage.h"
#include "framework/SceneM.h"
#include "framework/TestFiles.h"

/// For tests of effects. They find the painted figures, and screens can be opened over their scene.
class EffectsTest : public OnStage {
protected:
    void SetUp() override {
        OnStage::SetUp();
        SceneM::pushScene(std::make_unique<Scene>());
        frame();
    }
    void TearDown() override {
        SceneM::giveTouchesBack();
        OnStage::TearDown();
    }
    /// Lets so many frames of the effects' clock pass.
    void passFrames(double frames) { pass(FramesToSecond(frames)); }
    static void tap(Vec2 at) {
        touches::begin(at);
        touches::end(at);
    }

    TestFiles files_;
};
