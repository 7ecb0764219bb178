#pragma once

#include "framework/Behavior.h"

#include <functional>
#include <string>

/// The window in which the desktop's store asks whether to buy something. As on a phone, it doesn't belong to the game:
/// it lies over everything, even over the cover under which the game waits for the store.
class PayWindow : public Behavior {
public:
    /// Opens the window in the place of an older one. It closes with its answer, or when `asks` ends.
    static void open(Owner& asks, const std::string& product, std::function<void(bool agreed)> answer);

    PayWindow(std::string product, std::function<void(bool)> answer)
        : product_(std::move(product)), answer_(std::move(answer)) {}
    void onAwake() override;

private:
    void answer(bool agreed);

    const std::string product_;
    const std::function<void(bool)> answer_;
};
