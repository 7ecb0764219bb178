#pragma once

#include "framework/Behavior.h"

#include <functional>

/// The board that shows an announcement of the user centre. Each of its lines has its own colour and size.
class UINoticeController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UINotice", "res/asset/common/atlas/Notice/uiNotice.json"};

    /// Takes the reply that holds the announcement. `closed` is called once, also when there is nothing to show.
    explicit UINoticeController(const Value& reply, std::function<void()> closed = {});

    void onEnter() override;

private:
    void leave();

    const std::string message_;
    std::function<void()> closed_;
};
