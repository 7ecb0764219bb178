#include "battle/CuePlayer.h"

#include "battle/BattleM.h"
#include "battle/BattlePace.h"
#include "engine/Timers.h"
#include "framework/Audio.h"
#include "framework/ObjectFactory.h"
#include "framework/ResM.h"
#include "framework/Screen.h"

#include <algorithm>

namespace {

constexpr float kScale = 0.85f;
constexpr int kFrontZ = 100, kSmokeZ = 1000;
constexpr double kFadeOut = 1.5, kFadeIn = 0.5;
constexpr float kRushShort = 150;   // a rush turns back so far before the edge of the screen
constexpr float kAheadOfActor = 8;  // this part of the screen, when a close-up looks at whom he strikes
constexpr int kRunTag = 1;
constexpr float kNear = 30, kBody = 0.3f;  // half an element, and half of a body as a part of the whole figure's width

}  // namespace

CuePlayer::CuePlayer(Node& scene, Battlefield& field, BattleUI& hud)
    : field_(field),
      ground_(field.layer().add<Node>()),
      buffs_(field, *ground_, [this](FighterId who) { return find(who); }),
      effects_(field, *ground_, [this](FighterId who) { return figure(who); }),
      texts_(field, *ground_, fighters_, hud.getRuneElementPanel()),
      runes_(hud, field, *ground_, [this](Vec2 point) { return isTaken(point); }),
      closeUp_(scene, field, *ground_) {
    ground_->setAnchor(0, 0);
}

CuePlayer::~CuePlayer() {
    steps_.end();
    if (ground_) ground_->remove();
}

BattleFighter* CuePlayer::find(FighterId who) const {
    auto found = fighters_.find(who);
    return found == fighters_.end() ? nullptr : found->second.get();
}

BattleFigure* CuePlayer::figure(FighterId who) const {
    return who == cue::kSpirit ? runes_.spirit() : find(who);
}

void CuePlayer::begin(const BattleRecord::Wave& wave, const Cast& cast) {
    buffs_.endAll();
    std::erase_if(fighters_, [&](const auto& known) {
        const BattleRecord::Fighter* again = wave.find(known.first);
        return !isOwn(known.first) || !again || kinds_[known.first] != again->kind;
    });
    for (const auto& [id, role] : cast) {
        const BattleRecord::Fighter& fighter = *wave.find(id);
        std::unique_ptr<BattleFighter>& place = fighters_[id];
        if (!place) place = std::make_unique<BattleFighter>(*ground_, id, role.figure, role.model);
        kinds_[id] = fighter.kind;
        place->begin(fighter);
    }
    runes_.begin(wave);
}

Vec2 CuePlayer::homeOf(FighterId who) const {
    const FormationPlace& place = formationPlace(isOwn(who), placeOf(who));
    return field_.fromScreen({Screen.width * place.x, Screen.height * place.y});
}

void CuePlayer::settle(bool own) {
    const double smokeStays = ObjectFactory::newEffect("e_disappear")->duration("disappear");
    bool any = false;
    for (const auto& [id, fighter] : fighters_) {
        if (isOwn(id) != own || fighter->lifeLeft() == 0) continue;
        const FormationPlace& place = formationPlace(own, placeOf(id));
        const Vec2 home = homeOf(id);
        fighter->settle(home, place.z, kScale + place.scaleAdd);
        Node& smoke = ground_->add<Node>();
        smoke.setPosition(home);
        smoke.setScale(kScale);
        smoke.setZ(kSmokeZ);
        WornLight(smoke, "e_disappear", "disappear", WornLight::Way::Once);
        smoke.run(sequence({delay(smokeStays), removeSelf()}));
        any = true;
    }
    if (!any) return;
    const int sound = Audio::playSound(ResM::getSceneSoundPath("disappear"));
    timers::after(*this, smokeStays, [sound] { Audio::stopSound(sound); });
}

void CuePlayer::run(bool runs) {
    steps_.end();
    if (runs) {
        const char* footsteps = BattleM::speedIndex() == 1 ? "walking" : "walking_fast";
        const int sound = Audio::playSound(ResM::getSceneSoundPath(footsteps), true);
        steps_ = own([sound] { Audio::stopSound(sound); });
    }
    for (const auto& [id, fighter] : fighters_)
        if (isOwn(id) && fighter->lifeLeft() > 0) fighter->play(runs ? "run" : "stand", true);
}

