#pragma once

#include "engine/Hand.h"
#include "engine/Layers.h"
#include "engine/Stage.h"

#include <gtest/gtest.h>

/// For tests that play by `hand`. Each begins with an empty scene. Use OnStage for tests that count frames, look at
/// pixels or expect error lines.
class StageTest : public testing::Test {
protected:
    StageTest() {
        stage::close();
        hand::begin();
        stage::replace(std::make_unique<Scene>());
    }
    ~StageTest() override { stage::close(); }

    static Scene& scene() { return *stage::current(); }

    Owner owner;
};
