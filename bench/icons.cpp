// Measures how long a screen with 200 icons takes to open, and how many draw calls it needs.
#include "base/Files.h"
#include "bench/Bench.h"
#include "catalogue/HeroM.h"
#include "db/DB.h"
#include "engine/Layers.h"
#include "engine/Stage.h"
#include "framework/ResM.h"
#include "uikit/UICommModule.h"

namespace {

constexpr int kIcons = 200, kInRow = 20;

/// Things of all kinds: goods, fragments, souls and heroes.
std::vector<RewardEntry> rewards() {
    std::vector<RewardEntry> all;
    for (const Value& row : DB::getTable("goodsprop"))
        if (all.size() < kIcons / 2) all.push_back({.kind = RewardEntry::Item, .count = 12, .id = row["ID"].integer()});
    while (all.size() < kIcons) {
        const int hero = HeroM::heroIDList()[all.size() % HeroM::heroIDList().size()];
        all.push_back({.kind = all.size() % 2 ? RewardEntry::Souls : RewardEntry::Hero, .count = 5, .id = hero});
    }
    return all;
}

std::unique_ptr<Scene> screenOf(const std::vector<RewardEntry>& shown) {
    auto scene = std::make_unique<Scene>();
    for (std::size_t i = 0; i < shown.size(); ++i) {
        std::unique_ptr<Icon> icon = UICommModule::createImgByParams(shown[i]);
        icon->setCount(shown[i].count);
        icon->setScale(0.5f);
        icon->setPosition(30 + 47 * static_cast<float>(i % kInRow), 600 - 60 * static_cast<float>(i / kInRow));
        scene->attach(std::move(icon));
    }
    return scene;
}

}  // namespace

BENCH(icons) {
    files::setSearchFolders({".", "build/painted"});
    stage::open({.title = "icons"});
    res::load();
    const std::vector<RewardEntry> shown = rewards();
    const auto open = [&] {
        const double begun = workedTime();
        stage::replace(screenOf(shown));
        stage::frame(1 / 60.0);
        return (workedTime() - begun) * 1000;
    };
    open();  // reads tables and pictures
    figure("icons: a screen with 200 icons opens in", median(20, open));
    figure("icons: its draw calls", stage::drawCalls());
    stage::close();
}
