/*
 * Shows the tree's heart asleep, beating, or awake with the multiple of the rewards, and fills the
 * saps that lead to them. Each change of state goes through `calmDown` first, which ends the
 * motions and the lock of the state before. `spin` lets the numbers run and hands over to `stop`,
 * which settles on the result.
 */
#include "soultree/TreeHeart.h"

#include "engine/Digits.h"
#include "framework/ResM.h"

namespace {

constexpr double kTick = 1.0 / 60;  // a number is seen for so long
constexpr int kHighest = 9, kRounds = 3;
constexpr int kShortEnd = 3;  // so many numbers at least run after the last full round
constexpr int kRewards = 4;
constexpr double kSapRuns = 0.4;
constexpr Color kGreen{32, 255, 0}, kYellow{255, 255, 0};
constexpr int kBeating = 1;  // the tag of the motion

}  // namespace

void TreeHeart::onAwake() {
    sleep();
}

void TreeHeart::sleep() {
    calmDown();
    get<Sprite>("HeartLight").setPicture(res::picture("ygod_sleep"));
    get("Glow").setVisible(false);
    get("Image_QuestionMark").setVisible(true);
    get("Image_PrizeMultiple").setVisible(false);
    feed(0);
}

void TreeHeart::show(int multiple) {
    calmDown();
    wake();
    get<Digits>("Multiple").setNumber(std::max(multiple, 0));
    feed(100);
}

void TreeHeart::beat() {
    calmDown();
    get("Image_QuestionMark").setVisible(false);
    get("Image_PrizeMultiple").setVisible(false);
    feed(0);
    get("Heart").run(
        sequence({scaleTo(0.12, 1.07f).ease(Ease::SineOut), scaleTo(0.2, 1).ease(Ease::SineInOut)}).forever(),
        kBeating);
}

void TreeHeart::spin(int multiple) {
    beat();
    // Brings back the number that `beat` has just hidden. The heart goes on beating under it.
    wake();
    // Has to come after `beat`, whose `calmDown` would end this lock.
    covered_ = lockTouches();
    const int last = std::clamp(multiple, 1, kHighest);
    // Three full rounds, then on to the number: 5 takes 27 + 5 = 32 ticks. A 2 would end too soon
    // after the last round and gets another nine, 38 in all.
    const int ticks = kRounds * kHighest + last + (last < kShortEnd ? kHighest : 0);
    const auto run = [this, ticks](Node&, float share) {
        // A share of 1 would give one tick too many, so it is held at the last: tick 31 of 32
        // shows 31 % 9 + 1 = 5.
        const int tick = std::min(static_cast<int>(share * static_cast<float>(ticks)), ticks - 1);
        get<Digits>("Multiple").setNumber(tick % kHighest + 1);
    };
    spinning_ = root().run(sequence({during(ticks * kTick, run), call([this, multiple] { stop(multiple); })}));
}

void TreeHeart::stop(int multiple) {
    show(multiple);
    // `show` has filled the saps, so they are emptied again to be seen running.
    feed(0);
    for (int i = 1; i <= kRewards; ++i) sap(i).run(progressTo(kSapRuns, 100));
    if (multiple == kHighest) celebrate();
}

void TreeHeart::wake() {
    get<Sprite>("HeartLight").setPicture(res::picture("ygod_heart"));
    get("Glow").setVisible(true);
    get("Image_QuestionMark").setVisible(false);
    get("Image_PrizeMultiple").setVisible(true);
}

Progress& TreeHeart::sap(int reward) const {
    return get<Progress>(fmt::format("Sap{}", reward));
}

void TreeHeart::feed(float percent) {
    for (int i = 1; i <= kRewards; ++i) sap(i).setPercent(percent);
}

// A beat may be cut off while the heart is swollen, so its scale is set back as well.
void TreeHeart::calmDown() {
    spinning_.end();
    covered_.end();
    get("Heart").stopAction(kBeating);
    get("Heart").setScale(1);
    for (int i = 1; i <= kRewards; ++i) sap(i).stopActions();
}

/// The best number of all jumps at the player.
void TreeHeart::celebrate() {
    Node& number = get("Multiple");
    // Cloned before the number is hidden, so the copy is visible. It plays colour and size side by
    // side, and after 1.05 seconds shows the number again and removes itself.
    Node& copy = number.parent()->attach(number.clone());
    copy.setColor(kGreen);
    number.setVisible(false);
    copy.run(sequence({tintTo(0.05, kYellow), tintTo(0.4, kGreen)}));
    copy.run(sequence({scaleTo(0.5, 2.5f).ease(Ease::SineOut), scaleTo(0.15, 1), blink(0.4, 2),
                       call([&number] { number.setVisible(true); }), removeSelf()}));
}