void CuePlayer::runBy(float way, double seconds) {
    for (const auto& [id, fighter] : fighters_)
        if (isOwn(id)) fighter->node().run(moveBy(seconds, {way, 0}), kRunTag);
}

void CuePlayer::takePlaces() {
    for (const auto& [id, fighter] : fighters_) {
        if (!isOwn(id)) continue;
        fighter->node().stopAction(kRunTag);  // else the last bit of the way would lead beyond his place
        fighter->node().setPosition(homeOf(id));
        fighter->stayHere();
    }
}

BattleFigure& CuePlayer::addGuest(const std::string& figure) {
    BattleFigure& guest = *guests_.emplace_back(std::make_unique<BattleFigure>(*ground_, figure));
    guest.castShadow();
    return guest;
}

void CuePlayer::removeFallen(const std::map<FighterId, int>& life) {
    for (const auto& [id, left] : life)
        if (left <= 0) fighters_.erase(id);
}

void CuePlayer::hideBars() {
    for (const auto& [id, fighter] : fighters_) fighter->hideBars();
}

/// Tells whether something that lies at this point of the ground would cover somebody who stands at home.
bool CuePlayer::isTaken(Vec2 point) const {
    return std::ranges::any_of(fighters_, [point](const auto& known) {
        const BattleFighter& fighter = *known.second;
        const Vec2 way = point - fighter.home();
        return fighter.lifeLeft() > 0 && std::abs(way.x) < kNear + fighter.width() * kBody && way.y > -kNear &&
               way.y < fighter.size().height * fighter.scale();
    });
}

void CuePlayer::holdOthers(FighterId but, bool held) {
    for (const auto& [id, fighter] : fighters_)
        if (id != but && id != paused_) fighter->hold(held);
}

void CuePlayer::go(const cue::Go& go, bool ownActs) {
    BattleFigure* figure = this->figure(go.who);
    if (!figure) return;
    const BattleFighter *fighter = find(go.who), *target = find(go.target);
    Vec2 to = figure->position();
    if (go.to == cue::Go::Home && fighter) to = fighter->home();
    if (go.to == cue::Go::Home && fighter && go.seconds == 0) figure->node().setZ(fighter->ownZ());
    if (go.to == cue::Go::ToGroup) to = field_.place(go.group, ownActs);
    if (target && (go.to == cue::Go::BeforeTarget || go.to == cue::Go::BehindTarget)) {
        const float apart = (figure->width() + target->width()) / 2;
        const bool left = (target->position().x > figure->position().x) == (go.to == cue::Go::BeforeTarget);
        to = target->position() + Vec2{left ? -apart : apart, 0};
    }
    if (go.seconds == 0)
        figure->node().setPosition(to);
    else
        figure->node().run(moveTo(go.seconds, to));
}

/// Does what each kind of cue asks for.
struct CuePlayer::Visitor {
    CuePlayer& player;
    bool ownActs;

    void operator()(const cue::Play& cue) const {
        if (BattleFigure* figure = player.figure(cue.who)) figure->play(cue.movement, cue.loops);
    }
    void operator()(const cue::Hold& cue) const {
        player.paused_ = cue.held ? cue.who : 0;
        if (BattleFigure* figure = player.figure(cue.who)) figure->hold(cue.held);
    }
    void operator()(const cue::Go& cue) const { player.go(cue, ownActs); }
    void operator()(const cue::Rush& cue) const {
        BattleFigure* figure = player.figure(cue.who);
        if (!figure) return;
        const float edge = figure->looksRight() ? Screen.width - kRushShort : kRushShort;
        const float way = player.field_.fromScreen({edge, 0}).x - figure->position().x;
        figure->node().run(sequence({moveBy(cue.rush.toTime, {way, 0}), moveBy(cue.rush.backTime, {-way, 0})}));
    }
    void operator()(const cue::Face& cue) const {
        if (BattleFigure* figure = player.figure(cue.who)) figure->face(cue.away);
    }
    void operator()(const cue::Stack& cue) const {
        BattleFighter *fighter = player.find(cue.who), *like = player.find(cue.like);
        if (!fighter) return;
        const int z = cue.order == cue::Stack::Front ? kFrontZ : fighter->ownZ();
        fighter->node().setZ(cue.order == cue::Stack::Like && like ? like->node().z() : z);
    }
    void operator()(const cue::Vanish& cue) const {
        BattleFigure* figure = player.figure(cue.who);
        if (figure) figure->node().run(sequence({hide(), delay(cue.seconds), show()}));
    }
    void operator()(const cue::Fade& cue) const {
        BattleFighter* fighter = player.find(cue.who);
        if (!fighter) return;
        if (cue.out) {
            fighter->node().run(fadeOut(kFadeOut));
            return;
        }
        fighter->node().stopActions();
        fighter->node().setVisible(true);
        fighter->node().setPosition(fighter->home());
        fighter->node().run(fadeIn(kFadeIn));
    }
    void operator()(const cue::Toss& cue) const {
        if (BattleFigure* figure = player.figure(cue.who)) figure->toss(cue.poses);
    }

