#include "formation/EmUnitHeroShowBar.h"

#include "catalogue/AttribM.h"
#include "catalogue/HeroM.h"
#include "catalogue/SkillM.h"
#include "config/GlobalConfig.h"
#include "engine/ListView.h"
#include "formation/DMEmbattle.h"
#include "framework/ResM.h"
#include "framework/functions.h"
#include "uikit/HeroCard.h"

namespace {

/// The Chinese names of attacks tell whether they are magic.
std::string attackName(int heroId) {
    if (config::LANGUAGE != "CN") return AttribM::getAttribDispName(AttribM::Attack);
    return getTips(HeroM::getDB(heroId)["AttackStyle"].integer() == 1 ? "heroattrmagictip" : "heroattrtip");
}

}  // namespace

void EmUnitHeroShowBar::upDateAttribute(int place) {
    const EmbHeroRecord* hero = DMEmbattle::getHeroByPos(place);
    if (!hero) return;
    writeHeroName(get<Label>("HeroNameText"), HeroM::getDispName(hero->id), hero->color);

    const AttrBlock attributes = hero->attr.value_or(AttrBlock{});
    const auto show = [&](const char* widget, const std::string& attribute, int id) {
        get(widget).get<Label>("Value").setText(fmt::format("{} {}", punctuated(attribute, ':'), attributes[id]));
    };
    if (hero->attr) {
        show("EmAttack", attackName(hero->id), AttribM::Attack);
        show("EmPdefense", AttribM::getAttribDispName(AttribM::Pdefense), AttribM::Pdefense);
        show("EmMdefense", AttribM::getAttribDispName(AttribM::Mdefense), AttribM::Mdefense);
        show("EmSpeed", AttribM::getAttribDispName(AttribM::Speed), AttribM::Speed);
        show("EmHP", AttribM::getAttribDispName(AttribM::HP), AttribM::HP);
    }
    const int attack = attributes[AttribM::Attack];
    const std::vector<SkillRecord> skills = hero->skills.value_or(std::vector<SkillRecord>());
    get<ListView>("SkillsListView").fill(skills, [this, attack](Node& cell, const SkillRecord& skill) {
        UICommModule::put(cell.get("EmSkillIcon"), std::make_unique<Sprite>(ResM::getSkillIconPath(skill.id)));
        cell.get<Label>("EmSkillLevLabel").setText(fmt::format("LV: {}", skill.level));
        cell.get<Label>("EmSkillNameLabel").setText(SkillM::getDispName(skill.id));
        UICommModule::explainSkill(*this, cell.get("EmSkillIcon"), skill.id, skill.level, attack);
    });
}
