#pragma once

#include "framework/Behavior.h"
#include "tutorial/StoryPicture.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

/// Writes the opening story on a black screen, bit by bit. A touch ends it at any moment; it never ends by itself.
class UIGGWordByWord : public Behavior {
public:
    explicit UIGGWordByWord(std::function<void()> ended) : ended_(std::move(ended)) {}
    void onAwake() override;

private:
    struct Element {
        std::string text;
        int story;  // the number of the text that it belongs to
    };

    void readStory();
    void writeNext();

    const std::function<void()> ended_;
    std::vector<Element> elements_;
    std::optional<StoryPicture> picture_;
    std::size_t next_ = 0;
    Node* text_ = nullptr;
    Vec2 at_;
    Handle writing_;
};
