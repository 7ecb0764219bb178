#include "tutorial/Guide.h"

#include "config/GlobalConfig.h"
#include "db/DB.h"
#include "framework/functions.h"
#include "messages/CliPrompt.h"

namespace {

constexpr int kSquare = 2, kShapes = 3;

GuideHint readHint(const Value& row) {
    GuideHint hint{.InOutFlag = row["InOutFlag"].integer() != 0,
                   .ContextType = row["ContextType"].integer(),
                   .NpcMenuPos = row["NpcMenuPos"].integer(),
                   .Shape = row["Shape"].integer(),
                   .Name = row["Name"].text(),
                   .Context = guideText(row),
                   .ModuleForward = row["ModuleForward"].text()};
    const bool pointsAtControl = hint.ContextType == GuideHint::Arrow || hint.ContextType == GuideHint::Hand;
    // Without a bright place nothing at all could be touched.
    if (pointsAtControl && (hint.Shape < 1 || hint.Shape > kShapes)) hint.Shape = kSquare;
    return hint;
}

}  // namespace

bool GuideHint::waits() const {
    return ContextType == Arrow || ContextType == Hand || (ContextType == Other && NpcMenuPos == Wait);
}

std::string guideText(const Value& row) {
    const std::string own = row["Context_" + config::LANGUAGE].text();
    if (!own.empty()) return own;
    const std::string chinese = row[row.has("Context") ? "Context" : "Context_CN"].text();
    return config::LANGUAGE == "TW" ? CliPrompt::traditional(chinese) : chinese;
}

Guides readGuides(const char* table) {
    Guides guides;
    for (const Value& row : DB::getTable(table)) {
        Guide& guide = guides[row["Step"].integer()];
        if (guide.FlagLst.empty()) {
            guide.Step = row["Step"].integer();
            guide.FuncID = row["FuncID"].integer();
            guide.StepLevel = row["StepLevel"].integer();
        }
        const bool over = !guide.FlagLst.empty() && guide.FlagLst.back().ContextType == GuideHint::Finish;
        if (!over) guide.FlagLst.push_back(readHint(row));
    }
    for (auto& [number, guide] : guides)
        if (guide.FlagLst.back().ContextType != GuideHint::Finish) guide.FlagLst.push_back({});
    return guides;
}
