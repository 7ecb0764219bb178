#include "settlement/HeroCell.h"

#include "catalogue/HeroM.h"
#include "uikit/HeroCard.h"

void fillHeroCell(Behavior& screen, Node& cell, const Value& entry) {
    const HeroLook hero{.id = entry["KindID"].integer(),
                        .color = entry["Color"].amount(),
                        .star = entry["Star"].within(0, HeroM::kMostStars),
                        .level = entry["Level"].amount()};
    fillHeroCard(cell, hero);
    showExperience(cell.get<Progress>("HeroLvProgressBar"), gains::Whose::Hero,
                   {hero.level, entry["TargetExp"].amount()});
    UICommModule::explainHero(screen, cell.get("HeroBack"), hero);
}

void showExperience(Progress& bar, gains::Whose whose, gains::Standing standing) {
    if (standing.level <= 0) return;
    Label& text = bar.get<Label>("NumValue");
    if (standing.level >= gains::highestLevel()) return text.setText(kHighestLevel);
    const int needed = gains::needed(whose, standing.level);
    bar.setPercent(gains::percentOf(standing.experience, needed));
    text.setText(fmt::format("{}/{}", standing.experience, needed));
}
