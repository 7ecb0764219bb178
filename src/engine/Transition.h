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

/// The way from one scene to the next: a picture of the old one leaves, whole or in pieces, while the new one comes.
/// `scene->setTransition` plays it.
class Transition : public Owner {
public:
    /// "FADE", "SLIDEINL", "PAGETURN" and the like.
    static std::vector<std::string_view> names();

    /// Nothing for an unknown name.
    static std::unique_ptr<Transition> make(std::string_view name, double seconds, Picture old,
                                            TransitionOptions options = {});

    /// True when the new scene has arrived.
    bool pass(double seconds);
    /// `drawNew` draws the new scene where it is told to.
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