    void operator()(const cue::Life& cue) const {
        BattleFighter* fighter = player.find(cue.amount.who);
        if (!fighter) return;
        fighter->showLife(cue.amount.life, cue.amount.fullLife);
        fighter->showAnger(cue.amount.anger);
        if (cue.amount.number) player.texts_.number(*fighter, *cue.amount.number, cue.amount.gain, cue.critical);
    }
    void operator()(const cue::Anger& cue) const {
        if (BattleFighter* fighter = player.find(cue.who)) fighter->showAnger(cue.anger);
    }
    void operator()(const cue::Word& cue) const { player.texts_.word(cue); }
    void operator()(const cue::Shake& cue) const { player.field_.shake(cue.shake.points, cue.shake.seconds); }
    void operator()(const cue::Light& cue) const { player.effects_.light(cue, ownActs); }
    void operator()(const cue::Shine& cue) const { player.effects_.shine(cue); }
    void operator()(const cue::Fly& cue) const { player.effects_.fly(cue); }
    void operator()(const cue::Carry& cue) const { player.effects_.carry(cue); }
    void operator()(const cue::Mirage& cue) const { player.effects_.mirage(cue); }

    void operator()(const cue::BuffBegins& cue) const { player.buffs_.begin(cue); }
    void operator()(const cue::BuffEnds& cue) const { player.buffs_.end(cue.buff); }
    void operator()(const cue::AllBuffsEnd& cue) const { player.buffs_.endAll(cue.who); }

    void operator()(const cue::SkillName& cue) const { player.texts_.skillName(cue); }
    void operator()(const cue::Banner& cue) const {
        if (BattleFighter* fighter = player.find(cue.who)) player.closeUp_.banner(cue, fighter->name(), isOwn(cue.who));
    }
    void operator()(const cue::CloseUp& cue) const {
        BattleFighter* fighter = player.find(cue.who);
        // Who strikes away from home stays in front of everybody until he returns.
        if (fighter) fighter->node().setZ(cue.on || !fighter->isHome() ? kFrontZ : fighter->ownZ());
        cue.on ? player.closeUp_.begin() : player.closeUp_.end();
        player.holdOthers(cue.who, cue.on);
    }
    void operator()(const cue::Freeze& cue) const {
        player.holdOthers(0, cue.on);
        player.effects_.hold(cue.on);
    }
    void operator()(const cue::Zoom& cue) const {
        const BattleFigure* figure = player.figure(cue.who);
        if (!cue.in || !figure) return player.field_.zoomOut();
        const float ahead = cue.ahead ? Screen.width / kAheadOfActor : 0;
        player.field_.zoomTo({figure->position().x + (figure->looksRight() ? ahead : -ahead), 96});
    }

    void operator()(const cue::Compose& cue) const { player.runes_.compose(cue); }
    void operator()(const cue::SpiritEnters& cue) const { player.runes_.enter(cue); }
    void operator()(const cue::RuneName& cue) const { player.texts_.runeName(cue); }
    void operator()(const cue::SpiritStrikes&) const { player.runes_.strike(); }
    void operator()(const cue::SpiritGone&) const { player.runes_.leave(); }
    void operator()(const cue::Elements& cue) const { player.runes_.gain(cue, player.figure(cue.at)); }
    void operator()(const cue::Sound& cue) const { Audio::playSound(BattlePace::soundFor(cue.key)); }
};

void CuePlayer::play(const Cue& cue, bool ownActs) {
    std::visit(Visitor{*this, ownActs}, cue.what);
}
