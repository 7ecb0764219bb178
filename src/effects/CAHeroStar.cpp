#include "effects/CAHeroStar.h"

#include "effects/HeroGrowth.h"
#include "effects/Players.h"
#include "engine/Snapshot.h"
#include "engine/Sprite.h"
#include "framework/Audio.h"

namespace {

constexpr double kTitle = 77, kLanding = 92;  // frames
constexpr Vec2 kGround{0, -110};

/// All likenesses show one picture of the hero. Of a figure, the light of its parts would add up to white where they
/// overlap. The picture is twice as large as the hero, because likenesses begin so close to the player's eye.
constexpr float kSharper = 2;
constexpr Size kLikeness{600, 460};
constexpr Vec2 kFeet{300, 40};

Picture likenessOf(const std::string& rolename) {
    Node canvas;
    cae::CreateRole(canvas, rolename, kFeet).setScale(kSharper);
    return snapshot(canvas, {0, 0, kLikeness.width, kLikeness.height});
}

/// A likeness of light falls from outside into the hero.
void addLikeness(Node& middle, const Picture& shown, Vec2 from, double frame) {
    Sprite& likeness = middle.add<Sprite>(shown);
    likeness.setAnchor(kFeet.x / kLikeness.width, kFeet.y / kLikeness.height);
    likeness.setPosition(from);
    likeness.setZ(3);
    likeness.setAdditive(true);
    likeness.setScale(3 / kSharper);
    likeness.setOpacity(0);
    const double fall = FramesToSecond(11), appear = FramesToSecond(4);
    likeness.run(sequence({delay(FramesToSecond(frame)),
                           together({moveTo(fall, {}).ease(Ease::SineIn), scaleTo(fall, 0.2f / kSharper),
                                     sequence({fadeTo(appear, 200), fadeTo(fall - appear, 255)})}),
                           removeSelf()}));
}

class Celebration : public HeroGrowth {
public:
    explicit Celebration(const CAHeroStar::NewStar& told)
        : HeroGrowth({told.rolename, told.props, told.oldcoloridx, told.coloridx, told.func}),
          rolename_(told.rolename),
          stars_(told.level) {}

protected:
    std::vector<Ref<Node>> celebrate(Node& middle, Skeleton& hero) override {
        Audio::resumeMusic();
        const Picture likeness = likenessOf(rolename_);
        for (auto [frame, places] : {std::pair{36, std::vector<Vec2>{{-450, 300}, {450, 300}, {0, -350}}},
                                     {41, {{-450, -300}, {450, -300}}},
                                     {48, {{-450, 300}, {450, 300}}},
                                     {53, {{-450, -300}, {450, -300}}}})
            for (const Vec2 place : places) addLikeness(middle, likeness, place, frame);

        // The newest star lands so heavily that the hero hops.
        hero.run(sequence({delay(FramesToSecond(kLanding)), jumpBy(FramesToSecond(4), {}, 4, 1)}));
        return {cae::PlayJsonAnim("star_rays", "show", {.node = middle, .delayframes = kLanding, .pos = kGround}),
                cae::ShengxingSuccess({.node = middle, .delayframes = kTitle, .pos = {0, 200}, .z = 6}),
                cae::ShengxingStars({.node = middle, .delayframes = kTitle, .pos = kGround, .z = 15}, stars_)};
    }
    float topRow() const override { return -155; }
    Action leaveCircle() const override { return fadeTo(FramesToSecond(7), 0); }

private:
    std::string rolename_;
    int stars_;
};

}  // namespace

void CAHeroStar::Create(Node& parent, const NewStar& star) {
    coverWith<Celebration>(parent, star);
}
