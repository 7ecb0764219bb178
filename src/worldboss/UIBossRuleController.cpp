#include "worldboss/UIBossRuleController.h"

#include "base/Text.h"
#include "engine/ListView.h"
#include "engine/Slider.h"
#include "framework/functions.h"
#include "worldboss/BossPanels.h"
#include "worldboss/BossSceneM.h"

namespace {

constexpr int kRules = 7;

std::vector<std::string> rules() {
    const BossWarData& war = BossSceneM::data();
    if (war.ruleDate) return split(*war.ruleDate, "|");
    std::vector<std::string> lines;
    for (int number = 1; number <= kRules; ++number) {
        const std::string text = getTips(fmt::format("boss_rule{}", number), {war.bosswarTime1, war.bosswarTime2});
        lines.push_back(numbered(number, text, number < kRules ? ';' : '.'));
    }
    return lines;
}

}  // namespace

void UIBossRuleController::onEnter() {
    onBack("Button_Close", [this] { close(); });
    ListView& list = get<ListView>("ListView_List");
    for (const std::string& rule : rules()) addRule(list, rule);
    list.setSlider(get<Slider>("Slider_Node"));
}
