#pragma once

#include "framework/Behavior.h"
#include "framework/LoadingBar.h"

#include <optional>

/// Shows over a dimmed sky how many of something are done. Whoever counts tells it.
class CALoadingBar : public Behavior {
public:
    void onAwake() override;

    /// Both are kept; only a total moves the bar.
    void nextResLoaded(int curLoadingNum, std::optional<int> totalLoadingNum = {});

private:
    int done_ = 0, total_ = 0;
    Ref<Node> sky_;
    Ref<LoadingBar> bar_;
};
