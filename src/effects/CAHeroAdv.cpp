#include "effects/CAHeroAdv.h"

#include "catalogue/ItemM.h"
#include "effects/HeroGrowth.h"
#include "effects/Players.h"
#include "framework/ResM.h"

#include <cmath>
#include <numbers>

namespace {

constexpr double kFirstPiece = 22, kSwirl = 46, kCracks = 67, kTitle = 77;  // frames

/// Where the pieces stand round the hero, clockwise from the top.
Vec2 placeOf(std::size_t piece) {
    constexpr float kRadius = 200;
    const float angle = static_cast<float>(piece % 6) * std::numbers::pi_v<float> / 3;
    return {kRadius * std::sin(angle), kRadius * std::cos(angle)};
}

/// A worn piece appears with a stamp, waits for the others, and swirls into the hero.
void addPiece(Node& middle, int item, std::size_t number) {
    auto& slot = middle.add<Sprite>(res::common("comm_slot"));
    slot.setZ(1);  // behind the hero
    slot.setPosition(placeOf(number));
    slot.setScale(3);
    slot.setOpacity(0);
    if (item > 0) {
        slot.add<Sprite>(ItemM::getIconPath(item)).setPosition(42, 42);
        slot.add<Sprite>(ResM::getFramePath(ResM::getPname(ItemM::getIcon2(item)))).setPosition(42, 42);
    }
    const double begin = kFirstPiece + 2 * static_cast<double>(number);
    const double stamp = FramesToSecond(4);
    slot.run(sequence({delay(FramesToSecond(begin)), together({scaleTo(stamp, 0.9f), fadeIn(stamp)}),
                       delay(FramesToSecond(kSwirl - begin - 4)), moveTo(FramesToSecond(10), placeOf(number + 2)),
                       moveTo(FramesToSecond(8), {}), delay(FramesToSecond(3)), removeSelf()}));
}

class Celebration : public HeroGrowth {
public:
    explicit Celebration(const CAHeroAdv::Advance& told)
        : HeroGrowth({told.rolename, told.props, told.oldlevel, told.level, told.func}),
          items_(told.items),
          level_(told.level) {}

protected:
    std::vector<Ref<Node>> celebrate(Node& middle, Skeleton&) override {
        for (std::size_t i = 0; i < items_.size(); ++i) addPiece(middle, items_[i], i);
        return {cae::PlayJsonAnim("quality_light", fmt::format("show_{}", level_),
                                  {.node = middle, .delayframes = kCracks}),
                cae::PlayJsonAnim("splinters", "show", {.node = middle, .delayframes = kCracks, .z = 5}),
                cae::ShengjieSuccess({.node = middle, .delayframes = kTitle, .pos = {0, 200}, .z = 6})};
    }
    float topRow() const override { return -130; }
    Action leaveCircle() const override { return scaleTo(FramesToSecond(7), 0); }

private:
    std::array<int, 6> items_;
    int level_;
};

}  // namespace

void CAHeroAdv::Create(Node& parent, const Advance& advance) {
    coverWith<Celebration>(parent, advance);
}
