#include "worldboss/BossPanels.h"

#include "config/GlobalConfig.h"
#include "engine/Label.h"
#include "engine/ListView.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"

namespace {

constexpr const char* kMedals[] = {"comm_1st", "comm_2nd", "comm_3th"};
constexpr float kText = 20, kWidth = 522;

}  // namespace

void addRule(ListView& list, const std::string& text) {
    auto rule = std::make_unique<Label>("    " + text, ccs::plain(kText, ccs::kInk));
    rule->setWrap(kWidth);
    list.addCell(std::move(rule));
}

std::string numbered(int number, const std::string& rule, char mark) {
    if (config::LANGUAGE != "EN") return punctuated(fmt::format("{}.{}", number, rule), mark);
    return punctuated(fmt::format("{}. {}", number, rule), mark == ';' ? '.' : mark);
}

void showMedal(Sprite& medal, Label& number, std::size_t place) {
    const bool wins = place <= std::size(kMedals);
    medal.setVisible(wins);
    number.setVisible(!wins);
    if (wins) medal.setPicture(res::common(kMedals[place - 1]));
    number.setText(static_cast<double>(place));
}
