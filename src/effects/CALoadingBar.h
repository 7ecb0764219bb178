#pragma once

#include "framework/Behavior.h"
#include "framework/LoadingBar.h"

#include <optional>

/// A loading bar over a dimmed sky. Its owner tells it how many things are done.
class CALoadingBar : public Behavior {
public:
    void onAwake() override;

    /// Remembers how many are done. The bar only moves when the total is told, too.
    void nextResLoaded(int curLoadingNum, std::optional<int> totalLoadingNum = {});

private:
    int done_ = 0, total_ = 0;
    Ref<Node> sky_;
    Ref<LoadingBar> bar_;
};
