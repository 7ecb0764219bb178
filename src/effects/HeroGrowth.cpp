#include "effects/HeroGrowth.h"

#include "effects/LightOutline.h"
#include "effects/MagicCircle.h"
#include "effects/Players.h"
#include "framework/Audio.h"
#include "framework/functions.h"

namespace {

constexpr Vec2 kBeside{73, -17}, kInFront{0, -80};  // where the hero comes from, and where he stands
constexpr double kCanvas = 10, kStep = 12, kFlash = 59, kSigns = 72, kSparks = 73, kRows = 85, kOpen = 150;  // frames
const double kLeave = FramesToSecond(7), kGone = FramesToSecond(10);

}  // namespace

void HeroGrowth::onAwake() {
    Node& middle = root().add<Node>();
    middle_ = middle;
    middle.setPosition(root().size().center());

    fading_ = {cae::BlackCanvas({.node = middle, .delayframes = kCanvas})};
    circle_ = middle.attach(newMagicCircle("magiccircle", hero_.gradeBefore, hero_.gradeAfter));
    circle_->setAdditive(true);
    fading_.push_back(cae::PlayJsonAnim("gear_signs", fmt::format("show_{}", hero_.gradeAfter),
                                        {.node = middle, .delayframes = kSigns, .z = 1}));
    Node& light = middle.add<LightOutline>();
    light.setZ(2);
    Skeleton& hero = cae::CreateRole(light, hero_.rolename, kBeside);
    figure_ = hero;
    const double step = FramesToSecond(5);
    hero.run(sequence(
        {delay(FramesToSecond(kStep)), together({scaleTo(step, 1.3f), moveTo(step, kInFront)}).ease(Ease::SineOut)}));

    for (const Ref<Node>& shown : celebrate(middle, hero)) fading_.push_back(shown);
    cae::StrongFlash({.node = middle, .delayframes = kFlash, .z = 4});
    cae::RisingParticles({.node = middle, .delayframes = kSparks, .duration = 0.5, .pos = {-25, -50}, .z = 5});
    performWithDelay([this] { showRows(); }, FramesToSecond(kRows));
    auto letGo = [this] { leave(); };
    performWithDelay([this, letGo] { onTap(root(), letGo, ""); }, FramesToSecond(kOpen));
}

void HeroGrowth::readAhead(Owner& screen) {
    for (const char* figure : {"BlackCanvas", "magiccircle", "gear_signs", "strongflash", "quality_light", "splinters",
                               "star_rays", "shengxing_stars"})
        cae::readAhead(figure, screen);
    for (const char* title : {"shengjie_success", "shengxing_success"}) cae::readAhead(cae::inLanguage(title), screen);
}

void HeroGrowth::showRows() {
    constexpr float kLeft = -142, kApart = 30;
    float y = topRow();
    std::size_t row = 0;
    for (const char* name : {"blood", "phy_def", "magic_def", "attack", "speed"}) {
        auto [before, after] = hero_.props[row++];
        rows_.push_back(cae::PropertyUp(*middle_, getTips(name), before, after, {kLeft, y}));
        y -= kApart;
    }
}

void HeroGrowth::leave() {
    if (std::exchange(leaving_, true)) return;
    Audio::stopAllSounds();
    Audio::resumeMusic();
    for (const Ref<Node>& shown : fading_) shown->run(fadeTo(kLeave, 0));
    for (const Ref<Node>& row : rows_) row->setVisible(false);
    circle_->run(leaveCircle());
    figure_->run(together({scaleTo(kLeave, 1), moveTo(kLeave, kBeside)}));
    performWithDelay(
        [&panel = root(), func = hero_.func] {
            panel.remove();
            if (func) func();
        },
        kGone);
}
