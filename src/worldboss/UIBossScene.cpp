#include "worldboss/UIBossScene.h"

#include "catalogue/HeroM.h"
#include "effects/cae.h"
#include "framework/ObjectFactory.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "worldboss/BossCrowd.h"
#include "worldboss/BossRevival.h"
#include "worldboss/BossSceneM.h"
#include "worldboss/UIBossController.h"
#include "worldboss/UIBossShopController.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr const char *kScene = "bossScene", *kMerchant = "bull";
constexpr float kScale = 0.8f, kPressed = 0.85f, kShadow = 0.9f;
constexpr float kBossScale = 1.6f;  // he is too large for his figure to be painted in full size
constexpr Vec2 kMerchantPlace{135, 220}, kBossPlace{1435, 200}, kPortal{762.5f, 200.5f};
constexpr int kPortalBack = 1, kPortalFront = 32;  // the front hides who stands behind it
constexpr float kTap = 10;                         // points that a finger may stray in a tap
constexpr Size kNamePlate{148, 32};
constexpr Color kTraderInk{0x9b, 0xea, 0x7a};
constexpr Vec2 kBittenSun{292, 474};
constexpr int kCrumbs = 8;
constexpr double kDrift = 9;  // seconds that a crumb of the sun takes to the boss
constexpr Vec2 kUnderHisScales{48, 150};
constexpr double kBreath = 1.5;
constexpr int kDim = 30;                                   // opacity
constexpr double kFalls = 1.5, kLies = 1.7, kFades = 0.8;  // seconds
constexpr double kQuake = 0.5, kHomeward = 1.6, kBetweenCrumbs = 0.08;
constexpr float kQuakeHeight = 14;
constexpr Vec2 kHisMouth{930, 280};
constexpr int kFreedCrumbs = 18;

/// The figure of a boss as he lies in his lair.
std::string lairFigure(int boss) {
    return HeroM::getAnimationName(boss) + "_lair";
}

}  // namespace

void UIBossScene::prepare() {
    res::addToGroup(kScene, "animations", HeroM::getAnimationName(PlayerM::getCaptainID()));
    res::addToGroup(kScene, "animations", kMerchant);
    const int known = BossSceneM::data().bossID;
    res::addToGroup(kScene, "animations", lairFigure(known > 0 ? known : BossSceneM::kFirstBoss));
}

void UIBossScene::onAwake() {
    Node& view = root().add<Node>();
    view.setName("Lobby");
    view.setAnchor(0, 0);
    view.setSize(root().size());
    takeTouches(view);
    Sprite& sky = view.add<Sprite>(res::picture("boss_sky"));
    sky.setPosition(view.size().center());
    letCrumbsDrift(sky);

    Sprite& ground = view.add<Sprite>(res::picture("boss_ground"));
    ground.setName("Field");
    ground.setAnchor(0, 0);
    ground.setPosition(0, 0);
    field_ = ground;
    addComponent<BossCrowd>(ground);
    addComponent<BossRevival>(ground);
    SceneM::openAnew<UIBossController>();
}

/// Lets crumbs of the sun drift to the right, where the boss breathes them in.
void UIBossScene::letCrumbsDrift(Node& sky) {
    for (int i = 0; i < kCrumbs; ++i) {
        Sprite& crumb = sky.add<Sprite>(res::picture("boss_crumb"));
        crumb.setScale(0.5f + 0.08f * static_cast<float>(i % 4));
        crumb.setOpacity(0);
        const Action drift =
            sequence({place(kBittenSun), fadeIn(0.6),
                      curveBy(kDrift, {60, 30}, {180, -20}, {300, -110}).ease(Ease::SineIn), fadeOut(0.6)});
        crumb.run(sequence({delay(kDrift * i / kCrumbs), call([&crumb, drift] { crumb.run(drift.forever()); })}));
    }
}

