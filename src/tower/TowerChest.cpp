#include "tower/TowerChest.h"

#include "effects/CADrawHero.h"
#include "engine/ScrollView.h"
#include "framework/Reply.h"
#include "framework/ccs.h"
#include "messages/Constants.h"
#include "messages/MsgID.h"
#include "uikit/UICommModule.h"

namespace {

constexpr float kFirst = 64, kApart = 112, kMiddle = 82, kSize = 0.86f;  // of the things in their row
const TextStyle kOnParchment{.size = 15, .color = ccs::kInk};

/// Everything that lay in the chest; heroes and their souls come last.
std::vector<RewardEntry> contentOf(const Value& reply) {
    std::vector<RewardEntry> things;
    for (const Value& entry : entriesOf(reply, "EncInfo", "EncNum"))
        things.push_back(
            {.kind = entry["ID"].integer(), .count = entry["Param1"].integer(), .id = entry["Param2"].integer()});
    for (const Value& hero : entriesOf(reply, "HeroPopInfo", "HeroPopNum")) {
        const bool whole = HeroGain(hero["PopType"].integer()) == HeroGain::Recruited;
        things.push_back({.kind = whole ? RewardEntry::Hero : RewardEntry::Souls,
                          .count = whole ? 0 : hero["HeroSoulNum"].integer(),
                          .id = hero["SrcHeroID"].integer(),
                          .chip = !whole});
    }
    return things;
}

}  // namespace

void TowerChest::onEnter() {
    listen(msgid_P_OPBOXPROP_ACK, [this](const Value& reply) { playBoxAnimation(reply); });
    onTap("Button_BoxOk", [this] { openBoxOver(); });
    onBack("Button_BoxClose", [this] { openBoxOver(); });
}

void TowerChest::playBoxAnimation(const Value& reply) {
    content_ = reply;
    get("Panel_OpenBox").setVisible(true);
    get("Image_BoxBg").setVisible(false);
    light_ = CADrawHero::openBox(get("Chest"), [this] { showOpenBox(); });
}

void TowerChest::showOpenBox() {
    if (light_) light_->run(sequence({fadeOut(0.3), removeSelf()}));
    ScrollView& list = get<ScrollView>("RewardList");
    list.inner().removeChildren();
    const std::vector<RewardEntry> things = contentOf(content_);
    const float wide = 2 * kFirst + kApart * (static_cast<float>(things.size()) - 1);
    float x = kFirst + std::max(0.0f, (list.size().width - wide) / 2);
    for (const RewardEntry& thing : things) {
        std::unique_ptr<Icon> icon = UICommModule::createImgByParams(thing);
        if (!icon) continue;
        icon->setCount(thing.count);
        icon->showName();
        if (Label* name = icon->find<Label>("name")) name->setStyle(kOnParchment);
        icon->setScale(kSize);
        icon->setPosition(x, kMiddle);
        UICommModule::explain(*this, list.inner().attach(std::move(icon)), thing);
        x += kApart;
    }
    list.setInnerSize({std::max(wide, list.size().width), list.size().height});
    Node& frame = get("Image_BoxBg");
    frame.setVisible(true);
    frame.setScale(0.1f);
    frame.run(scaleTo(0.3, 1).ease(Ease::BackOut));
}

void TowerChest::openBoxOver() {
    get("Panel_OpenBox").setVisible(false);
    if (light_) light_->remove();
    over_();
}
