#include "catalogue/HeroM.h"
#include "catalogue/ItemM.h"
#include "catalogue/RuneM.h"
#include "catalogue/SkillM.h"
#include "dialogs/UISystemTips.h"
#include "uikit/UICommModule.h"

Handle UICommModule::explain(Behavior& screen, Node& touched, const RewardEntry& reward, std::optional<int>) {
    return explainPrice(screen, touched, reward);
}

Handle UICommModule::explainPrice(Behavior& screen, Node& touched, const RewardEntry& reward) {
    return screen.onTap(touched, [id = reward.id] { UISystemTips::addTips(ItemM::getChinaName(id)); });
}

Handle UICommModule::explainHero(Behavior& screen, Node& touched, const HeroLook& hero, bool) {
    return screen.onTap(touched, [hero] { UISystemTips::addTips(HeroM::getDispName(hero.id, hero.color)); });
}

Handle UICommModule::explainSkill(Behavior& screen, Node& touched, int skillId, int, double) {
    return screen.onTap(touched, [skillId] { UISystemTips::addTips(SkillM::getDispName(skillId)); });
}

Handle UICommModule::explainRune(Behavior& screen, Node& touched, int runeId, int) {
    return screen.onTap(touched, [runeId] { UISystemTips::addTips(RuneM::getName(runeId)); });
}