void UIBossScene::onEnter() {
    fromCity_ = BossSceneM::takeComesFromMainScene();
    comesFromFight_ = fromCity_ == 0;
    listen(msgid_P_OPBSMAP_ACK, [this] { initScene(); });
    listen(msgid_P_OPBOSSMAPPLAYERIN_NTF,
           [this](const Value& player) { getComponent<BossCrowd>(*field_)->addPlayer(BossLobbyPlayer::read(player)); });
    listen(msgid_P_OPBOSSMAPPLAYEROUT_NTF,
           [this](const Value& news) { getComponent<BossCrowd>(*field_)->delPlayer(news["PlayerID"].text()); });
    listen(msgid_P_OPBOSSMAPPLAYERSPEAK_NTF, [this](const Value& news) {
        getComponent<BossCrowd>(*field_)->playerTalk(news["PlayerID"].text(), news["Content"].text());
    });
    listen<StartBeatBoss>([this] { createPortalEffect(); });
    // After a refused fight, only a new look at the lobby tells who comes next, and when. What is announced may be that
    // the boss has come or has fallen.
    for (const int news : {msgid_P_OPBSWAR_ACK, msgid_P_GS_ROTATE_NTF})
        listen(news, [this] {
            if (!falling_.running()) ask(false);
        });
    every(1, [this] {
        refreshBoss();
        getComponent<BossCrowd>(*field_)->randOtherPlayersWalking();
    });
    keepFresh([this] { ask(); });
}

void UIBossScene::ask(bool wait) {
    NetController::sendMsg(msgid_P_OPBSMAP_REQ, {{"Ext", std::exchange(fromCity_, 0)}}, wait);
}

/// Brings the field to what the server has told last. Whatever still belongs there stays as it is.
void UIBossScene::initScene() {
    const bool begins = !merchant_;
    if (begins) createMerchant();
    getComponent<BossCrowd>(*field_)->fill();
    if (!falling_.running()) {
        const BossWarData& war = BossSceneM::data();
        if (boss_ && bossId_ != war.bossID) boss_->remove();
        // Who comes back from his last blow sees the boss fall, too.
        if (!boss_ && (war.bossCurrHP > 0 || (begins && comesFromFight_))) createBoss();
        refreshBoss();
    }
    if (!BossSceneM::CanBeatBoss())
        for (const Ref<Node>& part : {portalBack_, portalFront_})
            if (part) part->remove();
    createPortalEffect();
}

void UIBossScene::createMerchant() {
    Node& place = field_->add<Node>();
    place.setName("Merchant");
    place.setAnchor(0.5f, 0);
    place.setPosition(kMerchantPlace);
    place.setZ(bossFieldZ(kMerchantPlace.y));
    Skeleton& bull = place.attach(ObjectFactory::newArmature(kMerchant));
    const Size size{bull.size().width * kScale, bull.size().height * kScale};
    place.setSize(size);
    Sprite& shadow = place.add<Sprite>(res::common("comm_shadow"));
    shadow.setScale(kShadow);
    shadow.setPosition(size.width / 2, 0);
    shadow.setZ(-1);
    bull.setName("Figure");
    bull.setPosition(size.width / 2, 0);
    bull.setScale(kScale);
    animationOf(bull).play("stand", WrapMode::Loop);

    Sprite& plate = place.add<Sprite>(res::common("comm_name_bg"));
    plate.setPosition(size.width / 2, size.height + kNamePlate.height / 2);
    Label& name = plate.add<Label>(getTips("boss_seller"), ccs::outlined(19, kTraderInk));
    name.setBox(Size{kNamePlate.width - 16, kNamePlate.height}, true);
    name.setAlign(AlignX::Center);
    name.setPosition(plate.size().center());
    takeTouches(place);
    merchant_ = place;
}

/// The boss lies on the field long before he can be fought.
void UIBossScene::createBoss() {
    const BossWarData& war = BossSceneM::data();
    if (HeroM::getMonsterDB(war.bossID).isNothing()) return;
    Skeleton& boss = field_->attach(ObjectFactory::newArmature(lairFigure(war.bossID)));
    boss.setName("Boss");
    boss.setPosition(kBossPlace);
    boss.setScale(-kBossScale, kBossScale);
    animationOf(boss).play("stand", WrapMode::Loop);
    Sprite& glow = boss.add<Sprite>(res::picture("boss_glow"));
    glow.setName("Glow");
    glow.setPosition(boss.size().width / 2 + kUnderHisScales.x, kUnderHisScales.y);
    glow.setScale(-1 / kBossScale, 1 / kBossScale);
    glow.setAdditive(true);
    glow.setOpacity(kDim);
    glow.run(
        sequence({fadeTo(kBreath, 255).ease(Ease::SineInOut), fadeTo(kBreath, kDim).ease(Ease::SineInOut)}).forever());
    takeTouches(boss);
    boss.setOpacity(0);
    boss.run(fadeIn(kFades));
    boss_ = boss;
    bossId_ = war.bossID;
}

