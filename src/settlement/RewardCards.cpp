#include "settlement/RewardCards.h"

#include "effects/CAObFlip.h"
#include "engine/Sprite.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "uikit/UICommModule.h"

#include <algorithm>
#include <climits>

namespace {

constexpr const char* kBack = "itemTop";  // the face of a card that wasn't turned yet
constexpr double kCount = 0.05;           // seconds for each thing that is counted

void showFace(Node& card, bool shown) {
    for (const std::unique_ptr<Node>& part : card.children()) part->setVisible(shown != (part->name() == kBack));
}

void layFaceDown(Node& card) {
    std::unique_ptr<Icon> back = UICommModule::createImgByParams({});
    const Vec2 middle = back->size().center();
    back->add<Sprite>(res::common("comm_question2")).setPosition(middle);
    back->setName(kBack);
    back->setPosition(middle);
    back->setZ(2);
    card.attach(std::move(back));
    showFace(card, false);
}

}  // namespace

void RewardCards::onAwake() {
    std::vector<RewardEntry> shown;
    for (const RewardEntry& reward : rewards_) {
        std::unique_ptr<Icon> icon = UICommModule::createImgByParams(reward);
        if (!icon) continue;  // no table knows such a thing
        Node& card = root().attach(std::move(icon));
        card.setPosition(apart_ * (static_cast<float>(shown.size()) + 0.5f), root().size().height / 2);
        card.setVisible(false);
        layFaceDown(card);
        UICommModule::explain(*this, card, reward);
        cards_.emplace_back(card);
        shown.push_back(reward);
    }
    rewards_ = std::move(shown);
}

void RewardCards::turn(double seconds) {
    if (cards_.empty()) return;
    Audio::playSound("result_cards");
    std::vector<Node*> all;
    for (const Ref<Node>& card : cards_) all.push_back(&*card);
    addComponent<CAObFlip>(root(), CAObFlip::Param{.obList = all, .scaleXTime = seconds, .func = [](Node& card) {
                                                       showFace(card, true);
                                                   }});
}

void RewardCards::showCounts(bool atOnce) {
    if (atOnce) return setCounts(INT_MAX);
    counting_ = every(kCount, [this] { setCounts(++counted_); });
}

void RewardCards::setCounts(int most) {
    bool all = true;
    for (std::size_t i = 0; i < cards_.size(); ++i) {
        static_cast<Icon&>(*cards_[i]).setCount(std::min(rewards_[i].count, most));
        if (rewards_[i].count > most) all = false;
    }
    if (all) counting_.end();
}
