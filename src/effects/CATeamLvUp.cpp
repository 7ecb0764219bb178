#include "effects/CATeamLvUp.h"

#include "db/DB.h"
#include "effects/Players.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"

namespace {

constexpr double kValues = 16, kOpen = 50;  // frames
const double kDawn = FramesToSecond(7), kFadeIn = FramesToSecond(14), kGone = FramesToSecond(10);

const Value& openingAt(int level) {
    return DB::getRow(
        [&](const Value& row) { return row["OpenLevel"].integer() == level && row["BuildFlag"].integer() == 1; },
        &DB::getTable("buildopenprop"));
}

}  // namespace

void CATeamLvUp::onEnter() {
    if (level_ <= 1) return close();
    Handle locked = lockTouches();
    Audio::playSound("SFX_087");
    if (const Value& opened = openingAt(level_); !opened.isNothing()) {
        buildingID_ = opened["BuildID"].integer();
        description_ = getDispText(opened, "Desc");
    }
    start();
    performWithDelay(
        [this, locked] {
            locked.end();
            onTap(
                "TeamLvUp", [this] { stop(); }, "");
        },
        FramesToSecond(kOpen));
}

void CATeamLvUp::readAhead(Owner& owner) {
    cae::readAhead("BlackCanvas", owner);
    cae::readAhead(cae::inLanguage("team_lvup"), owner);
    pictures::load(res::common("teamUpBg"), owner, [](bool) {});
}

void CATeamLvUp::start() {
    Node& middle = get("TeamLvUp").add<Node>();
    middle_ = middle;
    middle.setPosition(480, 320);
    fading_ = {cae::BlackCanvas({.node = middle})};
    auto& dawn = middle.add<Sprite>(res::common("teamUpBg"));
    dawn.setPosition(0, 10);
    dawn.setOpacity(0);
    dawn.run(fadeIn(kDawn));
    fading_.insert(fading_.end(), {dawn, cae::TeamLvUp({.node = middle, .pos = {0, 135}, .z = 6})});
    performWithDelay(
        [this] {
            showRows();
            showNews();
        },
        FramesToSecond(kValues));
}

void CATeamLvUp::showRows() {
    constexpr float kLeft = -162, kApart = 30;
    constexpr std::size_t kTalents = 4;
    float y = 30;
    std::size_t row = 0;
    for (const char* name : {"team_level", "current_phy", "max_phy", "hero_level_max", "total_skill_point"}) {
        auto [before, after] = props_[row];
        if (row++ == kTalents && before == after) break;
        rows_.push_back(cae::PropertyUpSimple(*middle_, getTips(name), before, after, {kLeft, y}));
        y -= kApart;
    }
}

void CATeamLvUp::showNews() {
    auto appear = [this](Node& shown) {
        shown.setOpacity(0);
        shown.run(fadeIn(kFadeIn));
        fading_.push_back(shown);
    };
    for (float y : {75.0f, -115.0f}) {
        auto& line = middle_->add<Sprite>(res::common("comm_line_white"));
        line.setPosition(0, y);
        appear(line);
    }
    if (description_.empty()) return;
    constexpr float kLine = -160;
    TextStyle blue = ccs::outlined(24, ccs::COLOR_G_BLUE, 2.5f);
    blue.outlineColor = ccs::COLOR_G_BROWNNESS;
    auto& what = middle_->add<Label>(description_, blue);
    what.setPosition(-what.size().width / 2, kLine);  // ends where the next label begins
    appear(what);
    auto& open = middle_->add<Label>(getTips("function_has_open"), ccs::plain(24, ccs::COLOR_G_BROWNNESS));
    open.setAnchor(0, 0.5f);
    open.setPosition(12, kLine);
    appear(open);
}

void CATeamLvUp::stop() {
    get("TeamLvUp").setTouchable(false);
    for (Ref<Node>& shown : fading_) shown->run(fadeTo(kDawn, 0));
    for (Ref<Node>& row : rows_) row->setVisible(false);
    performWithDelay(
        [this] {
            const auto closed = func_;
            const auto opened = buildingID_;
            close();
            if (closed) closed(opened);
        },
        kGone);
}