void UIBossScene::createPortalEffect() {
    if (!BossSceneM::CanBeatBoss() || portalBack_) return;
    portalBack_ = cae::PortalEffect1({.node = *field_, .pos = kPortal, .z = kPortalBack});
    portalBack_->setName("Portal");
    portalFront_ = cae::PortalEffect2({.node = *field_, .pos = kPortal, .z = bossFieldZ(kPortal.y, kPortalFront)});
}

void UIBossScene::refreshBoss() {
    if (boss_ && !falling_.running() && BossSceneM::data().bossCurrHP <= 0) fall();
}

/// A moment after his fall, the server knows who comes next.
void UIBossScene::fall() {
    playSound("deed_roar");
    animationOf(*boss_).play("die", WrapMode::Once);
    boss_->get("Glow").stopActions();
    boss_->get("Glow").run(fadeOut(kFalls / 3));
    boss_->run(sequence({delay(kFalls + kLies), fadeOut(kFades), removeSelf()}));
    performWithDelay([this] { hitGround(); }, kFalls);
    falling_ = performWithDelay([this] { ask(false); }, kFalls + kLies + kFades);
}

/// The crumbs of the sun that he has eaten fly out of his mouth and home.
void UIBossScene::hitGround() {
    playSound("deed_blunt_big");
    getComponent<BossCrowd>(*field_)->cheer();
    Node& lobby = get("Lobby");
    lobby.run(during(kQuake, [](Node& view, float passed) { view.setY(punch(kQuakeHeight, passed)); }));
    const Vec2 from = field_->position() + kHisMouth;
    for (int i = 0; i < kFreedCrumbs; ++i) {
        const auto spread = static_cast<float>(i % 5 - 2);
        Sprite& crumb = lobby.add<Sprite>(res::picture("boss_crumb"));
        crumb.setZ(1);
        crumb.setScale(1 + 0.25f * static_cast<float>(i % 4));
        crumb.setOpacity(0);
        crumb.setPosition(from);
        crumb.run(sequence({delay(kBetweenCrumbs * i), fadeIn(0.1),
                            curveTo(kHomeward, from + Vec2{-120, 160 + 40 * spread},
                                    kBittenSun + Vec2{260, 60 + 30 * spread}, kBittenSun)
                                .ease(Ease::SineInOut),
                            fadeOut(0.3), removeSelf()}));
    }
}

/// A gesture belongs to the whole field, wherever it begins.
void UIBossScene::takeTouches(Node& thing) {
    thing.onTouch(*this, [this](const Touch& touch) { onTouch(touch); });
}

void UIBossScene::onTouch(const Touch& touch) {
    const bool onMerchant = merchant_ && merchant_->hit(touch.at);
    if (touch.began()) pressesMerchant_ = onMerchant;
    if (touch.moved()) scrollBg(touch.at.x - touch.previous.x);
    const bool isOver = touch.ended() || touch.cancelled();
    if (pressesMerchant_ && merchant_) merchant_->get("Figure").setScale(onMerchant && !isOver ? kPressed : kScale);
    if (!isOver) return;
    const bool isTap = std::abs(touch.at.x - touch.start.x) < kTap && std::abs(touch.at.y - touch.start.y) < kTap;
    if (touch.ended() && isTap) onTapped(touch.at);
    pressesMerchant_ = false;
}

void UIBossScene::onTapped(Vec2 at) {
    if (pressesMerchant_) {
        if (merchant_ && merchant_->hit(at)) openMerchant();
        return;
    }
    if (boss_ && boss_->hit(at) && !falling_.running()) return NotificationCenter::postEvent(PrepareBossFighting{});
    getComponent<BossCrowd>(*field_)->playerMove(PlayerM::getPlayerId(), field_->fromWorld(at));
}

void UIBossScene::scrollBg(float by) {
    const float leftmost = std::min(0.0f, root().size().width - field_->size().width);
    field_->setX(std::clamp(field_->position().x + by, leftmost, 0.0f));
}

void UIBossScene::openMerchant() {
    SceneM::openAnew<UIBossShopController>();
}
