#include "catalogue/Rows.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "uikit/InfoPanels.h"

namespace {

constexpr int kApart = 10000, kPerChapter = 10;  // in the numbers of strongholds

struct Kind {
    const char* name;  // a prompt
    Color color;
};
constexpr Kind kKinds[] = {{"ordinary", ccs::kGainInk}, {"elite", ccs::kNumberInk}, {"epic", {0x74, 0x29, 0xc9}}};

}  // namespace

std::unique_ptr<RichText> UICommModule::strongholdLine(int idx) {
    static const RowsByColumn strongholds("instanceprop", "Idx");
    const Value& row = strongholds[idx];
    auto line = std::make_unique<RichText>();
    if (row.isNothing()) {
        line->text(getTips("未知副本"), ccs::plain(16, ccs::kInk));
        return line;
    }
    const int type = std::clamp(row["InstanceType"].integer(1), 1, 3);
    const int chapter = (idx - (type - 1) * kApart + kPerChapter - 1) / kPerChapter;
    line->text(getTips("chapter", {getTips(fmt::format("chapter{}", chapter))}) + " ", ccs::plain(16, ccs::kInk))
        .text("【" + getTips(kKinds[type - 1].name) + "】", ccs::plain(16, kKinds[type - 1].color))
        .text(getDispText(row, "Name"), ccs::plain(16, ccs::kInk));
    return line;
}
