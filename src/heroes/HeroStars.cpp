#include "heroes/HeroStars.h"

#include "catalogue/AttribM.h"
#include "catalogue/HeroM.h"
#include "effects/CADrawHero.h"
#include "effects/CAHeroStar.h"
#include "framework/Audio.h"
#include "heroes/DMRole.h"
#include "heroes/HeroList.h"
#include "heroes/HeroShow.h"
#include "menu/GameGuideM.h"
#include "menu/MenuM.h"
#include "menu/TriggerGuideM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "uikit/InfoPanels.h"

namespace {

constexpr double kBeforeFanfare = 1, kReveal = 4;  // seconds

bool hasSoulsForStar(const DMRole::OwnHero& hero) {
    return hero.soulNum >= HeroM::getHeroNextStarSoul(hero.id, hero.star);
}

}  // namespace

std::array<Rise, 5> risesOf(const HeroRecord& before, const HeroRecord& after) {
    using enum AttribM::Attrib;
    std::array<Rise, 5> rises;
    std::size_t i = 0;
    for (const int id : {HP, Pdefense, Mdefense, Attack, Speed})
        rises[i++] = {.before = static_cast<double>(before.basicAttr[id]),
                      .after = static_cast<double>(after.basicAttr[id])};
    return rises;
}

void playFanfare(int heroId) {
    Audio::pauseMusic();
    Audio::playSound("SFX_068");
    if (const std::string tune = HeroM::getHeroStartUpSoundDB(heroId); !tune.empty()) Audio::playSound(tune);
}

void HeroStars::onEnter() {
    screen_.onControl("Btn_AddStar", [this] {
        if (hasSoulsForStar(DMRole::chosen()))
            GameGuideM::stepUpdate("AddStar");
        else
            TriggerGuideM::stopGuide();
        TriggerGuideM::setOperationEnd(TriggerGuideM::UpStar);
        addStar();
    });
    on(msgid_P_ASESTAR_ACK, [this](const Reply& reply) { answered(reply); });
}

void HeroStars::addStar() {
    const DMRole::OwnHero& hero = DMRole::chosen();
    if (hasSoulsForStar(hero)) return send(NewStar, hero.id);
    UICommModule::createHeroUpStarInfoPanel(screen_, hero, [this] { screen_.leaveFor(MenuM::eMenu_DHero); });
}

void HeroStars::recruit(int heroId) {
    send(Recruit, heroId);
}

void HeroStars::send(Flag flag, int heroId) {
    asked_ = flag;
    NetController::sendMsg(msgid_P_ASESTAR_REQ, {{"Flag", flag}, {"HeroID", heroId}});
}

void HeroStars::answered(const Reply& reply) {
    Value record = reply["HeroInfo"];
    // A bond with this hero may have made others stronger. His own record may still have the power of before.
    for (const Value& entry : entriesOf(reply.data, "HPower", "HNum")) {
        const int heroId = entry["KindID"].integer();
        if (DMRole::OwnHero* hero = DMRole::getOwnHero(heroId)) hero->power = entry["HPower"].amount();
        if (record["KindID"].integer() == heroId) record.set("Power", entry["HPower"]);
    }
    asked_ == Recruit ? welcome(record, reply["SkillIf"]) : celebrate(record);
}

void HeroStars::welcome(const Value& record, const Value& skills) {
    TriggerGuideM::setOperationEnd(TriggerGuideM::CallHero);
    TriggerGuideM::setOperationEnd(TriggerGuideM::tgCallHero2);
    const HeroRecord hero = HeroRecord::read(record);
    playFanfare(hero.id);
    CADrawHero::showHero({.id = hero.id, .uiwidget = root(), .star = hero.star});
    performWithDelay(
        [this, record, skills, heroId = hero.id] {
            DMRole::addRecruit(record, skills);
            getComponent<HeroList>(root())->onInsertOwnHero(heroId);
            DMRole::showAgain();  // the player may come back to a hero who has a bond with the recruit
        },
        kReveal);
}

/// The answer may come when the player looks at another hero, or when this one is known with his star already.
void HeroStars::celebrate(const Value& record) {
    const HeroRecord after = HeroRecord::read(record);
    const DMRole::OwnHero* before = DMRole::getOwnHero(after.id);
    if (!before) return;
    const int grade = HeroM::getLevelParam(after.color).grade;
    HeroShow& stage = *getComponent<HeroShow>(root());
    stage.setFigureVisible(false);
    performWithDelay([heroId = after.id] { playFanfare(heroId); }, kBeforeFanfare);
    CAHeroStar::Create(root(), {.rolename = HeroM::getAnimationName(after.id),
                                .props = risesOf(*before, after),
                                .oldcoloridx = grade,
                                .coloridx = grade,
                                .level = after.star,
                                .func = [&stage, record, heroId = after.id] {
                                    if (DMRole::OwnHero* hero = DMRole::getOwnHero(heroId))
                                        DMRole::onUpdateHeroData(*hero, record);
                                    DMRole::showAgain();
                                    stage.setFigureVisible(true);
                                    NotificationCenter::postEvent(HeroCellOutdated{heroId});
                                }});
}
