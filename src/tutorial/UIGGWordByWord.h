#pragma once

#include "framework/Behavior.h"

#include <functional>
#include <string>
#include <vector>

/// Writes the opening story on a black screen, bit by bit. A touch ends it at any moment; it never ends by itself.
class UIGGWordByWord : public Behavior {
public:
    explicit UIGGWordByWord(std::function<void()> ended) : ended_(std::move(ended)) {}
    void onAwake() override;

private:
    void writeNext();

    const std::function<void()> ended_;
    std::vector<std::string> elements_;
    std::size_t next_ = 0;
    Node* text_ = nullptr;
    Vec2 at_;
    Handle writing_;
};
