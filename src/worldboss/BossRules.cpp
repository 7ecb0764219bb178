#include "worldboss/BossRules.h"

#include "engine/ListView.h"
#include "framework/ccs.h"

namespace {

constexpr Color kInk{0x4a, 0x2f, 0x16};
constexpr float kText = 20, kWidth = 522;

}  // namespace

void addRule(ListView& list, const std::string& text) {
    auto rule = std::make_unique<Label>("    " + text, ccs::plain(kText, kInk));
    rule->setWrap(kWidth);
    list.addCell(std::move(rule));
}
