#pragma once

#include "framework/Behavior.h"

#include <functional>

/// The board with what the user centre has to announce, line by line in colours and sizes of its own.
class UINoticeController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UINotice", "res/asset/common/atlas/Notice/uiNotice.json"};

    /// The reply that holds the announcement. `closed` is called once, also when there was nothing to show.
    explicit UINoticeController(const Value& reply, std::function<void()> closed = {});

    void onEnter() override;

private:
    void leave();

    const std::string message_;
    std::function<void()> closed_;
};
