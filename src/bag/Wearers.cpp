#include "bag/Wearers.h"

#include "catalogue/EquipM.h"
#include "catalogue/HeroM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "uikit/UICommModule.h"

namespace {

constexpr int kInRow = 3;
constexpr Size kCell{100, 104}, kHead{72, 72}, kName{96, 18}, kHeading{330, 24};
constexpr float kLeft = 15;
constexpr Color kTitle{0xff, 0xe6, 0xa0};

}  // namespace

void addHeading(ListView& list, const std::string& text) {
    auto line = std::make_unique<Node>();
    line->setSize(kHeading);
    Label& label = line->add<Label>(text, ccs::outlined(16, kTitle, 1.6f));
    label.setAnchor(0, 0.5f);
    label.setPosition(6, kHeading.height / 2);
    list.addCell(std::move(line));
}

void addWearers(ListView& list, int equipId) {
    const std::vector<EquipM::Wearer>& wearers = EquipM::getEquipDressHeroList(equipId);
    if (wearers.empty()) return;
    addHeading(list, getTips("equipherodress"));
    const int many = static_cast<int>(wearers.size()), rows = (many + kInRow - 1) / kInRow;
    auto block = std::make_unique<Node>();
    block->setSize(Size{kHeading.width, kCell.height * static_cast<float>(rows)});
    for (int i = 0; i < many; ++i) {
        const EquipM::Wearer& wearer = wearers[static_cast<std::size_t>(i)];
        const float x = kLeft + kCell.width * (static_cast<float>(i % kInRow) + 0.5f);
        const float top = block->size().height - kCell.height * static_cast<float>(i / kInRow);
        Node& head = block->add<Node>();
        head.setSize(kHead);
        head.setPosition(x, top - kHead.height / 2 - 4);
        UICommModule::put(head, UICommModule::createHeroImg(wearer.heroId, wearer.step));
        Label& name = block->attach(UICommModule::createHeroNameLabel(wearer.heroId, wearer.step));
        name.setFontSize(13);
        name.setBox(kName, true);
        name.setPosition(x, top - kHead.height - 14);
    }
    list.addCell(std::move(block));
}
