#include "tutorial/UIGGWordByWord.h"

#include "base/Text.h"
#include "config/GlobalConfig.h"
#include "engine/Label.h"
#include "engine/Layers.h"
#include "framework/functions.h"
#include "tutorial/GuideLayer.h"

namespace {

constexpr int kTexts = 6;
constexpr Vec2 kStart{40, 320};
constexpr float kSpace = 30, kSize = 24;
constexpr Color kInk{255, 246, 224};
constexpr const char* kNewLine = "|";

/// Simplified Chinese is written character by character, with marks where a line ends. Every other language comes in
/// whole texts, a line each.
struct Pace {
    double interval, fade;  // seconds
};
constexpr Pace kCharacters{0.2, 0.3}, kLines{2, 1};

bool byCharacter() {
    return config::LANGUAGE == "CN";
}

}  // namespace

/// Cuts the story into what is shown at once.
void UIGGWordByWord::readStory() {
    for (int number = 1; number <= kTexts; ++number) {
        const std::string text = getTips(fmt::format("start_word_{}", number));
        if (!byCharacter()) {
            elements_.push_back({fmt::format("{}", fmt::join(split(text, kNewLine), "")), number});
            continue;
        }
        for (std::size_t at = 0; at < text.size();) elements_.push_back({toUtf8(nextCharacter(text, at)), number});
    }
}

void UIGGWordByWord::onAwake() {
    readStory();
    at_ = kStart;
    TouchLayer& layer = root().add<TouchLayer>(guideLayer::kPriority, true);
    layer.setName(getName());
    layer.setZ(guideLayer::kZ);
    layer.add<ColorLayer>().onTouch(*this, [this](const Touch& touch) {
        if (touch.began()) ended_();
    });
    picture_.emplace(layer);
    text_ = &layer.add<Node>();
    text_->setAnchor(0, 0);
    writing_ = every((byCharacter() ? kCharacters : kLines).interval, [this] { writeNext(); });
}

/// The line that is being written always stands at the same height, and the others rise above it.
void UIGGWordByWord::writeNext() {
    const bool first = next_ == 0 || elements_[next_ - 1].story != elements_[next_].story;
    const auto& [element, story] = elements_[next_++];
    if (first) picture_->tell(story);
    if (next_ == elements_.size()) writing_.end();
    if (element == kNewLine || !byCharacter()) {
        at_ = {kStart.x, at_.y - kSpace};
        text_->setY(text_->position().y + kSpace);
    } else {
        at_.x += kSpace;
    }
    if (element == kNewLine) return;
    Label& label = text_->add<Label>(element, kSize, kInk);
    if (!byCharacter()) label.setAnchor(0, 0.5f);
    label.setPosition(at_);
    label.setOpacity(0);
    label.run(fadeIn((byCharacter() ? kCharacters : kLines).fade));
}
