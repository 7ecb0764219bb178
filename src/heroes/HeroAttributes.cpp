#include "heroes/HeroAttributes.h"

#include "catalogue/AttribM.h"
#include "catalogue/HeroM.h"
#include "config/GlobalConfig.h"
#include "engine/RichText.h"
#include "engine/ScrollView.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "uikit/UICommModule.h"

namespace {

using enum AttribM::Attrib;
constexpr int kAttributes[] = {Attack, HP, Pdefense, Mdefense, Speed, Crit, Hit, Dodge, Break, DeCrit, Block};
constexpr Color kInk{0x4a, 0x2f, 0x16}, kGain{0x1f, 0x7a, 0x34};
constexpr float kValueSize = 15, kStorySize = 15, kRow = 23, kGap = 12;

/// In Chinese the attack of a support hero has a name of its own.
std::string nameOf(int attributeId, int careerId) {
    if (attributeId != Attack) return AttribM::getAttribDispName(attributeId);
    if (config::LANGUAGE != "CN") return getTips("attack");
    return careerId == HeroM::eHType_Ass ? "魔攻" : "物攻";
}

}  // namespace

std::unique_ptr<Node> attributeRow(const DMRole::OwnHero& hero, int attributeId, int bonus, float size) {
    auto row = std::make_unique<RichText>();
    row->text(captioned(nameOf(attributeId, HeroM::getCareerID(hero.id)), hero.basicAttr[attributeId]),
              ccs::plain(size, kInk));
    row->text(fmt::format(" +{}", bonus), ccs::plain(size, kGain));
    row->setAnchor(0, 0.5f);
    return row;
}

void HeroAttributes::onEnter() {
    get<Label>("StoryTitle").setText(getTips("str_intro_hero"));
    get<Label>("ValuesTitle").setText(getTips("str_hero_attri"));
    listen<HeroShown>([this] { showHero(); });
}

void HeroAttributes::showHero() {
    UICommModule::put(get("Img_AttrBg"), UICommModule::createHeroAttrImg(DMRole::chosen()));
    showStory();
    showValues();
}

void HeroAttributes::showStory() {
    ScrollView& view = get<ScrollView>("SV_AttrDesc");
    view.inner().removeChildren();
    Label& story = view.inner().add<Label>(HeroM::getDispDsc(DMRole::chosen().id), ccs::plain(kStorySize, kInk));
    story.setWrap(view.size().width - 10);
    view.setInnerSize(story.size());
    story.setAnchor(0, 1);
    story.setPosition(0, view.inner().size().height);
}

void HeroAttributes::showValues() {
    const DMRole::OwnHero& hero = DMRole::chosen();
    Node& place = get("SV_AttrInfo");
    place.removeChildren();
    const float column = place.size().width / 2;
    float scale = 1;  // at which the longest row fits
    int number = 0;
    for (const int id : kAttributes) {
        const int bonus = hero.equipsAttr[id] + hero.skillsAttr[id] + DMRole::getFettersAttr(hero, id);
        Node& row = place.attach(attributeRow(hero, id, bonus, kValueSize));
        row.setName("Attribute" + std::to_string(id));
        row.setPosition(column * static_cast<float>(number % 2),
                        place.size().height - kRow * (static_cast<float>(number / 2) + 0.5f));
        scale = std::min(scale, (column - kGap) / row.size().width);
        ++number;
    }
    for (const auto& row : place.children()) row->setScale(scale);
}
