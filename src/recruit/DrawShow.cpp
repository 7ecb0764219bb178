#include "recruit/DrawShow.h"

#include "base/Text.h"
#include "catalogue/HeroM.h"
#include "catalogue/ItemM.h"
#include "effects/CADrawHero.h"
#include "engine/Clip.h"
#include "engine/RichText.h"
#include "engine/Shape.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "menu/GameGuideM.h"
#include "menu/GameM.h"
#include "recruit/UIDrawController.h"

namespace {

constexpr double kGlide = 0.2, kLeave = 0.4;           // seconds: captions move, and the presentation goes
constexpr double kBurst = 1, kDeals = 0.3, kShut = 2;  // from the first shake on: cards come, each flies, all lie
constexpr float kAside = 150, kGiftSize = 1.07f;
constexpr float kColumns[] = {261, 369, 476, 582, 689}, kRows[] = {391, 277};
constexpr int kLightTag = 71;  // plus the place of the card

enum Depth { OnStage, Chest, Tray, Boxes, Lifted, Controls };

/// Shows a whole hero, whose head leans out of the frame.
std::unique_ptr<Icon> leaningHero(int id) {
    constexpr float kHigh = 200, kHeadSize = 0.78f;
    auto icon = std::make_unique<Icon>();
    const Size size = icon->size();
    icon->add<Sprite>(res::common("dh_hero_slot")).setPosition(size.center());
    Clip& window = icon->add<Clip>(Size{size.width, kHigh});
    window.setAnchor(0.5f, 0);
    window.setPosition(size.width / 2, 0);
    // Closed within the frame, and open above it.
    window.mask<Shape>().polygon(
        {{5, 12}, {12, 5}, {72, 5}, {79, 12}, {79, 80}, {120, 84}, {120, kHigh}, {-36, kHigh}, {-36, 84}, {5, 80}}, {});
    Sprite& head = window.add<Sprite>(HeroM::getIconPath(id));
    head.setAnchor(0.5f, 0);
    head.setScale(kHeadSize);
    head.setPosition(size.width / 2, 4);
    return icon;
}

}  // namespace

Vec2 DrawShow::placeOf(int place) {
    return {kColumns[(place - 1) % 5], kRows[(place - 1) / 5]};
}

void DrawShow::step(double seconds, std::function<void()> then) {
    performWithDelay(
        [lock = lockTouches(), then = std::move(then)] {
            then();
            lock.end();
        },
        seconds);
}

void DrawShow::onEnter() {
    layer_ = root().attach(get("Panel_ActionReward").clone());
    layer_->setName(kLayer);
    tray_ = layer_->get("Tray");
    for (int i = 1; i <= kCards; ++i) {
        Node& made = tray_->add<Node>();
        made.setSize(90, 90);
        made.setVisible(false);
        made.setName(fmt::format("Card{}", i));
        Sprite& paper = made.add<Sprite>(res::common("comm_hero"));
        paper.setName("Paper");
        paper.setPosition(45, 45);
        cards_[static_cast<std::size_t>(i) - 1] = made;
    }
    glideOff(chest_.toRight, kAside);
    glideOff(chest_.toLeft, -kAside);
    step(kLeave, [this] { openChest(); });
}

void DrawShow::onExit() {
    if (layer_) layer_->remove();
    get(chest_.picture).stopActions();
    get(chest_.picture).setVisible(true);
    for (const Caption& caption : captions_) {
        caption.node->stopActions();
        caption.node->setPosition(caption.home);
        caption.node->setOpacity(255);
    }
}

void DrawShow::openChest() {
    Node& stage = layer_->get("Stage");
    layer_->setVisible(true);
    layer_->setTouchable(true);  // the purchases of the screen behind the curtains can't be touched
    stage.get<Sprite>("Curtains").setPicture(res::common("dh_stage"));  // too large to be read with the screen
    stage.setOpacity(0);
    stage.run(fadeIn(kDeals));
    for (const auto& flame : stage.children())
        if (flame->name() == "Flame")
            flame->run(sequence({scaleTo(0.35, 1.06f, 0.9f), scaleTo(0.3, 0.94f, 1.1f), scaleTo(0.25, 1)}).forever());
    Node& picture = get(chest_.picture);
    Node& light = chest_.open(*layer_);
    light.setWorldPosition(picture.worldPosition());
    light.setZ(Chest);
    picture.run(sequence({delay(kGlide), hide()}));  // the other chest has faded in by then
    deal();
    step(kShut, [this, &light, &picture] {
        light.remove();
        picture.setVisible(true);
        dealt();
    });
}

