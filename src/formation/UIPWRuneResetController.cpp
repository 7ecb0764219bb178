#include "formation/UIPWRuneResetController.h"

#include "db/DB.h"
#include "engine/RichText.h"
#include "formation/RuneRequests.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"

namespace {

/// Writes a large number so that its size is seen at once: "10,902,000".
std::string grouped(int number) {
    std::string digits = std::to_string(number);
    for (auto at = static_cast<int>(digits.size()) - 3; at > 0; at -= 3)
        digits.insert(static_cast<std::size_t>(at), ",");
    return digits;
}

}  // namespace

void UIPWRuneResetController::onEnter() {
    const TextStyle words = ccs::plain(18, ccs::kInk), numbers = ccs::plain(20, ccs::kNumberInk);
    get<RichText>("Question")
        .text(getTips("is_cost") + " ", words)
        .text(grouped(calculateCost()), numbers)
        .picture(res::common("comm_gold"), 0.75f)
        .text(getTips("reset_cost", {RuneM::RuneName(series_)}), words)
        .text(grouped(points_), numbers)
        .picture(res::common("comm_talent"), 0.75f)
        .text(punctuated("", '?'), words);
    onBack("cancelBtn", [this] { close(); });
    onTap("confirmBtn", [this] {
        const RuneSeries series = series_;
        close();
        RuneM::reqReset(series);
    });
}

int UIPWRuneResetController::calculateCost() const {
    return static_cast<int>(
        std::floor(DB::result(DB::getTable("runebaseprop")[1], "ResetNeedCoin", {{"RuneExp", points_}})));
}
