#include "engine/ScrollView.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "player/PlayerM.h"
#include "uikit/Money.h"
#include "uikit/UICommModule.h"

namespace {

constexpr const char* kPut = "Put";  // the name of what stands in a place
constexpr float kSlot = 84, kGap = 12;

}  // namespace

Node* UICommModule::put(Node& place, std::unique_ptr<Node> node) {
    if (Node* before = place.find(kPut); before && before->parent() == &place) before->remove();
    if (!node) return nullptr;
    const Size room = place.size(), size = node->size();
    Node& holder = place.add<Node>();
    holder.setName(kPut);
    holder.setPosition(room.center());
    if (room.width > 0 && size.width > 0 && size.height > 0)
        holder.setScale(std::min(room.width / size.width, room.height / size.height));
    Node& shown = holder.attach(std::move(node));
    shown.setAnchor(0.5f, 0.5f);
    shown.setPosition(0, 0);
    return &shown;
}

void UICommModule::putRewards(Behavior& screen, Node& place, const std::vector<RewardEntry>& rewards, int columns) {
    auto* view = dynamic_cast<ScrollView*>(&place);
    Node& ground = view ? view->inner() : place;
    ground.removeChildren();
    const int many = static_cast<int>(rewards.size()), inRow = columns > 0 ? columns : std::max(many, 1);
    const float step = std::min(kSlot + kGap, place.size().width / static_cast<float>(inRow));
    const float slot = std::min(step - kGap / 2, columns > 0 ? kSlot : place.size().height);
    const int rows = (many + inRow - 1) / inRow;
    if (view) view->setInnerSize({place.size().width, step * static_cast<float>(rows)});
    const float left = (place.size().width - step * static_cast<float>(inRow - 1)) / 2;
    int shown = 0;
    for (const RewardEntry& reward : rewards) {
        std::unique_ptr<Icon> icon = createImgByParams(reward);
        if (!icon) continue;
        if (reward.kind != RewardEntry::Locked) icon->setCount(reward.count);
        Node& cell = ground.add<Node>();
        cell.setName(fmt::format("Reward{}", shown + 1));
        cell.setSize(Size{slot, slot});
        const float row = static_cast<float>(shown / inRow), column = static_cast<float>(shown % inRow);
        cell.setPosition(left + step * column,
                         columns > 0 ? ground.size().height - step * (row + 0.5f) : ground.size().height / 2);
        put(cell, std::move(icon));
        explain(screen, cell, reward);
        ++shown;
    }
}

void UICommModule::showStars(Node& star, int count, float apart) {
    const std::string name = star.name() + " copy";
    std::vector<Node*> before;
    for (const std::unique_ptr<Node>& one : star.parent()->children())
        if (one->name() == name) before.push_back(one.get());
    for (Node* one : before) one->remove();
    star.setVisible(false);
    count = std::min(count, kMostShownStars);
    for (int i = 0; i < count; ++i) {
        Node& copy = star.parent()->attach(star.clone());
        copy.setName(name);
        copy.setVisible(true);
        copy.setX(star.position().x + apart * (static_cast<float>(i) - static_cast<float>(count - 1) / 2));
    }
}

void UICommModule::showPrice(Node& place, int rewardKind, double price, bool enough) {
    auto line = std::make_unique<Node>();
    const Money* money = moneyOf(rewardKind);
    Sprite& sign = line->add<Sprite>(res::common(money ? money->sign : "cellBack2"));
    Label& number =
        line->add<Label>(PlayerM::getNumDsc(price), ccs::outlined(18, enough ? ccs::COLOR_WHITE : ccs::kLack));
    sign.setAnchor(0, 0.5f);
    number.setAnchor(0, 0.5f);
    const float height = std::max(sign.size().height, number.size().height);
    line->setSize(Size{sign.size().width + 4 + number.size().width, height});
    sign.setPosition(0, height / 2);
    number.setPosition(sign.size().width + 4, height / 2);
    put(place, std::move(line));
}
