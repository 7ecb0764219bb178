#include "formation/SideTabs.h"

#include "framework/Audio.h"

namespace {

constexpr float kReach = 6;  // of the chosen tab into the frame

}  // namespace

void SideTabs::connect(Behavior& screen, std::initializer_list<std::string_view> names,
                       std::function<void(int index)> chosen) {
    for (const std::string_view name : names) {
        auto& tab = screen.get<CheckBox>(name);
        tabs_.push_back(&tab);
        group_.add(tab);
    }
    left_ = tabs_.front()->position().x;
    chosen_ = std::move(chosen);
    group_.onChange(screen, [this](int index) {
        Audio::playSound("SFX_002");
        show(index);
    });
}

void SideTabs::choose(int index) {
    group_.select(static_cast<std::size_t>(index));
    show(index);
}

void SideTabs::show(int index) {
    for (std::size_t i = 0; i < tabs_.size(); ++i) tabs_[i]->setX(left_ + (static_cast<int>(i) == index ? kReach : 0));
    chosen_(index);
}
