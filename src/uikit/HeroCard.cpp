#include "uikit/HeroCard.h"

#include "catalogue/HeroM.h"
#include "engine/Layout.h"
#include "framework/ResM.h"
#include "framework/ccs.h"

namespace {

constexpr int kGrades = 5;

void setVisible(Node& card, const char* widget, bool visible) {
    if (Node* found = card.find(widget)) found->setVisible(visible);
}

void show(Node& card, const std::string& widget, const std::string& path) {
    if (auto* found = card.find<Sprite>(widget)) found->setPicture(path);
}

void showStars(Node& card, int count) {
    for (int number = 1; auto* star = card.find<Sprite>(fmt::format("Star{}", number)); ++number)
        star->setPicture(res::common(number <= count ? "comm_stars" : "comm_starBack"));
}

}  // namespace

void fillHeroCard(Node& card, const HeroLook& hero, std::string_view ground) {
    const int grade = std::clamp(HeroM::getLevelParam(hero.color).grade, 1, kGrades);
    show(card, "Ground", res::common(fmt::format("{}{}", ground, grade)));
    show(card, "Head", HeroM::getIconPath(hero.id));
    show(card, "Career", res::common(HeroM::getCareerIDIcon(hero.id)));
    if (auto* name = card.find<Label>("Name"))
        writeHeroName(*name, HeroM::getDispName(hero.id, hero.color), hero.color);
    if (auto* level = card.find<Label>("Level")) level->setText(hero.level);
    setVisible(card, "Round", hero.level > 0);
    setVisible(card, "Team", hero.placed.has_value());
    setVisible(card, "Placed", hero.placed.value_or(false));
    showStars(card, hero.star);
}

void writeHeroName(Label& label, const std::string& name, int step) {
    label.setText(name);
    label.setColor(ccs::legible(HeroM::getLevelColor(step)));
}

std::unique_ptr<Icon> UICommModule::createHeroImg(int id, int color) {
    std::unique_ptr<Icon> icon = createImgByParams({.kind = RewardEntry::Hero, .count = 1, .id = id});
    if (!icon) return nullptr;
    Sprite& frame = icon->add<Sprite>(ResM::getFrameByColor(HeroM::getLevelParam(color).grade));
    frame.setPosition(icon->size().center());
    return icon;
}

std::unique_ptr<Label> UICommModule::createHeroNameLabel(int id, int color) {
    auto name = std::make_unique<Label>("", ccs::outlined(17, ccs::COLOR_WHITE, 1.6f));
    writeHeroName(*name, HeroM::getDispName(id, color), color);
    name->setAlign(AlignX::Center);
    return name;
}

std::unique_ptr<Node> UICommModule::createHeroHeadImg(const HeroLook& hero) {
    static const Value kCard = Value::object({{"template", "hero card"}});
    std::unique_ptr<Node> card = layout::make(kCard, "res/asset/common/json/styles.json");
    fillHeroCard(*card, hero);
    return card;
}
