#include "menu/NewFeatures.h"

#include "db/DB.h"
#include "framework/functions.h"

#include <algorithm>

std::vector<NewFeature> newFeatures(int above, int upTo) {
    std::vector<NewFeature> all;
    for (const Value& row : DB::getTable("buildopenprop")) {
        const int level = row["OpenLevel"].integer();
        const std::string subject = getDispText(row, "Desc");
        if (row["BuildFlag"].truth() && !subject.empty() && above < level && level <= upTo)
            all.push_back({row["BuildID"].integer(), level, withoutArticle(subject), subject, row["Icon"].text()});
    }
    std::ranges::stable_sort(all, {}, &NewFeature::level);
    return all;
}

std::string withoutArticle(const std::string& subject) {
    constexpr std::string_view kArticle = "The ";
    return subject.starts_with(kArticle) ? subject.substr(kArticle.size()) : subject;
}