void DrawShow::deal() {
    tray_->setOpacity(0);
    tray_->run(sequence({delay(kBurst), show(), fadeIn(kDeals)}));
    const Vec2 start = get(chest_.picture).worldPosition() + Vec2{0, 40};
    for (int i = kCards; i >= 1; --i) {
        Node& dealt = card(i);
        dealt.setWorldPosition(start);
        dealt.setScale(0.01f);
        const Vec2 place = tray_->fromWorld(layer_->toWorld(placeOf(i)));
        dealt.run(
            sequence({delay(kBurst + 0.05 * (i - 1)), show(),
                      together({moveTo(kDeals, place).ease(Ease::SineOut), scaleTo(kDeals, 1).ease(Ease::BackOut)})}));
    }
}

Icon* DrawShow::wrap(int place, const RewardEntry& gift, bool won) {
    Node& wrapped = card(place);
    if (Node* before = wrapped.find("Gift")) before->remove();
    const bool whole = gift.kind == RewardEntry::Hero && won;
    std::unique_ptr<Icon> icon = whole ? leaningHero(gift.id) : UICommModule::createImgByParams(gift);
    if (!icon) return nullptr;
    if (won && !whole) icon->setCount(gift.count);
    icon->setName("Gift");
    icon->setPosition(45, 45);
    icon->setScale(kGiftSize);
    icon->setVisible(!wrapped.get("Paper").visible());
    return &wrapped.attach(std::move(icon));
}

void DrawShow::turn(int place, float light) {
    Node& turned = card(place);
    turned.run(sequence({scaleTo(kTurns / 2, 0.1f, 1).ease(Ease::SineIn), call([&turned] {
                             turned.get("Paper").setVisible(false);
                             turned.get("Gift").setVisible(true);
                         }),
                         scaleTo(kTurns / 2, 1, 1).ease(Ease::BackOut)}));
    if (light <= 0) return;
    Sprite& flare = layer_->add<Sprite>(res::common("dh_flare"));
    flare.setWorldPosition(turned.worldPosition());
    flare.setZ(Tray);
    flare.setAdditive(true);
    flare.setScale(0.1f);
    flare.run(sequence({together({scaleTo(kTurns / 2, light).ease(Ease::SineIn), rotateBy(kTurns / 2, 20)}),
                        together({scaleTo(kTurns / 2, light * 0.6f), rotateBy(kTurns / 2, 20), fadeOut(kTurns / 2)}),
                        removeSelf()}));
}

void DrawShow::lift(int place) {
    Node& lifted = card(place);
    const Vec2 at = lifted.worldPosition();
    lifted.moveInto(*layer_);
    lifted.setWorldPosition(at);
    lifted.setZ(Lifted);
}

void DrawShow::shine(int place, const DrawnThing& gift, float size) {
    constexpr double kRound = 4.2;  // seconds
    Node& lit = card(place);
    Sprite& light = layer_->add<Sprite>(getQualityLight(gift.params.id));
    light.setTag(kLightTag + place);
    light.setWorldPosition(lit.worldPosition());
    light.setScale(size);
    light.setZ(Boxes);  // over its description, and under all cards that lie off the tray
    light.run(rotateBy(kRound, 360).forever());
    if (gift.params.kind != RewardEntry::Hero) return;
    Sprite& glitter = lit.add<Sprite>(res::common("dh_glitter"));
    glitter.setPosition(45, 52);
    glitter.run(sequence({fadeTo(0.7, 90), fadeTo(0.7, 255)}).forever());
}

void DrawShow::dim(int place) {
    if (Node* light = layer_->childByTag(kLightTag + place)) light->remove();
}

