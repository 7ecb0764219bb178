#pragma once

#include "base/Owner.h"
#include "engine/Renderer.h"

#include <functional>
#include <string_view>
#include <vector>

struct TransitionOptions {
    Color through{0, 0, 0, 255};  // for "FADE"
    bool otherWay = false;        // flips and the page turn the other way round
};

/// The change from one scene to the next. A picture of the old scene leaves, whole or in pieces, while the new one
/// comes. `scene->setTransition` plays it.
class Transition : public Owner {
public:
    /// All names, such as "FADE", "SLIDEINL" and "PAGETURN".
    static std::vector<std::string_view> names();

    /// Gives nothing for an unknown name.
    static std::unique_ptr<Transition> make(std::string_view name, double seconds, Picture old,
                                            TransitionOptions options = {});

    /// Lets time pass. Gives true when the new scene has arrived.
    bool pass(double seconds);
    /// Draws both scenes. `drawNew` draws the new one with the paint that it is given.
    void draw(Renderer& renderer, const Paint& paint, const std::function<void(const Paint&)>& drawNew) const;

    struct Way;
    Transition(const Way& way, double seconds, Picture old, TransitionOptions options);

private:
    void drawOld(Renderer& renderer, const Paint& paint, float gone) const;
    void drawVeil(Renderer& renderer, const Paint& paint, float share) const;

    const Way& way_;
    const double seconds_;
    const Picture old_;
    const TransitionOptions options_;
    double passed_ = 0;
};
