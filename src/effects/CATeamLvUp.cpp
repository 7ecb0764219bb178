#include "effects/CATeamLvUp.h"

#include "catalogue/HeroM.h"
#include "effects/Players.h"
#include "framework/Audio.h"
#include "framework/ObjectFactory.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"

namespace {

constexpr double kValues = 16, kOpen = 50;  // frames
const double kDawn = FramesToSecond(7), kFadeIn = FramesToSecond(14), kGone = FramesToSecond(10);

constexpr double kNext = 0.12, kComes = 0.3;  // seconds from one new building to the next, and in which each grows
constexpr Vec2 kOnHill{106, -253};            // where a single one stands, beside the slime
constexpr float kOnHillSize = 0.47f;

constexpr int kSkillTraining = 7;  // the one feature that has no building in the city
constexpr int kTrainee = 7;        // the hero whom everybody has

/// A picture of what has opened. A striking hero stands for the training of skills.
std::unique_ptr<Node> pictureOf(const NewFeature& opened) {
    const bool trains = opened.buildId == kSkillTraining;
    auto figure = trains ? ObjectFactory::newArmature(HeroM::getAnimationName(kTrainee))
                         : ObjectFactory::newArmature(opened.building, ObjectFactory::Folder::MainScene);
    animationOf(*figure).play(trains ? "attack" : opened.building, WrapMode::Loop);
    return figure;
}

/// Where islands fly on both sides of the numbers, in rows from the top. More than six need two columns on each side.
struct Sky {
    explicit Sky(std::size_t islands)
        : inRow(islands > 6 ? 4 : 2), rows(std::min<std::size_t>((islands + inRow - 1) / inRow, 3)) {}

    float size() const {
        constexpr float kSizes[] = {0.62f, 0.55f, 0.43f}, kInColumns = 0.39f;
        return inRow > 2 ? kInColumns : kSizes[rows - 1];
    }
    Vec2 place(std::size_t island) const {
        constexpr float kMiddles[] = {-325, 325},
                        kColumns[] = {-290, 290, -413, 413};  // the last row may be half empty
        constexpr float kLowest = -14, kApart[] = {0, 160, 118};
        const float above = static_cast<float>(rows) - 1 - static_cast<float>(island / inRow);
        return {(inRow > 2 ? kColumns : kMiddles)[island % inRow], kLowest + above * kApart[rows - 1]};
    }

    const std::size_t inRow, rows;
};

void addIsland(Node& place, const std::string& name) {
    constexpr float kIsland = -13, kName = -58, kSize = 34, kMostWidth = 280;
    place.add<Sprite>(res::common("comm_island")).setPosition(0, kIsland);
    auto& label = place.add<Label>(name, ccs::outlined(kSize, ccs::COLOR_WHITE, 5));
    label.setPosition(0, kName);
    label.setBox({kMostWidth, kSize * 1.4f}, true);
    label.setAlign(AlignX::Center);
    label.setZ(1);
}

}  // namespace

void CATeamLvUp::onEnter() {
    if (level_ <= 1) return close();
    const Handle locked = lockTouches();
    Audio::playSound("SFX_087");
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

void CATeamLvUp::appear(Node& shown) {
    shown.setOpacity(0);
    shown.run(fadeIn(kFadeIn));
    fading_.push_back(shown);
}

void CATeamLvUp::showNews() {
    for (const float y : {75.0f, -115.0f}) {
        auto& line = middle_->add<Sprite>(res::common("comm_line_white"));
        line.setPosition(0, y);
        appear(line);
    }
    if (opened_.empty()) return;
    tellOpened();
    showOpened();
}

/// Says "The Arena is open!", or that all of several features are.
void CATeamLvUp::tellOpened() {
    constexpr float kGap = 10, kSize = 24, kSentence = -138;
    const bool one = opened_.size() == 1;
    Node& sentence = middle_->add<Node>();
    float end = 0;
    if (one) {
        TextStyle blue = ccs::outlined(kSize, ccs::COLOR_G_BLUE, 2.5f);
        blue.outlineColor = ccs::COLOR_G_BROWNNESS;
        auto& what = sentence.add<Label>(opened_.front().subject, blue);
        what.setAnchor(0, 0.5f);
        end = what.size().width + kGap;
    }
    auto& open = sentence.add<Label>(getTips(one ? "function_has_open" : "functions_have_open"),
                                     ccs::plain(kSize, ccs::COLOR_G_BROWNNESS));
    open.setAnchor(0, 0.5f);
    open.setPosition(end, 0);
    sentence.setPosition(-(end + open.size().width) / 2, kSentence);
    appear(sentence);
}

/// Lets the buildings pop up one after the other: a single one on the hill, several on islands in the sky.
void CATeamLvUp::showOpened() {
    const Sky sky(opened_.size());
    for (std::size_t i = 0; i < opened_.size(); ++i) {
        const bool flies = opened_.size() > 1;
        Node& place = middle_->add<Node>();
        place.setPosition(flies ? sky.place(i) : kOnHill);
        place.setZ(static_cast<int>(opened_.size() - i));  // smoke rises behind the names above it
        if (flies) addIsland(place, opened_[i].name);
        place.attach(pictureOf(opened_[i]));
        place.setVisible(false);
        place.setScale(0.1f);
        place.run(sequence({delay(kNext * static_cast<double>(i)), show(),
                            scaleTo(kComes, flies ? sky.size() : kOnHillSize).ease(Ease::BackOut)}));
        fading_.push_back(place);
    }
}

void CATeamLvUp::stop() {
    get("TeamLvUp").setTouchable(false);
    for (const Ref<Node>& shown : fading_) shown->run(fadeTo(kDawn, 0));
    for (const Ref<Node>& row : rows_) row->setVisible(false);
    performWithDelay(
        [this] {
            const auto closed = func_;
            const auto opened = opened_.empty() ? std::optional<int>() : opened_.front().buildId;
            close();
            if (closed) closed(opened);
        },
        kGone);
}
