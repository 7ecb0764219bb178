#pragma once

#include "framework/Behavior.h"

#include <functional>
#include <optional>
#include <variant>
#include <vector>

/// Lets things pop in one after another. Between them it can call functions, which take a turn like a thing:
///
///     addComponentAs<CAFadeScale>(root(), "TitlePop", CAFadeScale::Param{
///         .obList = {&title, [this] { ring(); }, &prize}, .unitBigScale = 3, .scaleTime = 0.2, .unitFadeTime = 0.2});
class CAFadeScale : public Behavior {
public:
    using Unit = std::variant<Node*, std::function<void()>>;
    struct Param {
        std::vector<Unit> obList = {};
        float realSize = 1;                         // the scale at which a thing comes to rest
        float unitBigScale = 1;                     // the scale from which it comes, as a part of `realSize`
        double scaleTime = 0;                       // seconds from one to the other
        double unitFadeTime = 0;                    // seconds in which it fades in, and until the next turn
        std::optional<double> unitReturnTime = {};  // seconds in which it comes back from being a little too small
    };

    explicit CAFadeScale(const Param& param);
    void onAwake() override;

private:
    void unitAction(std::size_t turn);
    void popIn(Node& thing) const;

    std::vector<std::variant<Ref<Node>, std::function<void()>>> units_;
    Param param_;
};