void DrawShow::showHero(const DrawnThing& hero, bool owned, std::function<void()> closed) {
    constexpr double kFirstTap = 0.9;
    Audio::pauseMusic();
    music_ = own([] { Audio::resumeMusic(); });
    playSound("SFX_068");
    if (const std::string tune = HeroM::getHeroStartUpSoundDB(hero.params.id); !tune.empty()) playSound(tune);
    Node& panel = CADrawHero::showHero({.id = hero.params.id,
                                        .uiwidget = *layer_,
                                        .star = hero.nStar,
                                        .firstTap = kFirstTap,
                                        .closed = [this, closed = std::move(closed)] {
                                            music_.end();
                                            closed();
                                        }});
    panel.setName("Hero");
    step(kFirstTap, [] {});
    if (!owned) return;
    Label& line = panel.add<Label>(
        punctuated(getTips("havedthehero"), ',') + "\n" + getTips("copytosouls", {hero.nStar, hero.params.count}),
        ccs::outlined(GameM::isPosAdjust() ? 18 : 20, ccs::COLOR_WHITE));
    line.setName("Conversion");
    line.setAlign(AlignX::Center);
    line.setPosition(480, 66);
    line.setZ(50);
}

void DrawShow::describe(Node& box, const DrawnThing& gift) {
    box.get<Label>("Label_Name").setText(ItemM::getChinaName(gift.params.id));
    box.get<Label>("Label_desc").setText(ItemM::getChinaDesc(gift.params.id));
    box.get<RichText>("Owned")
        .text(getTips("had_before"), ccs::outlined(18, ccs::COLOR_WHITE))
        .text(std::to_string(gift.had), ccs::outlined(18, ccs::kGain))
        .text(getTips("numitemtip"), ccs::outlined(18, ccs::COLOR_WHITE));
}

void DrawShow::offerAnother() {
    UnseenDraws::forget(prizes_);
    Node& controls = layer_->get("Controls");
    controls.setVisible(true);
    controls.setOpacity(0);
    controls.run(fadeIn(kGlide));
    const double price = chest_.prices()[ten_ ? "GroupPrice" : "Price"].number();
    UICommModule::showPrice(controls.get("Price"), chest_.money, price, chest_.balance() >= price);
    controls.get<Sprite>("AgainCaption")
        .setPicture(getLanguagePath(res::common(ten_ ? "ten_again_cn" : "one_again_cn")));
    const bool offered = ten_ || !DrawMgr::getGuid();
    controls.get("Again").setVisible(offered);
    controls.get("LeaveHint").setVisible(!offered);
    if (!offered && chest_.endsGuide) DrawMgr::setGuid(false);
    tray_->setTouchable(true);
    step(kGlide, [this, &controls] {
        touches::letLook(controls.get("AgainBtn"), true);
        onTap(controls.get("AgainBtn"), [this] { drawAgain(); });
        onTap(controls.get("ReturnBtn"), [this] { leave(); });
        onTap(*layer_, [this] { leave(); });
    });
}

void DrawShow::tidyUp() {
    if (!ten_) GameGuideM::stepUpdate("DrawSeen");
    layer_->setEnabled(false);
    layer_->run(sequence({fadeOut(kGlide), removeSelf()}));
    if (auto* screen = getComponent<UIDrawController>(root())) screen->setCloseBtnTouchEnabled(true);
    glideBack();
}

void DrawShow::leave() {
    tidyUp();
    performWithDelay(
        [this] {
            touches::letLook(root());  // its draws can be touched again, perhaps under a finger that taps on
            remove();
            NotificationCenter::postEvent(OpenBtnTouch{true});
        },
        kLeave);
}

/// Repeats the draw that was shown, also when another one has been answered meanwhile.
void DrawShow::drawAgain() {
    tidyUp();
    step(kLeave, [this] {
        const Ref<UIDrawController> screen = getComponent<UIDrawController>(root());
        const DrawMgr::DrawType type = ten_ ? chest_.ten : chest_.single;
        remove();
        screen->draw(type);
    });
}

void DrawShow::glideOff(const char* caption, float way) {
    Node& sign = get(caption);
    captions_.push_back({sign, sign.position()});
    sign.run(together({moveBy(kGlide, {way, 0}), fadeOut(kGlide)}));
}

void DrawShow::glideBack() {
    for (const Caption& caption : captions_) {
        caption.node->stopActions();
        caption.node->run(together({moveTo(kGlide, caption.home), fadeIn(kGlide)}));
    }
}
