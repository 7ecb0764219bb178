#pragma once

#include "framework/Behavior.h"
#include "framework/LoadingBar.h"

#include <optional>

/// A loading bar over a dimmed sky. Its owner tells it how many things are done.
class CALoadingBar : public Behavior {
public:
    void onAwake() override;

    /// Shows how much is done. Without a total the bar stays as it is.
    void nextResLoaded(int curLoadingNum, std::optional<int> totalLoadingNum = {});

private:
    Ref<Node> sky_;
    Ref<LoadingBar> bar_;
};
